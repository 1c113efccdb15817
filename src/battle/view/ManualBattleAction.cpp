/*
 * Turns each battle staging signal into calls on the view's managers and reports the end of the
 * step through the callback that the signal carries. Initialize must run first: it makes the root
 * object that world objects hang under and subscribes a handler for each kind of step. Handlers
 * whose work is finished on the spot call back before they return, while waits, camera moves and
 * the start indicator hand the callback on. Spawned objects are filed in _objects by id, and the
 * steps that show, hide or remove them look them up there.
 */
#include "battle/view/ManualBattleAction.h"

#include "battle/view/BattleBackgroundManager.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleFormationLevelManager.h"
#include "battle/view/BattleFormationManager.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/ManualBattleActionUIObject.h"
#include "battle/view/PositionMarker.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "foundation/Scheduler.h"
#include "simulation/Slots.h"

namespace ZVK::Battle {

namespace {
constexpr uint8_t WorldLayer = 8;  // the interface's camera leaves it out
}

// It has no fields or events because only its scene object is used, as the parent of what
// SpawnOnScreen builds.
DEFINE_COMPONENT(ManualBattleActionUIHandler, FIELDS(), EVENTS())

void ManualBattleAction::Initialize() {
    _worldObjectContainer = &_scenes->Active()->AddRoot("WorldObjectContainer");
    _worldObjectContainer->Layer = WorldLayer;
    // Step is deduced from the handler's function pointer type, which names the signal to
    // subscribe to. A bare lambda wouldn't match that parameter, so each one below is turned into
    // a pointer by its leading plus, and for the same reason can't capture: it gets the instance
    // as self.
    auto on = [this]<class Step>(void (*carryOut)(ManualBattleAction&, const Step&)) {
        _signalManager->Subscribe<Step>(this, [this, carryOut](const Step& step) { carryOut(*this, step); });
    };
    using Self = ManualBattleAction;

    // The wrapped fade signal holds the step's callback itself (see MakeFade), so nothing is
    // called back here.
    on(+[](Self& self, const BattleGlobalFadeStateSignal& step) {
        if (step.GlobalFadeSignal) self._signalManager->Fire(step.GlobalFadeSignal);
    });
    _signalManager->Subscribe<BattleUISetActiveStateSignal>(this, &ManualBattleAction::SetUiActive);
    on(+[](Self& self, const BattleCharacterSetActiveStateSignal& step) {
        self._formation->SetCharacterActiveState(step.IndexList, step.ActiveState);
        step.OnBattleActionDoneCallback();
    });
    on(+[](Self& self, const BattleCharacterPowerSignifierSetActiveStateSignal& step) {
        for (int slot : step.IndexList) self._powerTags->SetFormationPowerTagHandlerActiveState(slot, step.ActiveState);
        step.OnBattleActionDoneCallback();
    });
    // Ids that aren't filed, or whose object is gone, are passed over, and the step still ends.
    on(+[](Self& self, const BattleObjectIDSetActiveStateSignal& step) {
        for (const auto& id : step.ObjectIdList)
            if (auto object = self._objects.ValueOr(id, {}).Object) object->SetActive(step.ActiveState);
        step.OnBattleActionDoneCallback();
    });
    on(+[](Self& self, const BattleTriggerUIElementSignal& step) {
        self._battleUi->ShowBattleStartIndicator(step.TextValue, step.OnBattleActionDoneCallback);
    });
    _signalManager->Subscribe<BattleSpawnWorldObjectSignal>(this, &ManualBattleAction::SpawnInWorld);
    _signalManager->Subscribe<BattleSpawnUIObjectSignal>(this, &ManualBattleAction::SpawnOnScreen);
    on(+[](Self& self, const BattleDespawnObjectIDSignal& step) {
        self.Despawn(
            [&step](const std::string& id, const Spawned&) { return std::ranges::count(step.IDList, id) > 0; });
        step.OnBattleActionDoneCallback();
    });
    on(+[](Self& self, const BattleDespawnDataSetIDSignal& step) {
        // Objects spawned outside a data set are filed with an empty set id. The first test keeps
        // them from being removed by an empty entry in the list.
        self.Despawn([&step](const std::string&, const Spawned& object) {
            return !object.DataSetId.empty() && std::ranges::count(step.IDList, object.DataSetId) > 0;
        });
        step.OnBattleActionDoneCallback();
    });
    on(+[](Self& self, const BattleCameraZoomInTargetIndexSignal& step) {
        self._camera->ZoomInToPosition(
            self._positions->GetBattleAvatarPosition(step.TargetIndex), step.OnBattleActionDoneCallback);
    });
    on(+[](Self& self, const BattleCameraZoomOutSignal& step) {
        self._camera->ZoomOut(step.OnBattleActionDoneCallback);
    });
    // A move without data is logged and ended at once, so that whoever waits for the callback
    // isn't held up.
    on(+[](Self& self, const BattleCameraMoveSignal& step) {
        if (step.MovementData)
            return self._camera->MoveCamera(*step.MovementData, true, step.OnBattleActionDoneCallback);
        Log::Error("A step moves the camera without saying where to");
        step.OnBattleActionDoneCallback();
    });
    on(+[](Self& self, const BattleWaitSignal& step) {
        self._scheduler->AddScheduledAction(step.WaitTime, step.OnBattleActionDoneCallback);
    });
    on(+[](Self& self, const BattleSetBackgroundTemplateSignal& step) {
        self._background->InitBattleBackground(step.BackgroundTemplate);
        step.OnBattleActionDoneCallback();
    });
    on(+[](Self& self, const BattleSetBackgroundAssetBundleSignal& step) {
        self._background->InitBattleBackground(BattleBackgroundInfo(step.StageNameIndex));
        step.OnBattleActionDoneCallback();
    });
}

// FormationAndBattle and All both switch the two interfaces together, and a type that matches
// neither test changes nothing. The step ends as soon as the calls return, without waiting for a
// fade transition.
void ManualBattleAction::SetUiActive(const BattleUISetActiveStateSignal& step) {
    bool isAll = step.BattleElementUIType == BattleElementUIType::FormationAndBattle ||
                 step.BattleElementUIType == BattleElementUIType::All;
    if (isAll || step.BattleElementUIType == BattleElementUIType::FormationUI)
        _battleUi->SetFormationUIActiveState(step.ActiveState, step.UseFadeTransition, false, {});
    if (isAll || step.BattleElementUIType == BattleElementUIType::BattleUI)
        _battleUi->SetBattleUIActiveState(step.ActiveState, step.UseFadeTransition, false, {});
    step.OnBattleActionDoneCallback();
}

// ---- Objects

bool ManualBattleAction::IsValid(const BattleSpawnObjectSignal& step) {
    // Only a step that spawns a data set needs an id for it. Both spawning methods make nothing
    // when this fails, but still end the step.
    if (!step.SpawnObjectsAsDataSet || !step.DataSetID.empty()) return true;
    Log::Error("Invalid DataSetID");
    return false;
}

SceneObject* ManualBattleAction::Spawn(
    const ManualBattleActionObjectData& object, SceneObject& parent, const BattleSpawnObjectSignal& step) {
    if (object.ObjectID.empty()) {
        Log::Error("{} Doesn't Have ObjectID", object.Layout);
        return nullptr;
    }
    // An id counts as taken only while its object exists. An entry whose reference has become
    // empty is overwritten below, so the id can be used again.
    if (_objects.ValueOr(object.ObjectID, {}).Object) {
        Log::Error("ObjectID is already exist: {}", object.ObjectID);
        return nullptr;
    }
    SceneObject* made = _layouts->Build(object.Layout, parent);
    // Filed only when the layout could be built, so a failed build leaves the id free. The set id
    // is kept only if the step spawns a data set, even if it names one.
    if (made) _objects[object.ObjectID] = {made, step.SpawnObjectsAsDataSet ? step.DataSetID : ""};
    return made;
}

void ManualBattleAction::SpawnInWorld(const BattleSpawnWorldObjectSignal& step) {
    if (IsValid(step))
        for (const auto& object : step.WorldObjectDataList) {
            SceneObject* made = Spawn(*object, *_worldObjectContainer, step);
            if (!made) continue;
            bool isAtSlot = object->SpawnPositionType == ManualBattleActionSpawnObjectPositionType::BattleIndex;
            SceneObject* anchor = isAtSlot ? _positions->GetCharacterParent(object->BattleIndex) : nullptr;
            // At a slot the object takes the world position of the character's parent, or a
            // default position if there is none. SpawnPosition counts only for objects that aren't
            // placed by slot.
            made->SetPosition(isAtSlot ? anchor ? anchor->WorldPosition() : Vector3() : object->SpawnPosition);
            // Slots from SideSize upwards are the enemy's, so SideSize - 1 keeps an x scale of 1
            // and SideSize gets -1.
            bool isMirrored = isAtSlot && object->ScaleWithBattleIndex && object->BattleIndex >= SideSize;
            made->SetScale({isMirrored ? -1.0f : 1.0f, 1, 1});
            made->SetActive(true);
        }
    step.OnBattleActionDoneCallback();
}

// The count starts at one for the loop itself, so an object that finishes during the loop can't
// end the step early. With two awaited objects it rises to 3, the last line takes it to 2, and
// their ends take it to 1 and 0, where done is called. With none awaited, or an invalid step, the
// last line ends the step at once.
void ManualBattleAction::SpawnOnScreen(const BattleSpawnUIObjectSignal& step) {
    // The last of those that are waited for ends the step.
    auto waiting = std::make_shared<int>(1);
    Callback<> oneDone = On([waiting, done = step.OnBattleActionDoneCallback] {
        if (--*waiting == 0) done();
    });
    if (IsValid(step))
        for (const auto& object : step.UIObjectDataList) {
            SceneObject* made = Spawn(*object, _screen->Object(), step);
            if (!made) continue;
            // Kept inactive while its content is set up. The last line of the loop then shows it,
            // unless it is to stay hidden.
            made->SetActive(false);
            auto* ui = made->Get<ManualBattleActionUIObject>();
            // Counted before the object is initialized, since its callback might already come
            // during that call.
            if (object->WaitUITaskCompletion) ++*waiting;
            bool ends = ui && ui->InitializeManualActionUI(object->GetContentData(), !object->SkipFadeInAnimation,
                                  object->WaitUITaskCompletion ? oneDone : Callback<>());
            // An awaited object that has nothing to finish, or that stays hidden, would leave the
            // count above zero for good. Its wait is therefore ended here, through its own
            // component if it has one and directly otherwise.
            if (object->WaitUITaskCompletion && (!ends || object->DeactivateOnSpawn)) {
                Log::Error("{} has nothing that would end, so nobody waits for it", object->ObjectID);
                ui ? ui->InvokeOnAllTasksFinishedCallback() : oneDone();
            }
            made->SetActive(!object->DeactivateOnSpawn);
        }
    oneDone();
}

// Ids are gathered first because removing entries while walking the dictionary would disturb the
// walk.
void ManualBattleAction::Despawn(const std::function<bool(const std::string&, const Spawned&)>& isMeant) {
    std::vector<std::string> gone;
    for (auto& [id, object] : _objects)
        if (isMeant(id, object)) gone.push_back(id);
    for (const auto& id : gone) {
        // The reference is copied out since Remove discards the entry that holds it. The id is
        // already free when Destroy runs.
        Ref<SceneObject> object = _objects.at(id).Object;
        _objects.Remove(id);
        if (object) object->Destroy();
    }
}

}  // namespace ZVK::Battle
