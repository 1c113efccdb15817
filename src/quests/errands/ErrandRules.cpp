#include "quests/errands/ErrandRules.h"

#include "data/heroes/HeroFrontDetail.h"
#include "records/Player.h"

namespace ZVK {

using namespace Shared;

ErrandState StateOf(const ErrandPerformed* record, DateTime now) {
    if (!record) return ErrandState::Offered;
    if (!record->Complete) return ErrandState::Running;
    if (record->Claimed) return ErrandState::Claimed;
    return IsExpired(*record, now) ? ErrandState::Expired : ErrandState::Completed;
}

TimeSpan TimeLeft(const ErrandPerformed& record, DateTime now) {
    return GetEndTime(record) + TimeSpan::FromSeconds(0.5) - now;
}

std::string Stars(int count) {
    std::string stars;
    for (int i = 0; i < count; ++i) stars += "<sprite=star>";
    return stars;
}

bool Meets(const Hero::HeroFrontDetail& hero, const ErrandRequirement& requirement) {
    return Meets(hero.HeroClassType(), hero.Faction(), hero.Rarity(), requirement);
}

}  // namespace ZVK
