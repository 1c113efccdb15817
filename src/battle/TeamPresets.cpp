#include "battle/TeamPresets.h"

#include "data/player/PlayerHeroes.h"
#include "simulation/Slots.h"
#include "simulation/StatGrowth.h"

namespace ZVK::TeamPreset {

namespace {

int Flags(TempHeroRosterBattle battles) { return static_cast<int>(battles); }

void Add(PlayerHeroes& heroes, const std::shared_ptr<TempHeroRoster>& guest) {
    auto detail = heroes.Build(guest);  // tells the log when there is no such hero
    if (!detail) return;
    heroes.HeroRosterDictionary[guest->RosterId] = guest;
    heroes.HeroFrontDetails[guest->RosterId] = detail;
}

}  // namespace

std::vector<std::string> AsRosterIds(const std::vector<Shared::TeamPresetFormationItem>& formationItems) {
    std::vector<std::string> ids(Battle::SideSize);
    for (const auto& item : formationItems)
        if (item.Index >= 0 && item.Index < Battle::SideSize) ids[static_cast<size_t>(item.Index)] = item.MemberId;
    return ids;
}

void OverrideFormation(std::vector<std::string>& formation, const TeamPresetDataModel* teamPreset) {
    if (!teamPreset) return;
    formation.resize(std::max<size_t>(Battle::SideSize, formation.size()));
    for (const auto& item : teamPreset->FormationPreset)
        if (item.Index >= 0 && item.Index < static_cast<int>(formation.size()) && !item.MemberId.empty())
            formation[static_cast<size_t>(item.Index)] = item.MemberId;
}

std::shared_ptr<TempHeroRoster> AsHeroRoster(const Shared::TeamMemberItem& member) {
    auto guest = std::make_shared<TempHeroRoster>();
    guest->HeroId = member.HeroId;
    guest->Level = member.Level;
    guest->Rank = Battle::HighestRank;
    guest->RosterId = member.MemberId;
    guest->HealthModifier = member.HealthModifier;
    guest->AttackModifier = member.AttackModifier;
    guest->HealthRatio = member.HealthRatio;
    guest->EnergyRatio = member.EnergyRatio;
    return guest;
}

void AddTemporaryTeamRoster(PlayerHeroes& heroes, const TeamPresetDataModel* teamPreset) {
    if (!teamPreset) return;
    for (const auto& member : teamPreset->Members) {
        auto guest = AsHeroRoster(*member);
        SetBattleType(*guest);
        Add(heroes, guest);
    }
}

void AddTemporaryTeamRoster(
    PlayerHeroes& heroes, const std::vector<std::shared_ptr<TempHeroRoster>>& temporaryRosters) {
    for (const auto& guest : temporaryRosters) Add(heroes, guest);
}

void RemoveTemporaryTeamRoster(PlayerHeroes& heroes) {
    std::vector<std::string> guests;
    for (const auto& [rosterId, hero] : heroes.HeroRosterDictionary)
        if (dynamic_cast<const TempHeroRoster*>(hero.get())) guests.push_back(rosterId);
    for (const std::string& rosterId : guests) {
        heroes.HeroRosterDictionary.Remove(rosterId);
        heroes.HeroFrontDetails.Remove(rosterId);
    }
}

const TempHeroRoster* FindGuest(const PlayerHeroes& heroes, std::string_view rosterId) {
    return dynamic_cast<const TempHeroRoster*>(heroes.HeroRosterDictionary.ValueOr(rosterId, nullptr).get());
}

void ExcludeBattleType(TempHeroRoster& roster, TempHeroRosterBattle excludes) {
    roster.BattleType = static_cast<TempHeroRosterBattle>(Flags(ALL) & ~Flags(excludes));
}

bool IsAllowed(const TempHeroRoster& roster, Battle::BattleType battleType) {
    return Flags(ConvertType(battleType)) & Flags(roster.BattleType);
}

TempHeroRosterBattle ConvertType(Battle::BattleType battleType) {
    switch (battleType) {
        case Battle::BattleType::Campaign: return TempHeroRosterBattle::Campaign;
        case Battle::BattleType::Arena: return TempHeroRosterBattle::FightClub;
        case Battle::BattleType::Labyrinth: return TempHeroRosterBattle::Labyrinth;
        case Battle::BattleType::Tower: return TempHeroRosterBattle::Tower;
        case Battle::BattleType::Dungeon: return TempHeroRosterBattle::Dungeon;
        case Battle::BattleType::Chronicle: return TempHeroRosterBattle::Chronicle;
        default: return TempHeroRosterBattle::None;
    }
}

}  // namespace ZVK::TeamPreset
