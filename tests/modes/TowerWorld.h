#pragma once

#include "../data/PlayerWorld.h"
#include "../data/Victory.h"
#include "battle/BattleFormationData.h"
#include "battle/IBattleManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Json.h"
#include "foundation/ISceneLoaderService.h"
#include "modes/tower/ActiveTower.h"

namespace ZVK {

// A player with heroes of one level, who climbs without a screen.
struct TowerWorld : PlayerWorld {
    struct SceneList : Service, ISceneLoaderService {
        std::string Last;
        void LoadSceneAsync(const std::string& name) override { Last = name; }
    };

    using Party = std::vector<std::string>;
    static inline const Party Strong{"043", "044", "071", "061", "033", "041"},
        Mixed{"083", "036", "073", "061", "037", "015"};
    static void GiveHeroes(Server::Tables& tables, const Party& party, int level) {
        tables.NewPlayer.Heroes.Heroes.clear();
        for (const std::string& id : party) {
            auto hero = tables.NewPlayer.Heroes.Heroes.emplace_back(std::make_shared<Shared::HeroRosterData>());
            hero->HeroId = id;
            hero->Level = level;
            hero->Rank = level / 10;
        }
    }
    TowerWorld(const Party& party, int level)
        : PlayerWorld([&party, level](Server::Tables& tables) { GiveHeroes(tables, party, level); }) {
        Presets = [](Container& container) {
            InstallFront(container);
            container.Bind<SceneList, ISceneLoaderService>();
        };
    }

    const std::string& Scene() { return static_cast<SceneList&>(Get<ISceneLoaderService>()).Last; }

    // Fights the battle that was opened until it is won.
    Battle::BattleConfirmResult Fight(int tries = 200) {
        auto& battles = Get<Battle::IBattleManager>();
        auto& formation = Get<Battle::BattleFormationData>();
        formation.Reset();
        for (size_t slot = 0; slot < 6; ++slot) {
            const auto& hero = Get<PlayerHeroes>().HeroRosters()[slot];
            auto detail = Get<PlayerHeroes>().HeroFrontDetails[hero->RosterId];
            formation.TempPlayerParty[slot] = hero->RosterId;
            formation.TempPlayerRosters.push_back({hero->RosterId, detail, {}});
            battles.CurrentBattleInfo()->AddLeftSide(detail.get(), static_cast<int>(slot));
        }
        return WinBattle(*battles.CurrentBattleInfo(), tries);
    }
    using Rewards = std::vector<std::shared_ptr<Shared::RewardItem>>;
    // Reports it, and gives what the battle's screen shows then.
    std::optional<Rewards> Report(const Battle::BattleConfirmResult& result) {
        auto shown = std::make_shared<std::optional<Rewards>>();  // it may come later, after a popup
        auto& battles = Get<Battle::IBattleManager>();
        if (result.IsWin)
            battles.WinBattle(result, {&Player(), [shown](const Rewards& rewards) { *shown = rewards; }});
        else
            battles.LoseBattle({&Player(), [shown] { *shown = Rewards(); }});
        RunUntil([&] { return shown->has_value() || !Popups.empty(); });
        return *shown;
    }

    // What the player has, here and by the server.
    std::string Purse() { return WriteJson(Player().Player().Currency) + WriteJson(Player().Player().Inventory); }
    std::string PurseOfServer() {
        bool isLoaded = false;
        Player().ReloadData(Player().PlayerId(), {&Player(), [&] { isLoaded = true; }});
        EXPECT_TRUE(RunUntil([&] { return isLoaded; }));
        return Purse();
    }
};

}  // namespace ZVK
