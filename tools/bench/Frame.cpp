#include "Figures.h"
#include "engine/Application.h"
#include "engine/CountingCanvas.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"

#include <stdexcept>

// Our own part of a frame in which nothing changes, with over 2,000 objects, more than 600 of them visible widgets. The
// baseline only visits the objects.

using namespace Engine;

static size_t CountActive(const SceneObject& object) {
    size_t count = object.IsActiveInHierarchy();
    for (const auto& child : object.Children()) count += CountActive(*child);
    return count;
}

Figure QuietFrame() {
    Application app{{.Device = std::make_shared<SdlGraphics>(720, 1280), .ContentFolders = {"assets"}}};
    CountingCanvas canvas({720, 1280});
    app.Get<Screen>().SetCanvas(canvas);
    app.Get<Scenes>().Load("Gallery");
    app.Frame(0.016);
    SceneObject* stage = app.Get<Scenes>().Active()->Find("Stage");
    for (int i = 0; i < 24; ++i) app.Get<Layouts>().Build("gallery/widgets", *stage)->SetActive(i < 8);
    app.Run(0.1);

    constexpr int rounds = 200;
    size_t active = 0;
    double frame = Fastest([&] {
        for (int i = 0; i < rounds; ++i) app.Frame(0.016);
    }) / rounds;
    double visit = Fastest([&] { active += CountActive(*stage); });  // of many the compiler would make one
    if (!active || !canvas.Pictures) throw std::runtime_error("nothing was drawn");
    return {frame, "ms", frame / visit};
}
