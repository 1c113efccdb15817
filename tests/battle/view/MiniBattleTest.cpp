#include "battle/view/BattleAvatar.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/BattleViewSettings.h"
#include "battle/view/mini/MiniBattleController.h"
#include "battle/view/mini/MiniBattleViewer.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/World.h"
#include "foundation/LocalSettingsUtility.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Gallery.h"

#include <gtest/gtest.h>

using namespace ZVK;
using namespace ZVK::Battle;

// Three fight on each side, everybody who falls is replaced, and so the battle goes on for ever.
TEST(MiniBattle, NeverEnds) {
    std::vector<MiniBattleParticipant> participants;
    for (int index : {0, 1, 2, 3, 7, 9}) {
        auto hero = std::make_shared<HeroDetailStat>();
        hero->BattleStat.PrimaryStat = {.Health = 1000, .Attack = 100, .Defense = 50, .Speed = 100};
        participants.push_back({index, "050", {}, hero});
    }
    MiniBattleGenerator generator;
    generator.Init(participants);

    std::map<int, int> field;  // hits left
    MiniBattleGenerator::Hits joining;
    for (int round = 0; round < 500; ++round) {
        MiniBattleGenerator::Hits next;
        auto turns = generator.GenerateRound(next);
        if (round == 0) joining = generator.InitialZiviHealth();
        for (auto [index, hits] : joining) {
            EXPECT_FALSE(field.contains(index));
            EXPECT_TRUE(index < 6 ? hits >= 4 && hits <= 8 : hits >= 2 && hits <= 4);
            field[index] = hits;
        }
        EXPECT_EQ(field.size(), 5u);  // three of four, and both enemies
        ASSERT_FALSE(turns.empty());
        for (const MiniIncident& turn : turns) {
            ASSERT_TRUE(field.contains(turn.AttackerIndex));
            ASSERT_TRUE(field.contains(turn.TargetIndex));
            EXPECT_NE(turn.AttackerIndex < 6, turn.TargetIndex < 6);
            EXPECT_GT(turn.DummyDamageValue, 0);
            if (--field[turn.TargetIndex] == 0) field.erase(turn.TargetIndex);
        }
        joining = next;
    }
}

namespace {

// The main menu of a player who has just won with a party.
struct MiniBattleScene : testing::Test {
    Server::GameServer Game{{.Content = SOURCE_DIR "/assets/server", .Now = [] { return ManualClock().Start; }}};
    std::unique_ptr<Application> Client = MakeClient(
        {.Device = std::make_shared<SdlGraphics>(18, 32), .Assets = SOURCE_DIR "/assets", .Server = Game.Address()});
    Pilot Player{*Client};

    void SetUp() override {
        ASSERT_TRUE(SignIn(*Client));
        Client->Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
        Client->Get<LocalSettingsUtility>().SaveTutorial(100);
    }
    void Enter(int chapter, int segment, bool hasWon = true) {
        auto& player = Client->Get<PlayerDataManager>();
        std::vector<std::string> party;
        for (const auto& [id, hero] : Client->Get<PlayerHeroes>().HeroFrontDetails) party.push_back(id);
        party.resize(hasWon ? 2 : 0);
        party.resize(6);
        Client->Get<PlayerMemory>().SetLastWonCampaignParty(party);
        auto& place = player.Player().Campaign;
        place.CurrentChapter = std::to_string(place.ChapterId = chapter);
        place.CurrentSegment = std::to_string(place.SegmentId = segment);
        Client->Get<Scenes>().Load("Main");
        Player.Wait(4);
    }
    // Where those who fight are on the screen, by name, and which way they look.
    std::map<std::string, Vector3> Field() {
        std::map<std::string, Vector3> field;
        for (BattleAvatar* avatar : Client->Get<Scenes>().Active()->GetAll<BattleAvatar>())
            if (avatar->Object().IsActiveInHierarchy())
                field[std::to_string(avatar->Idx)] = avatar->Object().WorldPosition();
        return field;
    }
    // Whether somebody leaves its place. Most of them shoot or call, so that may take two rounds.
    bool IsFighting() {
        auto before = Field();
        return Player.WaitUntil([&] { return !before.empty() && Field() != before; }, 20);
    }
};

}  // namespace

