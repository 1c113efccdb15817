#pragma once

#include "records/Heroes.h"

// Battles that are fought with given heroes: the server's team presets, and the guests that stand in the player's
// roster for one battle.

namespace ZVK::Shared {

enum class TeamPresetFormationMode { Optional, HardLocked };
ENUM_NAMES(TeamPresetFormationMode, Optional, HardLocked)

struct TeamPresetFormationItem {
    std::string MemberId;
    TeamPresetFormationMode Mode = TeamPresetFormationMode::Optional;
    int32_t Index = 0;  // party slot, 0 to 5
    RECORD(TeamPresetFormationItem, MemberId, Mode, Index)
};

RECORD_ROOT(TeamPresetSettingItem);
struct UseStaticBattleSeed : TeamPresetSettingItem {
    int32_t Seed = 0;
    RECORD_OF(UseStaticBattleSeed, TeamPresetSettingItem, Seed)
};
// Only the preset's members and temporary heroes may fight.
RECORD_KIND(DisallowOwnPlayerHero, TeamPresetSettingItem);

struct TeamMemberItem : HeroPossession {
    std::string MemberId;                          // its roster id while it is the player's guest
    float HealthModifier = 0, AttackModifier = 0;  // factors
    float HealthRatio = 0, EnergyRatio = 0;        // at the start of a battle, as fractions of the whole
    RECORD_OF(TeamMemberItem, HeroPossession, MemberId, HealthModifier, AttackModifier, HealthRatio, EnergyRatio)
};

struct TeamPresetDataModel : MongoModelWithFixSharding {
    std::string TeamId;
    std::vector<std::shared_ptr<TeamPresetSettingItem>> Settings;
    std::vector<TeamPresetFormationItem> FormationPreset;
    std::vector<std::shared_ptr<TeamMemberItem>> Members;
    RECORD_OF(TeamPresetDataModel, MongoModelWithFixSharding, TeamId, Settings, FormationPreset, Members)
};

struct TeamPresetChapterConnect : MongoModelWithFixSharding {
    std::string TeamId;
    int32_t ChapterId = 0, SegmentId = 0;
    RECORD_OF(TeamPresetChapterConnect, MongoModelWithFixSharding, TeamId, ChapterId, SegmentId)
};

}  // namespace ZVK::Shared

namespace ZVK::TeamPreset {

// The battles that a guest may join: flags.
enum class TempHeroRosterBattle {
    None = 0,
    Campaign = 1,
    Labyrinth = 2,
    Tower = 4,
    Dungeon = 8,
    Chronicle = 16,
    FightClub = 32
};
ENUM_NAMES(TempHeroRosterBattle, None, Campaign, Labyrinth, Tower, Dungeon, Chronicle, FightClub)

// A guest. Any roster entry of this class leaves when the battle ends.
struct TempHeroRoster : Shared::HeroRosterData {
    float HealthModifier = 1, AttackModifier = 1;  // factors
    float HealthRatio = 1, EnergyRatio = 0.5f;     // at the start of a battle, as fractions of the whole
    TempHeroRosterBattle BattleType = TempHeroRosterBattle::None;
    RECORD_OF(
        TempHeroRoster, Shared::HeroRosterData, HealthModifier, AttackModifier, HealthRatio, EnergyRatio, BattleType)
};

}  // namespace ZVK::TeamPreset
