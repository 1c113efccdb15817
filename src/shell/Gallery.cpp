#include "shell/Gallery.h"

#include "engine/Layouts.h"
#include "engine/Scenes.h"

namespace ZVK {

using namespace Engine;

namespace {

// For screens that look right as their layout has them.
template <const char* Path>
void ShowLayout(Pilot& pilot, SceneObject& stage) {
    pilot.Client().Get<Layouts>().Build(Path, stage);
}
constexpr char choice[] = "popups/choice";

constexpr GalleryPage enginePages[] = {
    {"choice popup", &ShowLayout<choice>},
};

}  // namespace

std::vector<GalleryPage> AllGalleryPages() {
    std::vector<GalleryPage> all;
    for (GalleryPages pages : {GalleryPages(enginePages)}) all.insert(all.end(), pages.begin(), pages.end());
    return all;
}

void ShowPage(const GalleryPage& page, Application& application) {
    application.Get<Scenes>().Load("Gallery");
    application.Frame(1 / 60.0);
    Pilot pilot(application);
    page.Show(pilot, *application.Get<Scenes>().Active()->Find("Stage"));
    pilot.Wait(1);
}

}  // namespace ZVK
