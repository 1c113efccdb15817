#include "engine/Animator.h"
#include "engine/Application.h"
#include "engine/CountingCanvas.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "engine/Tweens.h"

#include <cstdlib>
#include <gtest/gtest.h>
#include <new>

using namespace Engine;

static size_t allocations = 0;
void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void* operator new(size_t size, const std::nothrow_t&) noexcept {
    ++allocations;
    return std::malloc(size);
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

static size_t CountObjects(const SceneObject& object, size_t& visible) {
    size_t count = 1;
    visible += object.IsActiveInHierarchy() && !object.Graphics().empty();
    for (auto& child : object.Children()) count += CountObjects(*child, visible);
    return count;
}

TEST(QuietFrame, NothingIsAllocatedWhenNothingChanges) {
    Application app{{.Device = std::make_shared<SdlGraphics>(72, 128), .ContentFolders = {SOURCE_DIR "/assets"}}};
    app.Get<Scenes>().Load("Gallery");
    app.Frame(0.016);
    SceneObject* stage = app.Get<Scenes>().Active()->Find("Stage");
    size_t objects = 0, visible = 0;
    while (objects < 2000) {
        SceneObject* page = app.Get<Layouts>().Build("gallery/widgets", *stage);
        page->SetActive(visible < 600);
        objects += CountObjects(*page, visible);
    }
    CountingCanvas canvas(Screen::Design);
    app.Get<Screen>().SetCanvas(canvas);
    app.Run(0.1);
    size_t before = allocations;
    app.Run(0.1);
    EXPECT_EQ(allocations, before) << "with " << visible << " visible widgets among " << objects << " objects";
    EXPECT_GT(canvas.Pictures, 0);
}

TEST(QuietFrame, NothingIsAllocatedWhileThingsMove) {
    Application app{{.Device = std::make_shared<SdlGraphics>(72, 128), .ContentFolders = {SOURCE_DIR "/assets"}}};
    CountingCanvas canvas(Screen::Design);
    app.Get<Screen>().SetCanvas(canvas);
    SceneObject& page = app.Get<Scenes>().Lasting().AddRoot("Page", true);
    page.Add<ScreenRoot>();
    for (int i = 0; i < 200; ++i) {
        page.AddChild("Light").Add<Animator>().SetController("glow");
        app.Get<Tweens>().Move(page.AddChild("Coin"), {100, 100}, 0.5f).Repeat(0, true);
    }
    app.Run(0.1);
    size_t before = allocations;
    app.Run(3);
    EXPECT_EQ(allocations, before);
    EXPECT_LT(page.Find("Light")->Opacity, 1);
}
