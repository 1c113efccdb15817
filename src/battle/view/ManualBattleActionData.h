#pragma once

#include "battle/BattleVisuals.h"
#include "battle/view/BattleCameraHandler.h"
#include "foundation/BattleScriptSignals.h"
#include "foundation/StoryNarrationUIHandler.h"

// The steps by which lessons stage a battle, as their files write them.

namespace ZVK {

enum class BattleActionGlobalFadeState { None, FadeIn, FadeOut, BlackOut };
ENUM_NAMES(BattleActionGlobalFadeState, None, FadeIn, FadeOut, BlackOut)
enum class BattleElementType { None, UI, BattleCharacter, BattleCharacterPowerTag, ObjectID };
ENUM_NAMES(BattleElementType, None, UI, BattleCharacter, BattleCharacterPowerTag, ObjectID)
enum class BattleActionCameraZoomInType { BattleIndex };
ENUM_NAMES(BattleActionCameraZoomInType, BattleIndex)
enum class BattleActionCameraMoveType { DataSetPreset };
ENUM_NAMES(BattleActionCameraMoveType, DataSetPreset)
enum class ManualBattleActionSpawnObjectPositionType { Specific, BattleIndex };
ENUM_NAMES(ManualBattleActionSpawnObjectPositionType, Specific, BattleIndex)
enum class ManualBattleActionDespawnIDType { ObjectID, DataSetID };
ENUM_NAMES(ManualBattleActionDespawnIDType, ObjectID, DataSetID)
enum class ManualBattleSetBackgroundType { AssetBundle, Prefab };
ENUM_NAMES(ManualBattleSetBackgroundType, AssetBundle, Prefab)
enum class ManualActionUIContentType { None, Narration };
ENUM_NAMES(ManualActionUIContentType, None, Narration)

struct ManualBattleActionObjectData {
    std::string ObjectID;  // later steps find the object by it
    std::string Layout;    // what it is made from
    RECORD(ManualBattleActionObjectData, ObjectID, Layout)
};

struct ManualBattleActionWorldObjectData : ManualBattleActionObjectData {
    ManualBattleActionSpawnObjectPositionType SpawnPositionType = ManualBattleActionSpawnObjectPositionType::Specific;
    int32_t BattleIndex = 0;            // a slot
    bool ScaleWithBattleIndex = false;  // mirrored on the enemy's side
    Engine::Vector3 SpawnPosition;
    RECORD_OF(ManualBattleActionWorldObjectData, ManualBattleActionObjectData, SpawnPositionType, BattleIndex,
        ScaleWithBattleIndex, SpawnPosition)
};

struct ManualActionUIContent {
    ManualActionUIContentType ContentType = ManualActionUIContentType::None;
    std::string TextContent;  // where the text tables have none
    bool NarrationIsAutomaticNext = false;
    RECORD(ManualActionUIContent, ContentType, TextContent, NarrationIsAutomaticNext)
};

struct ManualBattleActionUIObjectData : ManualBattleActionObjectData {
    ManualActionUIContent UIContent;
    bool WaitUITaskCompletion = false;  // the step ends with the object's tasks
    bool SkipFadeInAnimation = false, DeactivateOnSpawn = false;
    RECORD_OF(ManualBattleActionUIObjectData, ManualBattleActionObjectData, UIContent, WaitUITaskCompletion,
        SkipFadeInAnimation, DeactivateOnSpawn)

    std::string RootPrefix;  // unlisted: of the lesson's step; names the text
    // Null when there is nothing to say.
    std::shared_ptr<const IContentData> GetContentData() const;
};

// One step. Which fields count follows from its type.
struct ManualBattleActionData {
    ManualBattleActionType BattleActionType = ManualBattleActionType::None;
    // The curtain
    BattleActionGlobalFadeState GlobalFadeState = BattleActionGlobalFadeState::None;
    bool IsForceFadeIn = false, IsBlockFadeIn = false;
    float FadeDelayTime = 0;
    // What is to be seen
    ZVK::BattleElementType BattleElementType = ZVK::BattleElementType::None;
    ZVK::BattleElementUIType BattleElementUIType = ZVK::BattleElementUIType::None;
    bool BattleElementActiveState = false, BattleUIUseFadeTransition = false;
    std::string TextValue;
    std::vector<std::string> BattleElementObjectIDList;
    std::vector<int32_t> BattleCharacterIndexActiveStateList;  // slots
    // The camera
    BattleActionCameraZoomInType CameraZoomType = BattleActionCameraZoomInType::BattleIndex;
    int32_t CameraZoomTargetIndex = 0;  // a slot
    Battle::BattleCameraSequencePreset CameraSequencePreset;
    int32_t CameraSequenceIndex = 0;
    // Objects of its own
    bool SpawnObjectsAsDataSet = false;
    std::string DataSetID;
    std::vector<std::shared_ptr<ManualBattleActionWorldObjectData>> SpawnWorldObjectDataList;
    std::vector<std::shared_ptr<ManualBattleActionUIObjectData>> SpawnUIObjectDataList;
    ManualBattleActionDespawnIDType DespawnIDType = ManualBattleActionDespawnIDType::ObjectID;
    std::vector<std::string> DespawnIDList;
    float WaitTime = 0;
    // The background
    ManualBattleSetBackgroundType SetBattleBackgroundType = ManualBattleSetBackgroundType::AssetBundle;
    Battle::StageName AssetBundleStageName = Battle::StageName::None;
    std::string BackgroundPrefab;  // a layout
    RECORD(ManualBattleActionData, BattleActionType, GlobalFadeState, IsForceFadeIn, IsBlockFadeIn, FadeDelayTime,
        BattleElementType, BattleElementUIType, BattleElementActiveState, BattleUIUseFadeTransition, TextValue,
        BattleElementObjectIDList, BattleCharacterIndexActiveStateList, CameraZoomType, CameraZoomTargetIndex,
        CameraSequencePreset, CameraSequenceIndex, SpawnObjectsAsDataSet, DataSetID, SpawnWorldObjectDataList,
        SpawnUIObjectDataList, DespawnIDType, DespawnIDList, WaitTime, SetBattleBackgroundType, AssetBundleStageName,
        BackgroundPrefab)

    // From a lesson's step, whose prefix names the texts.
    static ManualBattleActionData Read(const Engine::AnyValue& json, const std::string& rootPrefix);
    // What carries the step out and then calls back. Null for a step that does nothing.
    std::shared_ptr<const ISignal> GetActivitySignal(Callback<> done) const;
};

}  // namespace ZVK
