#include "Fixture.h"
#include "records/Attachments.h"
#include "records/CampaignMessages.h"
#include "records/EventMessages.h"
#include "records/ModeMessages.h"
#include "records/QuestMessages.h"

using namespace ZVK;

TEST_F(ServerTest, EventsComeAndGoWithTheirDays) {
    std::string id = NewPlayer();
    auto has = [&](const std::string& event) {
        auto reply = Ask<GetEventResponse>("GetAvailableEvent", GetAvailableEventMessage{id});
        return std::ranges::any_of(reply->Events, [&](const auto& open) { return open->EventId == event; });
    };
    EXPECT_TRUE(has("harbour-lights-quest"));
    EXPECT_FALSE(has("weekend-fair"));  // on a Friday at noon
    EXPECT_TRUE(has("night-of-tides"));
    DateTime evening = *DateTime::Parse("2026-05-01T21:00:00Z");
    auto reply = Ask<GetEventResponse>("GetAvailableEvent", GetAvailableEventMessage{id});
    for (const auto& event : reply->Events)
        if (auto time = std::dynamic_pointer_cast<Shared::TimeAvailability>(event->Availability))
            EXPECT_EQ(time->End, evening) << event->EventId;  // with the banner to which it leads
    Now = evening;
    EXPECT_TRUE(has("weekend-fair"));
    EXPECT_FALSE(has("night-of-tides"));
    EXPECT_TRUE(has("night-of-kites"));
}

TEST_F(ServerTest, ADungeonsVictoryCountsTheDayAfterItHasClosed) {
    CompleteRoomBattleMessage battle;
    battle.PlayerId = NewPlayer();
    battle.EventId = "paper-orchard-dungeon";
    battle.RoomId = "orchard-1";
    battle.IsWin = true;
    battle.Formation = {Player(battle.PlayerId)->Heroes.Heroes.front()->RosterId};
    Now = *DateTime::Parse("2026-05-04T12:00:00Z");  // a Monday
    EXPECT_EQ(Refused("DungeonRoomBattleComplete", battle), 0);
    Now = Now + TimeSpan::FromDays(1);
    EXPECT_EQ(Refused("DungeonRoomBattleComplete", battle), 10951);
}

TEST_F(ServerTest, AllPlayersFillACommunityQuestTogether) {
    std::string first = NewPlayer(), second = NewPlayer();
    std::string quest = "HARBOUR", event = "harbour-lights-quest";
    ClaimCommnuityQuestRewardsMessage claim{first, quest, event, "VISITS"};
    EXPECT_EQ(Refused("ClaimCommunityQuest", claim), 10912);

    Player(second);  // a visit is worth ten points; a refused request is none
    Now = Now + TimeSpan::FromDays(1);
    Player(first);
    Player(second);
    auto result = Ask<GetCommunityQuestResultResponse>(
        "GetCommunityQuestResult", GetCommunityQuestResultMessage{first, quest, event});
    ASSERT_EQ(result->Result->Items.at(1).Point, 30);

    auto reply = Ask<ClaimCommnuityQuestRewardsResponse>("ClaimCommunityQuest", claim);
    ASSERT_TRUE(reply && reply->Get<RewardsAttachment>());
    EXPECT_EQ(reply->PlayerCommunityQuest->Claims.at(0).LastClaim, 30);
    // Another device of the same player learns of it, and gets nothing.
    reply = Ask<ClaimCommnuityQuestRewardsResponse>("ClaimCommunityQuest", claim);
    ASSERT_TRUE(reply && !reply->Get<RewardsAttachment>());
    EXPECT_EQ(reply->PlayerCommunityQuest->Claims.at(0).LastClaim, 30);
    // What one has claimed is still there for the other.
    EXPECT_TRUE(Ask<ClaimCommnuityQuestRewardsResponse>(
        "ClaimAllCommunityQuest", ClaimAllCommnuityQuestRewardsMessage{second, quest, event}));
}

