#pragma once

#include "records/Heroes.h"

// Parties as they stand, and the rules that arenas and dungeon rooms set for them.

namespace ZVK::Shared {

RECORD_ROOT(HeroFormationItem);
struct HeroPossesionItem : HeroFormationItem {
    std::shared_ptr<HeroPossession> Hero;
    RECORD_OF(HeroPossesionItem, HeroFormationItem, Hero)
};
struct HeroRosterReferenceItem : HeroFormationItem {
    std::string RosterId;
    RECORD_OF(HeroRosterReferenceItem, HeroFormationItem, RosterId)
};

struct PlayerHeroFormation {
    int32_t CombatPoint = 0;
    std::vector<std::shared_ptr<HeroFormationItem>> Items;
    RECORD(PlayerHeroFormation, CombatPoint, Items)
};

// A rule for parties. Arenas and dungeon rooms have a family of rules each (FightClub.h, Dungeons.h); `dynamic_cast` to
// one of the rules below tells what a rule of either family asks.
struct IFormationRestriction {
    virtual ~IFormationRestriction() = default;
    // The rules that this one bundles, or itself.
    virtual std::vector<const IFormationRestriction*> Unbundled() const { return {this}; }
};

struct IFormationClassRestriction {
    Hero::HeroClassType Class = Hero::HeroClassType::None;
};
struct IFormationFactionRestriction {
    Hero::FactionType Faction = Hero::FactionType::None;
};
struct IFormationRaritiesRestriction {
    std::vector<int32_t> AllowedRarities;
};
struct IFormationNoDuplicatesRestriction {};

// Whether a rule, not a bundle of them, lets such a hero join. Who stands beside him doesn't matter here.
bool Allows(
    const IFormationRestriction& rule, Hero::HeroClassType heroClass, Hero::FactionType faction, int32_t rarity);

}  // namespace ZVK::Shared
