#pragma once

#include "battle/view/ManualBattleActionData.h"
#include "engine/Container.h"
#include "engine/Dictionary.h"

namespace Engine {
class Layouts;
class SceneObject;
class Scenes;
}  // namespace Engine
namespace ZVK {
class Scheduler;
}  // namespace ZVK

namespace ZVK::Battle {

class BattleBackgroundManager;
class BattleCameraHandler;
class BattleFormationLevelManager;
class BattleFormationManager;
class BattleUiHandler;
class PositionMarker;

// Where scripted steps put what they show on the screen.
class ManualBattleActionUIHandler : public Component {
    COMPONENT(ManualBattleActionUIHandler, Component)
};

// Carries out the steps by which a lesson stages the battle (see BattleScriptSignals.h), and calls back when each is
// done, also when it couldn't be. It keeps the objects that steps have made, so that later ones can show, hide or
// remove them.
class ManualBattleAction : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    struct Spawned {
        Ref<SceneObject> Object;
        std::string DataSetId;  // empty for those that belong to none
    };

    void SetUiActive(const BattleUISetActiveStateSignal& step);
    void SpawnInWorld(const BattleSpawnWorldObjectSignal& step);
    void SpawnOnScreen(const BattleSpawnUIObjectSignal& step);
    // Null, with an error line, for one that can't be made.
    SceneObject* Spawn(
        const ManualBattleActionObjectData& object, SceneObject& parent, const BattleSpawnObjectSignal& step);
    static bool IsValid(const BattleSpawnObjectSignal& step);
    void Despawn(const std::function<bool(const std::string& id, const Spawned& object)>& isMeant);

    Dictionary<std::string, Spawned> _objects;  // by their ids
    Ref<SceneObject> _worldObjectContainer;

    Inject<SignalManager> _signalManager;
    Inject<BattleCameraHandler> _camera;
    Inject<PositionMarker> _positions;
    Inject<BattleUiHandler> _battleUi;
    Inject<BattleFormationManager> _formation;
    Inject<BattleFormationLevelManager> _powerTags;
    Inject<ManualBattleActionUIHandler> _screen;
    Inject<BattleBackgroundManager> _background;
    Inject<Scheduler> _scheduler;
    Inject<Layouts> _layouts;
    Inject<Scenes> _scenes;
};

}  // namespace ZVK::Battle
