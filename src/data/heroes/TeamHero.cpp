#include "data/heroes/TeamHero.h"

#include "data/heroes/FrontDetailBuilder.h"
#include "data/mudras/Mudras.h"

#include <algorithm>

namespace ZVK::Hero {

using namespace Shared;

TeamHero BuildTeamHero(FrontDetailBuilder& builder, const HeroPossession& member,
    const std::vector<std::shared_ptr<PlayerMudraModel>>& mudras, bool ignoresEquipment) {
    TeamHero hero;
    if (!IsSomebody(member.HeroId)) return hero;
    if (auto owned = dynamic_cast<const HeroRosterData*>(&member)) {
        // Of a copy, since building fills its equipment's free slots.
        hero.Detail = builder.Build(std::make_shared<HeroRosterData>(*owned));
        if (!hero.Detail) return hero;
        hero.RosterId = owned->RosterId;
        hero.VisualAssetId = hero.Detail->CurrentSkinVisualAssetId;
        auto mudra = std::ranges::find(mudras, owned->RosterId, &PlayerMudraModel::HeroRosterId);
        if (ignoresEquipment)
            hero.Detail = builder.Build(member.HeroId, member.Level);
        else if (mudra != mudras.end())
            hero.Detail->SetMudraStats(Item::ToMudraBattleStats(**mudra));
        return hero;
    }
    hero.Detail = builder.Build(member.HeroId, member.Level);
    if (auto bot = dynamic_cast<const HeroNPCWithRatio*>(&member)) {
        hero.Condition = {bot->HealthRatio, bot->EnergyRatio};
        hero.Multiplier = {bot->HealthModifier, bot->AttackModifier};
    }
    return hero;
}

}  // namespace ZVK::Hero
