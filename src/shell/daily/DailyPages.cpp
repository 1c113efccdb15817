#include "shell/daily/DailyPages.h"

#include "data/player/PlayerDataManager.h"
#include "engine/Clock.h"
#include "engine/Layouts.h"
#include "shell/daily/DailyBonusUiHandler.h"

namespace ZVK {

using namespace Engine;

namespace {

SceneObject& Build(Pilot& pilot, SceneObject& stage, std::string_view layout) {
    auto& layouts = pilot.Client().Get<Layouts>();
    layouts.Build("gallery/backdrop", stage);
    return *layouts.Build(layout, stage);
}

template <int Day>
void ShowDailyBonus(Pilot& pilot, SceneObject& stage) {
    auto& status = pilot.Client().Get<PlayerDataManager>().Player().LoginStatus;
    status.Day = Day;
    status.LastCheck = pilot.Client().Get<Clock>().UtcNow() - TimeSpan::FromDays(1);
    Build(pilot, stage, "daily/daily-bonus").Get<DailyBonusUiHandler>()->ShowWithoutQueue();
}

void ShowPlayerHud(Pilot& pilot, SceneObject& stage) {
    pilot.Client().Get<PlayerDataManager>().ExpPercent = 0.6f;
    Build(pilot, stage, "daily/player-hud");
}

constexpr GalleryPage pages[] = {
    {"daily bonus first week", &ShowDailyBonus<3>},
    {"daily bonus", &ShowDailyBonus<10>},
    {"daily bonus main reward", &ShowDailyBonus<28>},
    {"player panel", &ShowPlayerHud},
};

}  // namespace

GalleryPages DailyPages() { return pages; }

}  // namespace ZVK
