#pragma once

#include "World.h"
#include "battle/FrontBattleInfo.h"
#include "battle/view/BattleSceneInput.h"
#include "data/campaign/CampaignDataManager.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "records/Teams.h"
#include "simulation/BattleConfirmResult.h"
#include "simulation/BattleGenerator.h"

namespace ZVK {

// What the client reports of a battle that it won, and with whom.
struct Victory {
    Battle::BattleConfirmResult Result;
    std::vector<std::string> Formation;
};

// Fights a battle as the battle's screen does until the player wins, with the same seeds in each run of a test.
inline Battle::BattleConfirmResult WinBattle(Battle::BattleInfo& battle, int tries = 200) {
    for (battle.BattleSeed = 1; battle.BattleSeed <= tries; ++battle.BattleSeed) {
        Battle::BattleSceneInput input;
        Battle::BattleGeneratable course(battle, &input, Battle::BattleSettings());
        course.InputRecorder = &input;
        course.GenerateBattle();
        if (course.GetResult().Winner < 0)
            return {.IsWin = true,
                .BattleSeed = battle.BattleSeed,
                .SkillInputs = input.GetRecordedInputs(course.DoneRound())};
    }
    return {};
}

// Wins the player's next segment of the campaign with the first heroes there are, and with guests where there is room.
// A story needs none.
inline Victory WinSegment(World& world, const std::vector<std::shared_ptr<TeamPreset::TempHeroRoster>>& guests = {}) {
    auto& player = world.Get<PlayerDataManager>();
    auto& playerHeroes = world.Get<PlayerHeroes>();
    const Shared::PlayerCampaign& campaign = player.Player().Campaign;
    auto enemies = CampaignDataManager::GetEnemies(
        world.Get<CampaignDataManager>().GetSegment(campaign.CurrentChapter, campaign.CurrentSegment));
    if (enemies.empty()) return {Battle::BattleConfirmResult::EmptyWin(), {}};

    Victory victory;
    Battle::FrontBattleInfo battle(0);
    for (int slot = 0; slot < 6; ++slot) {
        const EnemyData& enemy = enemies[static_cast<size_t>(slot)];
        auto detail = enemy.Id == "0" ? nullptr : world.Get<Hero::FrontDetailBuilder>().Build(enemy.Id, enemy.Level);
        battle.AddRightSide(detail.get(), slot, {}, enemy.StatMultiplier);
        auto& heroes = playerHeroes.HeroRosters();
        size_t place = static_cast<size_t>(slot);
        if (place >= heroes.size() && place - heroes.size() < guests.size()) {
            const auto& guest = *guests[place - heroes.size()];
            victory.Formation.push_back(guest.RosterId);
            battle.AddLeftSide(playerHeroes.Build(guests[place - heroes.size()]).get(), slot,
                Battle::HeroInfoModifier{guest.HealthRatio, guest.EnergyRatio});
            continue;
        }
        victory.Formation.push_back(place < heroes.size() ? heroes[place]->RosterId : "");
        auto* hero = playerHeroes.HeroFrontDetails.Find(victory.Formation.back());
        battle.AddLeftSide(hero ? hero->get() : nullptr, slot);
    }
    victory.Result = WinBattle(battle);
    EXPECT_TRUE(victory.Result.IsWin) << "The player can't win this battle";
    return victory;
}

}  // namespace ZVK
