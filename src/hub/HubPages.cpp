#include "hub/HubPages.h"

#include "data/player/DailyBonusDataManager.h"
#include "data/player/Landing.h"
#include "data/requests/HttpRequestWorker.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "hub/HubSignals.h"
#include "hub/HubWidgets.h"
#include "views/NoticeTooltipUIHandler.h"

namespace ZVK {

using namespace Engine;

namespace {

template <MainTabScreen Tab>
void ShowTab(Pilot& pilot, SceneObject&) {
    EnterMain(pilot, Tab);
}

void ShowNotices(Pilot& pilot, SceneObject& stage) {
    auto& layouts = pilot.Client().Get<Layouts>();
    layouts.Build("gallery/backdrop", stage);
    layouts.Build("hub/notice", stage)->Get<NoticeTooltipUIHandler>()->ShowTooltip("tooltip.inbox_empty", {}, -1);
    for (bool isStory : {true, false}) {
        SceneObject& place = *layouts.Build("hub/coming-soon", stage);
        place.SetPosition({360, isStory ? 200.f : 380.f});
        place.Get<ComingSoonContentUIView>()->SetTextAsStory(isStory);
    }
}

constexpr GalleryPage hubPages[] = {
    {"main menu", &ShowTab<MainTabScreen::Campaign>},
    {"main menu base", &ShowTab<MainTabScreen::Base>},
    {"main menu city", &ShowTab<MainTabScreen::City>},
    {"notices of the main menu", &ShowNotices},
};

}  // namespace

void EnterMain(Pilot& pilot, MainTabScreen tab) {
    pilot.Client().Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
    pilot.Client().Get<Landing>().FooterIdx = tab;
    pilot.Client().Get<Scenes>().Load("Main");
    pilot.Wait(0.5);
}

void WaitForServer(Pilot& pilot) {
    pilot.WaitUntil([&worker = pilot.Client().Get<HttpRequestWorker>()] { return !worker.IsBusy(); });
}

GalleryPages HubPages() { return hubPages; }

}  // namespace ZVK
