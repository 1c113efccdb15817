#pragma once

#include "engine/Component.h"
#include "simulation/Slots.h"
#include "simulation/StatGrowth.h"

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ZVK::Hero {
class HeroFrontDetail;
}
namespace ZVK::Shared {
struct IFormationRestriction;
struct PlayerMudraModel;
}  // namespace ZVK::Shared

// What the battle's screens ask of single modes and features. Absent while there is no such mode.

namespace ZVK::Battle {

struct ILabyrinthParty {
    virtual ~ILabyrinthParty() = default;
    // What is left of a hero on this run. Whoever has not fought yet is in full health.
    virtual HeroInfoModifier GetHeroCondition(std::string_view rosterId) const = 0;
    virtual int ExplorerLevel() const = 0;
    // How the enemies are whom the last battle has left, by place; nothing for the fallen. Nobody is left when the
    // labyrinth has shifted meanwhile.
    using EnemyConditions = std::array<std::optional<HeroInfoModifier>, SideSize>;
    virtual EnemyConditions GetEnemyConditions() const = 0;
};

struct IDungeonParty {
    virtual ~IDungeonParty() = default;
    virtual std::vector<std::string> CurrentFormation() const = 0;  // six roster ids
};

// The player against whom an arena battle is fought.
struct IOpponentParty {
    virtual ~IOpponentParty() = default;
    // The roster id of the hero at that place of the party, 0 to 5; empty when it isn't a player's own.
    virtual std::string GetOpponentRosterId(int place) const = 0;
    // Whether the battle at hand leaves aside what heroes wear, on both sides.
    virtual bool IsFoughtBare() const = 0;
};

// Shows all there is to know of a hero, over the formation.
struct IHeroDetailPopup {
    virtual ~IHeroDetailPopup() = default;
    virtual void ShowHero(
        std::shared_ptr<Hero::HeroFrontDetail> hero, std::shared_ptr<Shared::PlayerMudraModel> mudra) = 0;
};

// Tells the rule that parties must keep.
struct ISpecialRulePanel {
    virtual ~ISpecialRulePanel() = default;
    virtual void ShowRule(std::shared_ptr<const Shared::IFormationRestriction> restriction) = 0;
    virtual void HideRule() = 0;
};

}  // namespace ZVK::Battle
