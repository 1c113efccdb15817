#include "data/heroes/LentHeroes.h"

#include "foundation/RecordRules.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// Null when it isn't told who it is.
std::shared_ptr<TeamPreset::TempHeroRoster> ToRosterData(
    const std::string& rosterId, const std::vector<std::shared_ptr<LendHeroInfo>>& info) {
    auto id = GetInfo<LendHeroHeroId>(info);
    auto level = GetInfo<LendHeroLevel>(info);
    auto rank = GetInfo<LendHeroRank>(info);
    if (!id || !level || !rank) return nullptr;
    auto hero = std::make_shared<TeamPreset::TempHeroRoster>();
    hero->RosterId = rosterId;
    hero->HeroId = id->HeroId;
    hero->Level = level->Level;
    hero->Rank = rank->Rank;
    if (auto skin = GetInfo<LendHeroSkin>(info)) hero->Skin = skin->Skin;
    if (auto worn = GetInfo<LendHeroEquipments>(info)) hero->Equipments = worn->Equipments;
    hero->BattleType = BorrowedHeroBattles;
    return hero;
}

std::vector<std::shared_ptr<LendHeroInfo>> ToLendInfo(const HeroRosterData& hero) {
    auto id = std::make_shared<LendHeroHeroId>();
    id->HeroId = hero.HeroId;
    auto level = std::make_shared<LendHeroLevel>();
    level->Level = hero.Level;
    auto rank = std::make_shared<LendHeroRank>();
    rank->Rank = hero.Rank;
    auto skin = std::make_shared<LendHeroSkin>();
    skin->Skin = hero.Skin;
    auto worn = std::make_shared<LendHeroEquipments>();
    worn->Equipments = hero.Equipments;
    return {id, level, rank, skin, worn};
}

std::vector<std::string> WithoutGuests(std::vector<std::string> party, const std::vector<std::string>& before,
    const std::function<bool(const std::string& rosterId)>& isOwned) {
    auto isGuest = [&](const std::string& id) { return !id.empty() && !isOwned(id); };
    auto isLeftOut = [&](const std::string& id) { return isOwned(id) && !std::ranges::count(party, id); };
    for (size_t slot = 0; slot < std::min(party.size(), before.size()); ++slot)
        if (isGuest(party[slot]) && isLeftOut(before[slot])) party[slot] = before[slot];
    for (std::string& id : party) {
        if (!isGuest(id)) continue;
        id.clear();
        for (size_t slot = 0; slot < before.size(); ++slot) {
            std::string& place = slot < party.size() ? party[slot] : id;
            bool isReplaced = isOwned(place) && !std::ranges::count(before, place);
            if (isReplaced || !isLeftOut(before[slot])) continue;
            (place.empty() ? place : id) = before[slot];
            break;
        }
    }
    return party;
}

std::string GetBorrowerName(const std::vector<std::shared_ptr<PlayerFriendInfo>>& info) {
    auto name = GetInfo<PlayerBorrowerNameInfo>(info);
    return name ? name->Name : "";
}

}  // namespace ZVK
