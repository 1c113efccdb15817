#pragma once

#include "data/heroes/HeroFrontDetail.h"
#include "records/Mudras.h"

namespace ZVK::Hero {

class FrontDetailBuilder;

// How a hero of a player's team enters a battle. Client and server build it here, so that they fight the same battle.
struct TeamHero {
    std::shared_ptr<HeroFrontDetail> Detail;  // null for a free place, and for a hero that the game doesn't know
    std::optional<Battle::HeroInfoModifier> Condition;
    std::optional<Battle::HeroStatMultiplier> Multiplier;
    std::string RosterId, VisualAssetId;  // empty for those who aren't a player's own
};

// Whoever is a player's own comes with what it wears, and with its mudra, unless equipment is ignored: then hero and
// level alone count.
TeamHero BuildTeamHero(FrontDetailBuilder& builder, const Shared::HeroPossession& member,
    const std::vector<std::shared_ptr<Shared::PlayerMudraModel>>& mudras, bool ignoresEquipment);

}  // namespace ZVK::Hero
