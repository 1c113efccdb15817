#pragma once

#include "records/Formations.h"
#include "records/Settings.h"
#include "records/Teams.h"

// The event dungeon: a graph of rooms, walked with one party. A room's elements say what it holds, what opens it and
// what completes it.

namespace ZVK::Shared {

RECORD_KIND(DungeonEnemy, HeroNPC);

struct DungeonItemUpdate {
    std::string DungeonItemId;
    int32_t Amount = 0;
    RECORD(DungeonItemUpdate, DungeonItemId, Amount)
};

RECORD_ROOT(DungeonRoomElement);
struct DungeonRoomEnemies : DungeonRoomElement {
    std::vector<std::shared_ptr<DungeonEnemy>> Enemies;
    RECORD_OF(DungeonRoomEnemies, DungeonRoomElement, Enemies)
};
struct TeamPresetRoomElement : DungeonRoomElement {
    std::string TeamPresetId;
    std::shared_ptr<TeamPresetDataModel> TeamPreset;
    RECORD_OF(TeamPresetRoomElement, DungeonRoomElement, TeamPresetId, TeamPreset)
};
struct RoomRelation : DungeonRoomElement {
    std::vector<std::string> ConnectedRooms;
    RECORD_OF(RoomRelation, DungeonRoomElement, ConnectedRooms)
};
struct CompletionRewards : DungeonRoomElement {
    std::vector<std::shared_ptr<RewardItem>> GameRewards;
    std::vector<DungeonItemUpdate> DungeonRewards;
    RECORD_OF(CompletionRewards, DungeonRoomElement, GameRewards, DungeonRewards)
};
RECORD_KIND(RecordHeroPostCondition, DungeonRoomElement);

RECORD_KIND(DungeonRoomLockElement, DungeonRoomElement);
RECORD_KIND(DungeonRoomBasicLockAndKey, DungeonRoomLockElement);
struct DungeonRoomLockConsumeKey : DungeonRoomLockElement {
    std::string ConsumableKeyId;
    RECORD_OF(DungeonRoomLockConsumeKey, DungeonRoomLockElement, ConsumableKeyId)
};
struct CompletionLockElement : DungeonRoomLockElement {
    std::string RequiredRoomId;
    RECORD_OF(CompletionLockElement, DungeonRoomLockElement, RequiredRoomId)
};

RECORD_KIND(CompletionActivity, DungeonRoomElement);
RECORD_KIND(OpenChestCompletionActivity, CompletionActivity);
RECORD_KIND(WinBattleCompletionActivity, CompletionActivity);

struct FormationRestrictionElement : DungeonRoomElement, IFormationRestriction {
    RECORD_OF(FormationRestrictionElement, DungeonRoomElement)
};
struct ClassRestriction : FormationRestrictionElement, IFormationClassRestriction {
    RECORD_OF(ClassRestriction, FormationRestrictionElement, Class)
};
struct FactionRestriction : FormationRestrictionElement, IFormationFactionRestriction {
    RECORD_OF(FactionRestriction, FormationRestrictionElement, Faction)
};
struct RaritiesRestriction : FormationRestrictionElement, IFormationRaritiesRestriction {
    RECORD_OF(RaritiesRestriction, FormationRestrictionElement, AllowedRarities)
};
struct NoDuplicatesRestriction : FormationRestrictionElement, IFormationNoDuplicatesRestriction {
    RECORD_OF(NoDuplicatesRestriction, FormationRestrictionElement)
};
struct MultipleRestriction : FormationRestrictionElement {
    std::vector<std::shared_ptr<FormationRestrictionElement>> Restrictions;
    RECORD_OF(MultipleRestriction, FormationRestrictionElement, Restrictions)
    std::vector<const IFormationRestriction*> Unbundled() const override;
};

// How a room looks.
RECORD_ROOT(DungeonRoomTag);
struct DungeonFloorTag : DungeonRoomTag {
    int32_t Floor = 0;
    RECORD_OF(DungeonFloorTag, DungeonRoomTag, Floor)
};
struct DungeonRoomBattleBackground : DungeonRoomTag {
    std::string Background;
    RECORD_OF(DungeonRoomBattleBackground, DungeonRoomTag, Background)
};
struct DungeonRoomFlavourText : DungeonRoomTag {
    std::string FlavourText;
    RECORD_OF(DungeonRoomFlavourText, DungeonRoomTag, FlavourText)
};
struct DungeonRoomOpenWaitingTime : DungeonRoomTag {
    Engine::TimeSpan WaitingDuration;
    RECORD_OF(DungeonRoomOpenWaitingTime, DungeonRoomTag, WaitingDuration)
};

struct DungeonRoom {
    std::string RoomId;
    std::vector<std::shared_ptr<DungeonRoomTag>> Tags;
    std::vector<std::shared_ptr<DungeonRoomElement>> Elements;
    RECORD(DungeonRoom, RoomId, Tags, Elements)
};

RECORD_ROOT(DungeonInfo);
struct DungeonDefaultBattleBackground : DungeonInfo {
    std::string Background;  // where a room names none
    RECORD_OF(DungeonDefaultBattleBackground, DungeonInfo, Background)
};
struct DungeonFeatureInfo : DungeonInfo {
    std::string Guide, Lore;
    std::string BundleName, BackgroundName;
    RECORD_OF(DungeonFeatureInfo, DungeonInfo, Guide, Lore, BundleName, BackgroundName)
};
struct DungeonStyleInfo : DungeonInfo {
    std::string Style;
    RECORD_OF(DungeonStyleInfo, DungeonInfo, Style)
};
RECORD_KIND(DungeonStyleListSetting, StringBasedOptionSetting);

RECORD_ROOT(DungeonItemBase);
RECORD_KIND(DungeonConsumableRoomKey, DungeonItemBase);
struct DungeonRoomKey : DungeonItemBase {
    std::string RoomId;
    RECORD_OF(DungeonRoomKey, DungeonItemBase, RoomId)
};

struct DungeonDataModel : MongoModelWithFixSharding {
    std::string DungeonId;
    std::string StarterRoom;
    std::vector<std::shared_ptr<DungeonRoom>> Rooms;
    std::vector<std::shared_ptr<DungeonItemBase>> Items;
    std::vector<std::shared_ptr<DungeonInfo>> Info;
    RECORD_OF(DungeonDataModel, MongoModelWithFixSharding, DungeonId, StarterRoom, Rooms, Items, Info)
};

// The event that opens a dungeon.
struct DungeonEvent : MongoModelWithFixSharding {
    std::string EventId, DungeonId;
    RECORD_OF(DungeonEvent, MongoModelWithFixSharding, EventId, DungeonId)
};

enum class RoomProgressionStatus { Locked, Unlocked, Visited, Completed };
ENUM_NAMES(RoomProgressionStatus, Locked, Unlocked, Visited, Completed)

struct PlayerDungeonRoomProgression {
    std::string RoomId;
    RoomProgressionStatus Status = RoomProgressionStatus::Locked;
    std::optional<Engine::DateTime> WaitingUntil;  // an unlocked room stays closed so long
    RECORD(PlayerDungeonRoomProgression, RoomId, Status, WaitingUntil)
};

struct PlayerHeroDungeonCondition {
    std::string RosterId;
    float HealthRatio = 0, EnergyRatio = 0;  // as fractions of the whole
    RECORD(PlayerHeroDungeonCondition, RosterId, HealthRatio, EnergyRatio)
};
RECORD_ROOT(DungeonCustomProgressionData);
struct PlayerHeroConditionsData : DungeonCustomProgressionData {
    std::vector<PlayerHeroDungeonCondition> Conditions;
    RECORD_OF(PlayerHeroConditionsData, DungeonCustomProgressionData, Conditions)
};

struct PlayerDungeonEventDataModel {
    std::string PlayerId, DungeonId, EventId;
    Engine::Dictionary<std::string, int32_t> Inventory;  // dungeon items
    std::vector<PlayerDungeonRoomProgression> RoomProgressions;
    std::vector<std::string> Formation;  // roster ids
    std::vector<std::shared_ptr<DungeonCustomProgressionData>> Customs;
    RECORD(PlayerDungeonEventDataModel, PlayerId, DungeonId, EventId, Inventory, RoomProgressions, Formation, Customs)
};

}  // namespace ZVK::Shared
