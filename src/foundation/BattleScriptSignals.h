#pragma once

#include "engine/Record.h"
#include "foundation/SignalManager.h"

#include <memory>
#include <string>
#include <vector>

// How a tutorial or a story stages a battle: each step is one of these signals, and the battle scene calls back when it
// has carried the step out.

namespace ZVK {

namespace Battle {
struct BattleCameraMovementData;
}
struct ManualBattleActionWorldObjectData;
struct ManualBattleActionUIObjectData;

enum class ManualBattleActionType {
    None,
    SetGlobalFadeState,
    SetBattleElementActiveState,
    CameraZoomIn,
    CameraZoomOut,
    CameraMove,
    SpawnWorldObject,
    SpawnUIObject,
    DespawnObject,
    Wait,
    SetBattleBackground,
    TriggerElement
};
ENUM_NAMES(ManualBattleActionType, None, SetGlobalFadeState, SetBattleElementActiveState, CameraZoomIn, CameraZoomOut,
    CameraMove, SpawnWorldObject, SpawnUIObject, DespawnObject, Wait, SetBattleBackground, TriggerElement)

enum class BattleElementUIType { None, FormationUI, BattleUI, FormationAndBattle, Indicator, All };
ENUM_NAMES(BattleElementUIType, None, FormationUI, BattleUI, FormationAndBattle, Indicator, All)

struct BattleActivitySignal : ISignal {
    explicit BattleActivitySignal(Callback<> onDone = {}) : OnBattleActionDoneCallback(std::move(onDone)) {}
    ManualBattleActionType BattleAction = ManualBattleActionType::None;
    Callback<> OnBattleActionDoneCallback;
};

// Hands a signal on to the fade curtain.
struct BattleGlobalFadeStateSignal : BattleActivitySignal {
    explicit BattleGlobalFadeStateSignal(std::shared_ptr<const ISignal> fade, Callback<> onDone = {})
        : BattleActivitySignal(std::move(onDone)), GlobalFadeSignal(std::move(fade)) {}
    std::shared_ptr<const ISignal> GlobalFadeSignal;
};

// ---- The camera
struct BattleCameraSignal : BattleActivitySignal {
    using BattleActivitySignal::BattleActivitySignal;
};
struct BattleCameraZoomInSignal : BattleCameraSignal {
    explicit BattleCameraZoomInSignal(Callback<> onDone = {}) : BattleCameraSignal(std::move(onDone)) {
        BattleAction = ManualBattleActionType::CameraZoomIn;
    }
};
struct BattleCameraZoomInTargetIndexSignal : BattleCameraZoomInSignal {
    BattleCameraZoomInTargetIndexSignal(int targetIndex, Callback<> onDone)
        : BattleCameraZoomInSignal(std::move(onDone)), TargetIndex(targetIndex) {}
    int TargetIndex;  // a battle slot
};
struct BattleCameraZoomOutSignal : BattleCameraSignal {
    using BattleCameraSignal::BattleCameraSignal;
};
struct BattleCameraMoveSignal : BattleCameraSignal {
    BattleCameraMoveSignal(std::shared_ptr<const Battle::BattleCameraMovementData> movement, Callback<> onDone)
        : BattleCameraSignal(std::move(onDone)), MovementData(std::move(movement)) {}
    std::shared_ptr<const Battle::BattleCameraMovementData> MovementData;
};

// ---- What is to be seen
struct BattleElementActiveStateSignal : BattleActivitySignal {
    BattleElementActiveStateSignal(bool activeState, Callback<> onDone)
        : BattleActivitySignal(std::move(onDone)), ActiveState(activeState) {}
    bool ActiveState;
};
struct BattleUISetActiveStateSignal : BattleElementActiveStateSignal {
    BattleUISetActiveStateSignal(
        ZVK::BattleElementUIType type, bool activeState, bool useFadeTransition, Callback<> onDone)
        : BattleElementActiveStateSignal(activeState, std::move(onDone)),
          BattleElementUIType(type),
          UseFadeTransition(useFadeTransition) {}
    ZVK::BattleElementUIType BattleElementUIType;
    bool UseFadeTransition;
};
struct BattleCharacterRelatedActiveStateSignal : BattleElementActiveStateSignal {
    BattleCharacterRelatedActiveStateSignal(std::vector<int> slots, bool activeState, Callback<> onDone)
        : BattleElementActiveStateSignal(activeState, std::move(onDone)), IndexList(std::move(slots)) {}
    std::vector<int> IndexList;
};
struct BattleCharacterSetActiveStateSignal : BattleCharacterRelatedActiveStateSignal {
    using BattleCharacterRelatedActiveStateSignal::BattleCharacterRelatedActiveStateSignal;
};
struct BattleCharacterPowerSignifierSetActiveStateSignal : BattleCharacterRelatedActiveStateSignal {
    using BattleCharacterRelatedActiveStateSignal::BattleCharacterRelatedActiveStateSignal;
};
struct BattleObjectIDSetActiveStateSignal : BattleElementActiveStateSignal {
    BattleObjectIDSetActiveStateSignal(std::vector<std::string> ids, bool activeState, Callback<> onDone)
        : BattleElementActiveStateSignal(activeState, std::move(onDone)), ObjectIdList(std::move(ids)) {}
    std::vector<std::string> ObjectIdList;
};
struct BattleTriggerElementSignal : BattleActivitySignal {
    using BattleActivitySignal::BattleActivitySignal;
};
struct BattleTriggerUIElementSignal : BattleTriggerElementSignal {
    BattleTriggerUIElementSignal(ZVK::BattleElementUIType type, std::string text, Callback<> onDone)
        : BattleTriggerElementSignal(std::move(onDone)), BattleElementUIType(type), TextValue(std::move(text)) {}
    ZVK::BattleElementUIType BattleElementUIType;
    std::string TextValue;
};

// ---- Objects of the script's own, alone or as a set that has an id
struct BattleSpawnObjectSignal : BattleActivitySignal {
    BattleSpawnObjectSignal(bool asDataSet, std::string dataSetId, Callback<> onDone = {})
        : BattleActivitySignal(std::move(onDone)), SpawnObjectsAsDataSet(asDataSet), DataSetID(std::move(dataSetId)) {}
    bool SpawnObjectsAsDataSet;
    std::string DataSetID;
};
template <class T>
using SharedList = std::vector<std::shared_ptr<const T>>;
struct BattleSpawnWorldObjectSignal : BattleSpawnObjectSignal {
    BattleSpawnWorldObjectSignal(
        SharedList<ManualBattleActionWorldObjectData> objects, bool asDataSet, std::string dataSetId, Callback<> onDone)
        : BattleSpawnObjectSignal(asDataSet, std::move(dataSetId), std::move(onDone)),
          WorldObjectDataList(std::move(objects)) {}
    SharedList<ManualBattleActionWorldObjectData> WorldObjectDataList;
};
struct BattleSpawnUIObjectSignal : BattleSpawnObjectSignal {
    BattleSpawnUIObjectSignal(
        SharedList<ManualBattleActionUIObjectData> objects, bool asDataSet, std::string dataSetId, Callback<> onDone)
        : BattleSpawnObjectSignal(asDataSet, std::move(dataSetId), std::move(onDone)),
          UIObjectDataList(std::move(objects)) {}
    SharedList<ManualBattleActionUIObjectData> UIObjectDataList;
};
struct BattleDespawnObjectSignal : BattleActivitySignal {
    BattleDespawnObjectSignal(std::vector<std::string> ids, Callback<> onDone)
        : BattleActivitySignal(std::move(onDone)), IDList(std::move(ids)) {}
    std::vector<std::string> IDList;
};
struct BattleDespawnObjectIDSignal : BattleDespawnObjectSignal {
    using BattleDespawnObjectSignal::BattleDespawnObjectSignal;
};
struct BattleDespawnDataSetIDSignal : BattleDespawnObjectSignal {
    using BattleDespawnObjectSignal::BattleDespawnObjectSignal;
};

struct BattleWaitSignal : BattleActivitySignal {
    BattleWaitSignal(float seconds, Callback<> onDone) : BattleActivitySignal(std::move(onDone)), WaitTime(seconds) {}
    float WaitTime;
};

// ---- The background: of a stage, or any layout
struct BattleSetBackgroundSignal : BattleActivitySignal {
    using BattleActivitySignal::BattleActivitySignal;
};
struct BattleSetBackgroundAssetBundleSignal : BattleSetBackgroundSignal {
    BattleSetBackgroundAssetBundleSignal(int stageNameIndex, Callback<> onDone)
        : BattleSetBackgroundSignal(std::move(onDone)), StageNameIndex(stageNameIndex) {}
    int StageNameIndex;
};
struct BattleSetBackgroundTemplateSignal : BattleSetBackgroundSignal {
    BattleSetBackgroundTemplateSignal(std::string layout, Callback<> onDone)
        : BattleSetBackgroundSignal(std::move(onDone)), BackgroundTemplate(std::move(layout)) {}
    std::string BackgroundTemplate;
};

}  // namespace ZVK
