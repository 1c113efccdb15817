#include "quests/board/QuestPages.h"

#include "data/player/PlayerDataManager.h"
#include "data/quests/QuestDataManager.h"
#include "engine/Clock.h"
#include "foundation/LocalSettingsUtility.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "quests/board/OutgameQuestMenuUiHandler.h"
#include "quests/board/QuestMenuUiHandler.h"
#include "quests/community/CommunityQuestView.h"

namespace ZVK {

using namespace Engine;

namespace {

// Of the tasks of each quest one is claimed, two can be, and the others are under way.
void Work(PlayerDataManager& player, const QuestDataManager& quests) {
    Shared::PlayerQuest& progress = player.Player().Quest;
    progress = {};
    for (const auto& quest : quests.Quests()) {
        for (size_t i = 0; i < quest->Items.size(); ++i) {
            auto done = std::make_shared<Shared::QuestPerformed>();
            done->QuestId = quest->QuestId;
            done->QuestItemId = quest->Items[i]->QuestItemId;
            done->Achieved = i < 3 ? quest->Items[i]->Amount : quest->Items[i]->Amount / 2;
            done->IsClaimed = i == 0;
            progress.Quests.push_back(done);
        }
        progress.Points.push_back({quest->QuestId, 50});
        progress.RewardsCollected.push_back({quest->QuestId, quest->Rewards.front().Point});
    }
}

void ShowQuests(Pilot& pilot) {
    EnterMain(pilot, MainTabScreen::Campaign);
    auto& menu = InScene<QuestMenuUiHandler>(pilot);
    menu.ShowBeginnerQuest();
    pilot.Wait(0.5);
    WaitForServer(pilot);  // its word comes first
    Work(pilot.Client().Get<PlayerDataManager>(), pilot.Client().Get<QuestDataManager>());
    menu.DisplayAllQuest();
}

void ShowDaily(Pilot& pilot, SceneObject&) {
    ShowQuests(pilot);
    pilot.Tap("Tabs/Daily");
}

void ShowChest(Pilot& pilot, SceneObject& stage) {
    ShowDaily(pilot, stage);
    pilot.Tap("Daily/Chests/5");
}

void ShowMilestones(Pilot& pilot, SceneObject&) {
    ShowQuests(pilot);
    pilot.Tap("Tabs/Campaign");
}

// The window of these quests depends on the player.
void BeBeginner(Application& client) {
    Shared::PlayerDataModel& player = client.Get<PlayerDataManager>().Player();
    player.StartDay = client.Get<Clock>().UtcNow();
    player.Campaign.SegmentId = std::max(player.Campaign.SegmentId, 4);
}

void ShowBeginner(Pilot& pilot, SceneObject&) {
    BeBeginner(pilot.Client());
    ShowQuests(pilot);
}

void ShowNotice(Pilot& pilot, SceneObject&) {
    BeBeginner(pilot.Client());
    std::string player = pilot.Client().Get<PlayerDataManager>().PlayerId();
    pilot.Client().Get<LocalSettingsUtility>().SaveDate(
        "BEGINNER_QUEST_LAST_FINISH_TIME_" + player, pilot.Client().Get<Clock>().UtcNow());
    ShowQuests(pilot);
}

template <bool AreTasks>
void ShowEvent(Pilot& pilot, SceneObject&) {
    EnterMain(pilot, MainTabScreen::Campaign);
    auto& screen = InScene<OutgameQuestMenuUiHandler>(pilot);
    screen.ShowEvent("lamplighters");
    pilot.Wait(0.5);
    WaitForServer(pilot);
    Work(pilot.Client().Get<PlayerDataManager>(), pilot.Client().Get<QuestDataManager>());
    screen.Display();
    if (AreTasks) pilot.Tap("EventQuest/Tabs/Tasks");
}

void ShowCommunity(Pilot& pilot, SceneObject&) {
    EnterMain(pilot, MainTabScreen::Campaign);
    InScene<CommunityQuestView>(pilot).ShowCommunityQuest("harbour-lights-quest");
}

constexpr GalleryPage questPages[] = {
    {"quests", &ShowDaily},
    {"quests chest", &ShowChest},
    {"quests milestones", &ShowMilestones},
    {"quests beginner", &ShowBeginner},
    {"quests notice", &ShowNotice},
    {"quests event", &ShowEvent<false>},
    {"quests event tasks", &ShowEvent<true>},
    {"quests community", &ShowCommunity},
};

}  // namespace

GalleryPages QuestPages() { return questPages; }

}  // namespace ZVK