struct WeekendTest : ServerTest {
    WeekendTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              for (const auto& quest : tables.Quests)
                  if (auto ofEvent = std::dynamic_pointer_cast<Shared::EventQuestDataModel>(quest))
                      ofEvent->EventId = "weekend-fair";
          }) {}
};

TEST_F(WeekendTest, AnEventsQuestCountsOnlyWhileTheEventIsOpen) {
    std::string id = NewPlayer();
    auto visits = [&] {
        auto reply = Ask<GetPlayerQuestStatusResponse>("GetPlayerQuestStatus", GetPlayerQuestStatusMessage{id});
        for (const auto& entry : reply->PlayerQuest->Quests)
            if (entry->QuestId == "LAMPLIGHTERS" && entry->QuestItemId == "LOGIN") return entry->Achieved;
        return 0;
    };
    EXPECT_EQ(visits(), 0);  // on a Friday
    Now = *DateTime::Parse("2026-05-01T21:00:00Z");
    EXPECT_EQ(visits(), 1);
}

// At an hour at which the late round is walked.
struct LateRoundTest : ServerTest, testing::WithParamInterface<bool> {
    LateRoundTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              for (const auto& quest : tables.Quests) {
                  if (quest->QuestId == "LATEROUND") {
                      quest->Items = {std::make_shared<Shared::LoginQuestItem>()};
                      quest->Items.front()->QuestItemId = "LOGIN";
                      quest->Items.front()->Amount = 1;
                  }
                  if (quest->QuestId != "LAMPLIGHTERS" || !GetParam()) continue;
                  for (const auto& chest : quest->Rewards)
                      tables.NewPlayer.Quest.RewardsCollected.push_back({quest->QuestId, chest.Point});
              }
          }) {}
};

TEST_P(LateRoundTest, CountsOnceTheFirstOneIsFinished) {
    std::string id = NewPlayer();
    EXPECT_EQ(Achieved(id, "LATEROUND", "LOGIN"), GetParam());
}
INSTANTIATE_TEST_SUITE_P(Finished, LateRoundTest, testing::Bool());

struct DungeonTest : ServerTest {
    DungeonTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              Dungeon = tables.Dungeons.front();
          }) {}
    static inline std::shared_ptr<Shared::DungeonDataModel> Dungeon;
};

TEST_F(DungeonTest, AnUpdateOfTheGameMayChangeItsRooms) {
    auto rooms = Dungeon->Rooms;
    Dungeon->Rooms.resize(1);
    Now = *DateTime::Parse("2026-05-04T12:00:00Z");  // a Monday
    std::string id = NewPlayer();
    CompleteRoomBattleMessage battle;
    battle.PlayerId = id;
    battle.EventId = "drowned-bellworks-dungeon";
    battle.RoomId = rooms.at(0)->RoomId;
    battle.IsWin = true;
    battle.Formation = {Player(id)->Heroes.Heroes.at(0)->RosterId};
    EXPECT_EQ(Refused("DungeonRoomBattleComplete", battle), 0);
    EXPECT_EQ(Refused("DungeonRoomBattleComplete", battle), 10952);
    Dungeon->Rooms = rooms;
    EXPECT_EQ(Refused("DungeonRoomBattleComplete", battle), 10952);  // won once, paid once
    EXPECT_EQ(Held(id, "CLP01"), 10);
    battle.RoomId = rooms.at(1)->RoomId;
    EXPECT_EQ(Refused("DungeonRoomBattleComplete", battle), 0);
    Dungeon->Rooms = {rooms.at(3)};  // a chest
    auto opened = Ask<CompleteDungeonRoomResponse>(
        "DungeonRoomOpenChest", CompleteRoomOpenChestMessage{id, battle.EventId, rooms.at(3)->RoomId});
    EXPECT_TRUE(opened && opened->Get<PlayerDungeonUpdateAttachment>()) << "the player would stay before it";
}
