#pragma once

#include "foundation/RecordRules.h"
#include "records/Teams.h"
#include "simulation/BattleConfirmResult.h"

namespace ZVK {
class PlayerHeroes;
}

// Guests: heroes that the player doesn't own and yet has in one battle, because the server gives a team for it or a
// friend lends one. They stand in the player's roster until the battle is won, lost or left, so that all who work with
// heroes can treat them alike. Their class, `TempHeroRoster`, tells them from the player's own.

namespace ZVK::TeamPreset {

using Shared::TeamPresetDataModel;

constexpr TempHeroRosterBattle ALL{63};

// Six, by slot; empty ones for free slots. Of two items for one slot the later counts.
std::vector<std::string> AsRosterIds(const std::vector<Shared::TeamPresetFormationItem>& formationItems);
// Lays a preset's formation over another.
void OverrideFormation(std::vector<std::string>& formation, const TeamPresetDataModel* teamPreset);

std::shared_ptr<TempHeroRoster> AsHeroRoster(const Shared::TeamMemberItem& member);
// Heroes that the game doesn't know are left out.
void AddTemporaryTeamRoster(PlayerHeroes& heroes, const TeamPresetDataModel* teamPreset);
void AddTemporaryTeamRoster(PlayerHeroes& heroes, const std::vector<std::shared_ptr<TempHeroRoster>>& temporaryRosters);
void RemoveTemporaryTeamRoster(PlayerHeroes& heroes);
// Null for the player's own heroes.
const TempHeroRoster* FindGuest(const PlayerHeroes& heroes, std::string_view rosterId);

// Which battles a guest may join.
void ExcludeBattleType(TempHeroRoster& roster, TempHeroRosterBattle excludes);
inline void SetBattleType(TempHeroRoster& roster) { roster.BattleType = ALL; }
bool IsAllowed(const TempHeroRoster& roster, Battle::BattleType battleType);
TempHeroRosterBattle ConvertType(Battle::BattleType battleType);

// The first setting of this kind, or null.
template <class T>
const T* GetSetting(const TeamPresetDataModel& teamPreset) {
    return GetInfo<T>(teamPreset.Settings);
}

}  // namespace ZVK::TeamPreset
