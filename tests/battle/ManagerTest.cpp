#include "../data/World.h"
#include "battle/BattleManager.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/ISceneLoaderService.h"
#include "foundation/StartupSignals.h"
#include "modes/labyrinth/LabyrinthDataManager.h"

using namespace ZVK;
using namespace ZVK::Battle;
using Ids = std::vector<std::string>;

namespace {

struct SceneList : Service, ISceneLoaderService {
    Ids Loaded;
    void LoadSceneAsync(const std::string& name) override { Loaded.push_back(name); }
};

struct BattleManagerTest : World {
    BattleManagerTest() {
        Presets = [](Container& container) { container.Bind<SceneList, ISceneLoaderService>(); };
        Start();
        Get<SignalManager>().Fire(GameValidationDoneSignal());
        EXPECT_TRUE(RunUntil([this] { return Get<Hero::HeroDataLibrary>().IsDataReady(); }));
        Get<SignalManager>().Subscribe<GlobalFadeOutSignal>(
            &Owner, [this](const GlobalFadeOutSignal& signal) { Curtain = signal.OnHideAction; });
    }
    BattleManager& Battles() { return Get<BattleManager>(); }
    PlayerDataManager& Player() { return Get<PlayerDataManager>(); }
    Ids& Scenes() { return Get<SceneList>().Loaded; }
    void Open(BattleCommand command) {
        Battles().OpenBattle(std::make_shared<FrontBattleInfo>(7), std::move(command), BattleBackgroundInfo(3),
            std::make_shared<BattleZiviVisualInfo>());
    }

    Service Owner;
    Callback<> Curtain;  // what waits for it to close
};

}  // namespace

TEST_F(BattleManagerTest, GuestsStayForOneBattleAndLeaveTheStoredPartyAlone) {
    const Ids stored{"mine", "", "", "", "", ""}, given{"", "guest", "", "", "", ""};
    Get<PlayerMemory>().SetPartyMember(BattleType::Campaign, stored);
    auto preset = std::make_shared<Shared::TeamPresetDataModel>();
    preset->Members.push_back(std::make_shared<Shared::TeamMemberItem>());
    preset->Members[0]->HeroId = "050";
    preset->Members[0]->MemberId = "guest";
    preset->Members[0]->Level = 9;
    auto borrowed = std::make_shared<TeamPreset::TempHeroRoster>();
    borrowed->HeroId = "050";
    borrowed->RosterId = "borrowed";
    borrowed->Level = 9;
    Battles().TemporartyRosters = {borrowed};
    preset->FormationPreset = {{.MemberId = "guest", .Index = 1}};
    Battles().TeamPreset = preset;
    Open({.BattleType = BattleType::Campaign, .ReturnScreen = "Main"});
    EXPECT_EQ(Scenes(), Ids{"Battle"});
    EXPECT_TRUE(Get<PlayerHeroes>().HeroFrontDetails.Contains("guest"));
    EXPECT_EQ(Get<PlayerMemory>().GetPartyMember(BattleType::Campaign), given);
    EXPECT_NE(Battles().ZiviVisualInfo()->GetZiviRosterVisualId("borrowed"), "");
    Get<PlayerMemory>().SetPartyMember(BattleType::Campaign, {"guest"});
    EXPECT_EQ(Get<PlayerMemory>().GetPartyMember(BattleType::Campaign)[0], "guest");

    bool isAnswered = false;
    Battles().LoseBattle({&Owner, [&] { isAnswered = true; }});
    EXPECT_TRUE(isAnswered);
    EXPECT_FALSE(Get<PlayerHeroes>().HeroFrontDetails.Contains("guest"));
    EXPECT_EQ(Get<PlayerMemory>().GetPartyMember(BattleType::Campaign), stored);

    Battles().RestartBattle();
    EXPECT_TRUE(Get<PlayerHeroes>().HeroFrontDetails.Contains("guest"));
    EXPECT_EQ(Scenes().size(), 1u);
    Curtain();
    EXPECT_EQ(Scenes().size(), 2u);

    size_t rewards = 1;
    Battles().WinBattle({}, {&Owner, [&](const auto& items) { rewards = items.size(); }});
    EXPECT_EQ(rewards, 0u);
    EXPECT_EQ(Get<PlayerMemory>().GetLastWonCampaignParty(), stored);
    EXPECT_FALSE(Get<PlayerHeroes>().HeroFrontDetails.Contains("guest"));
}

