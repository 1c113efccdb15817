#include "quests/errands/ErrandRules.h"

#include "data/heroes/HeroFrontDetail.h"
#include "foundation/RecordRules.h"

#include <cmath>

namespace ZVK {

using namespace Shared;

ErrandState StateOf(const ErrandPerformed* record, DateTime now) {
    if (!record) return ErrandState::Offered;
    if (!record->Complete) return ErrandState::Running;
    if (record->Claimed) return ErrandState::Claimed;
    return IsExpired(GetExpireTime(*record), now) ? ErrandState::Expired : ErrandState::Completed;
}

TimeSpan TimeLeft(const ErrandDataModel& errand, const ErrandPerformed& record, DateTime now) {
    return record.StartTime + TimeSpan::FromMinutes(errand.Time) + TimeSpan::FromSeconds(0.5) - now;
}

// The server rounds the same way: single precision makes some prices one higher than on paper.
int SpeedupCost(TimeSpan timeLeft) {
    if (timeLeft <= TimeSpan()) return 0;
    return static_cast<int>(std::ceil(static_cast<float>(std::floor(timeLeft.TotalMinutes())) * 0.3f));
}

std::string Stars(int count) {
    std::string stars;
    for (int i = 0; i < count; ++i) stars += "<sprite=star>";
    return stars;
}

bool Meets(const Hero::HeroFrontDetail& hero, const ErrandRequirement& requirement) {
    if (auto type = dynamic_cast<const ClassErrandRequirement*>(&requirement))
        return hero.HeroClassType() == type->Type;
    if (auto type = dynamic_cast<const FactionErrandRequirement*>(&requirement)) return hero.Faction() == type->Type;
    auto rarity = dynamic_cast<const RarityErrandRequirement*>(&requirement);
    return rarity && hero.Rarity() >= rarity->Rarity;
}

}  // namespace ZVK
