#pragma once

#include "engine/Dictionary.h"
#include "records/Bases.h"
#include "records/Stats.h"

// Heroes as the server knows them, and the heroes that players and enemies have.

namespace ZVK::Shared {

// Where a hero may appear.
enum class HeroInclusion { PartyGenerator, Gacha, GenericShard, FactionShard, Compendium };
ENUM_NAMES(HeroInclusion, PartyGenerator, Gacha, GenericShard, FactionShard, Compendium)

enum class NPCType { Normal, MiniBoss, Boss };
ENUM_NAMES(NPCType, Normal, MiniBoss, Boss)

struct HeroDataModel : MongoModelWithFixSharding {
    std::string HeroId;  // those that begin with "5" can't be collected
    std::string Name;
    int32_t Star = 0;  // rarity
    Hero::FactionType Faction = Hero::FactionType::None;
    Hero::HeroClassType Class = Hero::HeroClassType::None;
    Hero::GrowthCurve Growth = Hero::GrowthCurve::Linear;
    Hero::PrimaryStatus PrimaryStatus;
    std::vector<std::string> Tags;
    std::vector<HeroInclusion> Inclusions, Exclusions;
    std::vector<std::string> Skills;
    RECORD_OF(HeroDataModel, MongoModelWithFixSharding, HeroId, Name, Star, Faction, Class, Growth, PrimaryStatus, Tags,
        Inclusions, Exclusions, Skills)
};

// Where a skin's art stands on the screens that show it large.
struct AppearanceData {
    bool HasIllustration = false;
    Vec2 DetailOffset;
    Vec3 DetailScaling;
    Vec2 DetailZoomOffset;
    Vec2 DetailIllustrationOffset;
    Vec3 DetailIllustrationScaling;
    Vec2 SummonDetailSmallOffset;
    Vec3 SummonDetailSmallScaling;
    Vec2 SummonDetailBigOffset;
    Vec3 SummonDetailBigScaling;
    RECORD(AppearanceData, HasIllustration, DetailOffset, DetailScaling, DetailZoomOffset, DetailIllustrationOffset,
        DetailIllustrationScaling, SummonDetailSmallOffset, SummonDetailSmallScaling, SummonDetailBigOffset,
        SummonDetailBigScaling)
};

struct MiscellaneousData {
    std::string Lore, Illustrator;
    RECORD(MiscellaneousData, Lore, Illustrator)
};

struct HeroVisualDataModel : MongoModelWithFixSharding {
    std::string AssetId;  // of the skin
    bool IsDefaultSkin = false;
    Shared::AppearanceData AppearanceData;
    MiscellaneousData MiscData;
    RECORD_OF(HeroVisualDataModel, MongoModelWithFixSharding, AssetId, IsDefaultSkin, AppearanceData, MiscData)
};

// A hero that stands in a party, whoever owns it.
struct HeroPossession {
    std::string HeroId;
    int32_t Level = 0;
    RECORD_FAMILY(HeroPossession, HeroId, Level)
};
// A free place of a party has no id, or "0".
inline bool IsSomebody(std::string_view heroId) { return !heroId.empty() && heroId != "0"; }

// A hero of the player's own.
struct HeroRosterData : HeroPossession {
    std::string RosterId;
    int32_t Rank = 0;
    std::string Skin;  // the skin item worn; empty for the hero's default skin
    Engine::DateTime ObtainedTime;
    Engine::Dictionary<Hero::EquipSlotType, std::string> Equipments;  // item ids
    RECORD_OF(HeroRosterData, HeroPossession, RosterId, Rank, Skin, ObtainedTime, Equipments)
};

struct HeroNPC : HeroPossession {
    float HealthModifier = 0, AttackModifier = 0;  // factors
    NPCType Type = NPCType::Normal;
    RECORD_OF(HeroNPC, HeroPossession, HealthModifier, AttackModifier, Type)
};

struct HeroNPCWithRatio : HeroNPC {
    float HealthRatio = 0, EnergyRatio = 0;  // at the start of a battle, as fractions of the whole
    RECORD_OF(HeroNPCWithRatio, HeroNPC, HealthRatio, EnergyRatio)
};

// What is left of a hero between the battles of one run, as fractions of the whole.
struct HeroCondition {
    std::string RosterId;
    float HealthRatio = 0, EnergyRatio = 0;
    RECORD(HeroCondition, RosterId, HealthRatio, EnergyRatio)
};

struct HeroModifier {
    float Health = 0;  // a factor
    RECORD(HeroModifier, Health)
};

// The heroes that the player has locked.
struct HeroSafelockDataModel {
    std::string PlayerId;
    std::vector<std::string> RosterIds;
    RECORD(HeroSafelockDataModel, PlayerId, RosterIds)
};

}  // namespace ZVK::Shared