TEST_F(BattleManagerTest, TheModeDecidesWhenTheWayBackBegins) {
    Callback<> goOn;
    std::string told;
    Get<PlayerMemory>().Setting.FasterBattleSetting = true;
    Open({.BattleType = BattleType::Arena,
        .ReturnScreen = "Main",
        .OnBattleDone = {&Owner, [&](Callback<> done) { goOn = done; }},
        .OnBattleClose = {&Owner, [&] { told += "close "; }},
        .OnBattleBegin = {&Owner, [&] { told += "begin "; }}});
    EXPECT_TRUE(Scenes().empty());
    Curtain();
    EXPECT_TRUE(Battles().SecondaryBattleSetting().FastBattleSequenceSetting);
    Battles().PrepareBattle();
    Battles().CloseBattle();
    EXPECT_EQ(Scenes(), Ids{"Battle"});
    goOn();
    EXPECT_EQ(Scenes(), (Ids{"Battle", "Main"}));
    EXPECT_EQ(told, "begin close ");

    Open({.BattleType = BattleType::Simulator, .ReturnScreen = "Tower"});
    EXPECT_FALSE(Battles().SecondaryBattleSetting().FastBattleSequenceSetting);
    Battles().SetReturnScene("Labyrinth");
    Battles().CancelBattle();
    EXPECT_EQ(Scenes().back(), "Tower");
}

TEST_F(BattleManagerTest, OnlyTheLabyrinthRemembersWounds) {
    auto hero = Get<PlayerHeroes>().Build([] {
        auto roster = std::make_shared<Shared::HeroRosterData>();
        roster->HeroId = "050";
        roster->Level = 1;
        return roster;
    }());
    Get<PlayerHeroes>().HeroFrontDetails["mine"] = hero;
    auto& labyrinth = Get<LabyrinthDataManager>();
    auto enemy = std::make_shared<Shared::HeroNPCWithRatio>();
    enemy->HealthRatio = 0.25f;
    auto fallen = std::make_shared<Shared::HeroNPCWithRatio>();
    labyrinth.LabyrinthPlayerModel = std::make_shared<Shared::LabyrinthPlayerModel>();
    labyrinth.LabyrinthPlayerModel->EnemiesInDoors = {{.DoorNo = 1, .Enemies = {fallen, fallen, enemy}}};
    labyrinth.UnfinishedDoorIndex = 1;
    labyrinth.LabyrinthModel = std::make_shared<Shared::LabyrinthModel>();
    labyrinth.LabyrinthModel->ResetTime = ServerTime + TimeSpan::FromDays(1);
    for (bool isLabyrinth : {true, false}) {
        auto info = std::make_shared<FrontBattleInfo>(7);
        for (int slot : {0, 7, 8}) info->Add(hero.get(), slot);
        Battles().OpenBattle(info, {.BattleType = isLabyrinth ? BattleType::Labyrinth : BattleType::Tower},
            BattleBackgroundInfo(3), nullptr);
        Battles().RestartBattle();
        EXPECT_FALSE(info->GetParticipant(0));
        EXPECT_EQ(info->GetParticipant(7) != nullptr, !isLabyrinth);
        EXPECT_TRUE(info->GetParticipant(8));
        ASSERT_EQ(info->GetModifier(8).has_value(), isLabyrinth);
        if (isLabyrinth) EXPECT_EQ(info->GetModifier(8)->HealthRatio, 0.25f);
        EXPECT_NE(info->BattleSeed, 7);
    }

    // There is no other try when all heroes are down, nor when it has shifted meanwhile and nobody is there any more.
    auto leaves = [this] {
        Scenes().clear();
        Open({.BattleType = BattleType::Labyrinth, .ReturnScreen = "Labyrinth"});
        Battles().RestartBattle();
        Curtain();
        return Scenes().back() == "Labyrinth";
    };
    labyrinth.LabyrinthPlayerModel->HeroesCondition = {{.RosterId = "mine", .HealthRatio = 0}};
    EXPECT_TRUE(leaves());
    labyrinth.LabyrinthPlayerModel->HeroesCondition.clear();
    labyrinth.UnfinishedDoorIndex = -1;
    EXPECT_TRUE(leaves());
    labyrinth.UnfinishedDoorIndex = 1;
    labyrinth.LabyrinthModel->ResetTime = {};
    EXPECT_TRUE(leaves());
}
