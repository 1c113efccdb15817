#pragma once

#include "server/Call.h"
#include "simulation/BattleInfo.h"
#include "simulation/BattleInput.h"
#include "simulation/BattleResult.h"

#include <array>

namespace Engine {
class Container;
}
namespace ZVK::Hero {
class FrontDetailBuilder;
}

namespace Server {

// How a side goes into a battle that goes on from another one, or that makes its heroes stronger.
struct SideStart {
    // By place, of the player's heroes and of enemies alike. Without one a hero is well, or as he was lent. Enemies
    // without health stay out; a party with one is refused.
    std::array<std::optional<ZVK::Battle::HeroInfoModifier>, 6> Conditions;
    std::optional<ZVK::Battle::HeroStatMultiplier> Boost;  // in place of each hero's own
};

// Fights the battles again that players report as won: from what the server knows of both sides, with the same rules as
// the client, the seed and the casts that it tells. Of battles in dungeons it tells neither, so those are believed.
//
//     BattleInfo battle(body.BattleSeed);
//     judge.AddParty(battle, call, player, body.Formation);
//     judge.AddEnemies(battle, segment.Enemies);
//     judge.Confirm(battle, body.SkillInputs);
class Judge {
public:
    // `presets` is the folder of the client's heroes, skills and buffs. Those uploaded since go before them.
    Judge(const Tables& tables, const std::string& presets, PlayerStore& store);

    // The player's heroes by slot, empty ids for free slots, and those whom the battle's team lends.
    void AddParty(ZVK::Battle::BattleInfo& battle, const Call& call, const Shared::PlayerDataModel& player,
        const std::vector<std::string>& formation, const Shared::TeamPresetDataModel* team = nullptr,
        const SideStart& start = {}) const;
    void AddEnemies(ZVK::Battle::BattleInfo& battle, const std::vector<std::shared_ptr<Shared::HeroNPC>>& enemies,
        const SideStart& start = {}) const;
    // A team as it stands, from the battle's slot `first` on: 0 for the left side, 6 for the right.
    void AddTeam(ZVK::Battle::BattleInfo& battle, int first, const ClubTeam& team, bool ignoresEquipment) const;
    // Whether the left side wins when everybody casts as soon as he can.
    static bool IsWonByItself(const ZVK::Battle::BattleInfo& battle);
    // The one number by which parties are compared.
    int Rating(const ClubTeam& team, bool ignoresEquipment = false) const;
    // How the battle has ended. Refuses what the left side doesn't win so.
    static ZVK::Battle::BattleResult Confirm(
        const ZVK::Battle::BattleInfo& battle, const std::optional<ZVK::Battle::SkillInputs>& casts);

private:
    std::shared_ptr<Engine::Container> _container;  // with the client's own classes for heroes
    ZVK::Hero::FrontDetailBuilder* _builder;
};

// Whether there is anybody to fight.
bool HasEnemies(const std::vector<std::shared_ptr<Shared::HeroNPC>>& enemies);

}  // namespace Server
