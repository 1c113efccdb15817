#include "hub/daily/DailyPages.h"

#include "data/events/EventDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/RequestSignals.h"
#include "engine/Clock.h"
#include "engine/Layouts.h"
#include "engine/widgets/LayoutGroups.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/StartupActionQueueService.h"
#include "hub/EventWidgets.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "hub/campaign/BattlePopupUiHandler.h"
#include "hub/campaign/DisplayCampaignHandler.h"
#include "hub/daily/DailyBonusUiHandler.h"
#include "records/Attachments.h"
#include "views/PlayerAvatarView.h"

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
    pilot.Client().Get<PlayerProgress>().ExpPercent = 0.6f;
    Build(pilot, stage, "hub/player-hud");
}

void ShowAvatars(Pilot& pilot, SceneObject& stage) {
    auto& layouts = pilot.Client().Get<Layouts>();
    SceneObject& grid = *layouts.Build("gallery/item-slots", stage)->Find("Grid");
    int level = 1;
    for (const char* id : {"", "AVT0010", "041", "051", "063", "072", "Lisbet"}) {
        auto& avatar = *layouts.Build("parts/player-avatar", grid)->Get<PlayerAvatarView>();
        avatar.SetAvatar(id);
        avatar.SetLevel(level += 7);
        avatar.SetNotification(level > 40, level - 43);
    }
    pilot.Wait(1);  // for the pictures
}

void ShowCampaign(Pilot& pilot, SceneObject& stage) {
    auto& campaign = pilot.Client().Get<PlayerDataManager>().Player().Campaign;
    campaign.CurrentChapter = "1";
    campaign.CurrentSegment = "4";
    pilot.Client().Get<Layouts>().Build("hub/landscape", stage);
    pilot.Wait(1);  // for the pictures
}

void ShowBattlePopup(Pilot& pilot, SceneObject& stage) {
    auto& campaign = pilot.Client().Get<PlayerDataManager>().Player().Campaign;
    campaign.CurrentChapter = "1";
    campaign.CurrentSegment = "12";  // with a boss
    auto& layouts = pilot.Client().Get<Layouts>();
    auto& position = *layouts.Build("hub/landscape", stage)->Get<DisplayCampaignHandler>();
    layouts.Build("hub/battle-popup", stage)->Get<BattlePopupUiHandler>()->Show();
    position.DisplayCampaignPopup();
}

template <const char* Layout>
void ShowPopup(Pilot& pilot, SceneObject& stage) {
    Build(pilot, stage, Layout).Get<BasePopupUiHandler>()->Show();
}
constexpr char social[] = "hub/social-media", survey[] = "hub/questionnaire", freePlay[] = "hub/free-play";

// Levels as the server tells of them.
void ShowLevelUp(Pilot& pilot, SceneObject& stage) {
    Application& client = pilot.Client();
    auto& player = client.Get<PlayerDataManager>();
    player.Player().Campaign.ChapterId = 1;
    client.Get<Landing>().FooterIdx = MainTabScreen::Campaign;  // other tabs don't tell of new levels
    client.Get<LocalSettingsUtility>().SaveTutorial(8);
    stage.Add<StartupActionQueueService>();
    Build(pilot, stage, "daily/level-up");

    auto reward = [](Shared::CurrencyType type, int amount) {
        return std::make_shared<Shared::CurrencyRewardItem>(type, amount);
    };
    auto levels = std::make_shared<LevelUpAttachment>();
    levels->CurrentPlayerLevel = 12;
    levels->LevelUpRewards[11] = {
        {reward(Shared::CurrencyType::Premium, 10), reward(Shared::CurrencyType::Gold, 1100)}};
    levels->LevelUpRewards[12] = {
        {reward(Shared::CurrencyType::Premium, 10), reward(Shared::CurrencyType::Gold, 1200)}};
    levels->NextRewards = {{reward(Shared::CurrencyType::Premium, 10), reward(Shared::CurrencyType::Gold, 1300)}};
    auto reply = std::make_shared<BaseZvkResponse>();
    reply->AddAttach(levels, true);
    client.Get<SignalManager>().Fire(ResponseReceivedSignal(reply));
}

void ShowEventCards(Pilot& pilot, SceneObject& stage) {
    Application& client = pilot.Client();
    SceneObject& list = Build(pilot, stage, "parts/scroll-list");
    list.Find("Content")->Get<Column>()->Align = {0.5f, 0};
    EventType kinds[] = {
        EventType::BeginnerQuest, EventType::DailyLogin, EventType::CommunityQuest, EventType::Campaign};
    size_t kind = 0;
    for (const auto& event : client.Get<EventDataManager>().MainEvents()) {
        SceneObject& card = *client.Get<Layouts>().Build("hub/event-card", *list.Find("Content"));
        card.Get<MultipleEventItemView>()->Initialize(*event, kinds[kind++ % 4]);
        if (kind == 1) card.Get<MultipleEventItemView>()->SetNotification(3);
    }
}

// Hours after the last claim.
void ShowIncome(Pilot& pilot, SceneObject&) {
    pilot.Client().Get<LocalSettingsUtility>().SaveTutorial(100);
    EnterMain(pilot, MainTabScreen::Campaign);
    pilot.Tap("Screen/Chest");
    pilot.Wait(0.5);
    WaitForServer(pilot);
}

constexpr GalleryPage dailyPages[] = {
    {"daily bonus first week", &ShowDailyBonus<3>},
    {"daily bonus", &ShowDailyBonus<10>},
    {"daily bonus main reward", &ShowDailyBonus<28>},
    {"player panel", &ShowPlayerHud},
    {"avatars", &ShowAvatars},
    {"campaign position", &ShowCampaign},
    {"battle popup", &ShowBattlePopup},
    {"level up", &ShowLevelUp},
    {"income", &ShowIncome},
    {"community", &ShowPopup<social>},
    {"questionnaire", &ShowPopup<survey>},
    {"free play", &ShowPopup<freePlay>},
    {"event cards", &ShowEventCards},
};

}  // namespace

GalleryPages DailyPages() { return dailyPages; }

}  // namespace ZVK
