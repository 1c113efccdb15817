#include "story/StoryPages.h"

#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "foundation/IAudioManager.h"
#include "story/novel/FlowchartManager.h"
#include "story/novel/VnCommands.h"
#include "story/script/SayDialog.h"

namespace ZVK {

using namespace Engine;

namespace {

// Taps until the line that holds `words` has been written, and then as often as asked for.
void LeadTo(Pilot& pilot, SceneObject& set, std::string_view words, int taps = 0) {
    auto dialog = set.GetAllBelow<Story::SayDialog>().front();
    auto isSaid = [&] { return dialog->GetWriter().Written().find(words) != std::string::npos; };
    for (int i = 0; i < 1000 && !isSaid(); ++i) {
        pilot.TapAt({360, 700});
        pilot.Client().Frame(0.1);
    }
    pilot.Wait(0.8);
    dialog->GetWriter().WriteAll();
    for (; taps > 0; --taps) pilot.TapAt({360, 700});
}

// A scene as the campaign names it, with its title: "0-3 Ashes on the Water".
void ShowLine(Pilot& pilot, SceneObject& stage, std::string_view scene, std::string_view words, int taps = 0) {
    SceneObject& root = stage.GetScene().AddRoot("Story", true);
    size_t blank = scene.find(' ');
    SceneObject* set =
        pilot.Client().Get<Layouts>().Build("story/chapter" + std::string(scene.substr(0, scene.find('-'))), root);
    auto manager = set->Get<Story::FlowchartManager>();
    manager->SetupContentShare(set->Name, std::string(scene.substr(blank + 1)), true);
    manager->PlayScene(scene.substr(0, blank), {},
        std::make_shared<Story::VNConnector>(&pilot.Client().Get<IAudioManager>(), Callback<>(), false), Language::EN);
    manager->GetActiveFlowchart()->Object().Add<Story::FlowchartExplorer>().SearchPlayBgm();
    LeadTo(pilot, *set, words, taps);
}

void ShowLog(Pilot& pilot, SceneObject& stage) {
    SceneObject& root = stage.GetScene().AddRoot("Story", true);
    LeadTo(pilot, *pilot.Client().Get<Layouts>().Build("gallery/story", root), "good shoes");
    pilot.Tap("Top/Log");
}

constexpr GalleryPage storyPages[] = {
    {"story",
        [](Pilot& pilot, SceneObject& stage) { ShowLine(pilot, stage, "0-3 Ashes on the Water", "shook its head"); }},
    {"story skip",
        [](Pilot& pilot, SceneObject& stage) {
            ShowLine(pilot, stage, "0-3 Ashes on the Water", "six hooks");
            pilot.Tap("Top/Skip/Button");
        }},
    {"story log", &ShowLog},
    {"story light",
        [](Pilot& pilot, SceneObject& stage) {
            ShowLine(pilot, stage, "0-18 The First Lantern", "first lantern lights");
        }},
    {"story stranger",
        [](Pilot& pilot, SceneObject& stage) { ShowLine(pilot, stage, "0-18 The First Lantern", "You always leave"); }},
    {"story rain", [](Pilot& pilot, SceneObject& stage) { ShowLine(pilot, stage, "2-1 Ink Rain", "your wedding"); }},
    {"story letter",
        [](Pilot& pilot, SceneObject& stage) { ShowLine(pilot, stage, "1-6 Letters from Below", "hurry", 1); }},
    {"story memory",
        [](Pilot& pilot, SceneObject& stage) { ShowLine(pilot, stage, "3-11 The Sixth Hook", "sent me on ahead"); }},
};

}  // namespace

GalleryPages StoryPages() { return storyPages; }

}  // namespace ZVK