TEST_F(MiniBattleScene, NobodyFightsAlone) {
    struct {
        int Chapter, Segment;
        bool HasWon;
        size_t Fighters;
    } cases[] = {
        {0, 8, true, 0},                    // still in the intro
        {0, 9, true, 5}, {1, 1, false, 0},  // nobody has won
        {99, 1, true, 5},                   // beyond the last story
        {1, 1, true, 5},                    // against the last enemies of the chapter before
    };
    for (const auto& [chapter, segment, hasWon, fighters] : cases) {
        Enter(chapter, segment, hasWon);
        EXPECT_EQ(Field().size(), fighters) << chapter << "-" << segment;
    }
}

TEST_F(MiniBattleScene, ShadowsLookLikeShadowsAndShootForwards) {
    Enter(0, 9);
    Scene& menu = *Client->Get<Scenes>().Active();
    BattleAvatar* archer = nullptr;
    for (BattleAvatar* avatar : menu.GetAll<BattleAvatar>()) {
        if (IsPlayerSide(avatar->Idx)) continue;
        EXPECT_EQ(avatar->Handler()->SpriteRenderer->Tint, BattleViewSettings().ShadowTint);
        if (avatar->HeroData()->AttackType == Hero::HeroAttackType::Ranged && avatar->Object().IsActiveInHierarchy())
            archer = avatar;
    }
    ASSERT_TRUE(archer);
    auto& viewer = *menu.GetContainer()->Find<MiniBattleViewer>();
    viewer.PlayTurn({-1, -1}, {});  // nobody's, so that the battle stands still
    Player.Wait(3);
    viewer.PlayTurn({archer->Idx, 0}, {});
    Vector3 arrow;
    ASSERT_TRUE(Player.WaitUntil(
        [&] {
            for (BattleVfxHandler* effect : menu.GetAll<BattleVfxHandler>())
                if (effect->Object().Parent()->Name.ends_with(archer->HeroData()->ProjectileVFX) && !effect->IsParked())
                    arrow = effect->Object().WorldPosition();
            return arrow != Vector3();
        },
        5));
    EXPECT_LT(arrow.X, archer->Object().WorldPosition().X);
}

TEST_F(MiniBattleScene, WhoHasLeftDoesNotFightOn) {
    Enter(0, 9);
    EXPECT_EQ(Field().size(), 5u);
    for (size_t left : {1u, 0u}) {
        ASSERT_TRUE(Player.Tap("Tabs/City"));
        Player.Wait(1);
        auto party = Client->Get<PlayerMemory>().GetLastWonCampaignParty();
        Client->Get<PlayerHeroes>().HeroFrontDetails.Remove(party[left]);
        ASSERT_TRUE(Player.Tap("Tabs/Campaign"));
        Player.Wait(1.2);
        EXPECT_EQ(Field().size(), left ? 4u : 0u);
        EXPECT_EQ(IsFighting(), left > 0);
    }
}

// An error line tells of whoever is waited for in vain.
TEST_F(MiniBattleScene, GoesOnWhenItIsSeenAgain) {
    Enter(1, 8);
    EXPECT_TRUE(IsFighting());
    for (int i = 0; i < 30; ++i) {  // in the middle of blows and deaths
        ASSERT_TRUE(Player.Tap(i % 2 ? "Tabs/Campaign" : "Tabs/City"));
        Player.Wait(0.6 + i * 0.07);
        EXPECT_EQ(Field().empty(), i % 2 == 0);
    }
    EXPECT_TRUE(IsFighting());
    ASSERT_TRUE(Player.Tap("Screen/Battle"));
    Player.Wait(0.5);
    EXPECT_TRUE(Field().empty());  // nothing moves behind a popup
    Player.PressBack();
    Player.Wait(1);
    EXPECT_TRUE(IsFighting());
    for (int i = 0; i < 6; ++i) {
        Client->Get<Scenes>().Load(i % 2 ? "Main" : "Empty");
        Player.Wait(3.8 + i * 0.3);
    }
}
