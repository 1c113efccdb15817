#include "battle/IBattleManager.h"
#include "battle/view/BattleScreenController.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Pilot.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "server/GameServer.h"
#include "shell/Client.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace ZVK;

namespace {

// A guest who has just come through the title.
struct BattleScreen : testing::Test {
    Server::GameServer Game{{.Content = SOURCE_DIR "/assets/server", .SkipsPrologue = true}};
    std::unique_ptr<Engine::Application> Client = MakeClient({.Device = std::make_shared<Engine::SdlGraphics>(72, 128),
        .Assets = SOURCE_DIR "/assets",
        .Server = Game.Address()});
    Engine::Pilot Player{*Client};

    void SetUp() override {
        Client->Get<Engine::Scenes>().Load("Front");
        ASSERT_TRUE(Player.Tap("Title/Guest"));
        ASSERT_TRUE(Player.Tap("Question/Panel/Buttons/Yes"));
        Player.Wait(1);
        ASSERT_TRUE(Player.Tap("Question/Panel/Buttons/Yes"));
        ASSERT_TRUE(Player.WaitUntil([&] {
            return Client->Get<PlayerDataManager>().IsPlayerDataAvailable() &&
                   !Client->Get<PlayerHeroes>().HeroFrontDetails.empty();
        }));
    }

    void Open(Battle::BattleCommand command) {
        auto battle = std::make_shared<Battle::FrontBattleInfo>(7);
        int slot = 0;
        for (const char* hero : {"011", "012", "559"}) {
            auto enemy = Client->Get<Hero::FrontDetailBuilder>().Build(hero, 3, 1);
            battle->AddRightSide(enemy.get(), slot++);
        }
        Client->Get<Battle::IBattleManager>().OpenBattle(battle, std::move(command),
            Battle::BattleBackgroundInfo(Battle::StageName::Tunnel),
            std::make_shared<Battle::BattleZiviVisualInfo>(Client->Get<PlayerHeroes>().HeroFrontDetails));
    }
};

}  // namespace

TEST_F(BattleScreen, HoldingAHeroTellsAllAboutIt) {
    Open({.BattleType = Battle::BattleType::Campaign, .ReturnScreen = "Front"});
    ASSERT_TRUE(Player.WaitFor("SelectionFooter/ToBattle"));
    Player.Wait(2.5);
    auto& pointer = Client->Get<Engine::Pointer>();
    pointer.Press({84, 940});
    Player.Wait(1);
    pointer.Release({84, 940});
    ASSERT_TRUE(Player.WaitFor("HeroPopup/Panel"));
    ASSERT_TRUE(Player.Tap("HeroPopup/Panel/Stats"));
    ASSERT_TRUE(Player.Tap("HeroStats/Panel/Close"));
    ASSERT_TRUE(Player.Tap("HeroPopup/Panel/Close"));
    Player.Wait(0.5);
    EXPECT_FALSE(Player.Find("HeroPopup/Panel"));
}

TEST_F(BattleScreen, PlaysABattleToItsResult) {
    Open({.BattleType = Battle::BattleType::Campaign, .ReturnScreen = "Front"});
    ASSERT_TRUE(Player.WaitFor("SelectionFooter/ToBattle"));
    Player.Wait(2.5);
    for (int i = 0; i < 6; ++i) Player.TapAt({84.f + 138 * static_cast<float>(i % 5), i < 5 ? 940.f : 1090.f});
    ASSERT_TRUE(Player.Tap("SelectionFooter/ToBattle"));
    EXPECT_TRUE(Player.WaitUntil(
        [&] { return Player.Find("Battle/Victory/Continue") || Player.Find("Battle/Defeat/Back"); }, 400));
}
