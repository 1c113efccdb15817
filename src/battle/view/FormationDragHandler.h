#pragma once

#include "battle/view/BattleViewTypes.h"
#include "engine/Component.h"
#include "engine/Pointer.h"
#include "engine/TriggerBox.h"

namespace Engine {
class Layouts;
}  // namespace Engine

namespace ZVK {
class PlayerHeroes;
class PlayerProgress;
class SignalManager;
}  // namespace ZVK

namespace ZVK::Battle {

using namespace Engine;

class BattleCameraHandler;
class BattleFormationLevelManager;
class BattleFormationManager;
class BattleSelection;
class EnemyDetailPopupInfoHandler;
class PositionMarker;

// On each of the player's heroes while the party is put together. A tap sends the hero away, but where the "+" of a
// free circle lies behind it, that brings another. Dragged onto another hero the two change places, dragged onto a free
// circle it moves there. The first lessons allow only the move they teach.
class FormationDragHandler : public Component, public IPressTarget, public ITouchTarget {
    COMPONENT(FormationDragHandler, Component)
public:
    Ref<SceneObject> Parent;  // the place that it belongs to

    void Set3DFormationInputActiveState(bool isActive);
    void LetGo();  // he leaves, though a finger holds him
    void OnPress(const PointerEvent& event) override;
    void OnTap(const PointerEvent&) override {}  // told apart from a drag by its time
    void OnTouch(SceneObject& other) override;
    void OnTouchEnd(SceneObject& other) override;

protected:
    void Update() override;

private:
    static constexpr float DragLimitTime = 0.1f;  // held for longer, the hero follows the finger
    static constexpr float RestLimitTime = 0.3f;  // likewise when the finger rests: many taps take their time

    const std::string& RosterId() const;
    std::string ZiviId() const;
    int Slot() const;
    bool CanMove() const;
    bool IsBlockedByTutorial() const;
    Vector3 GetHitPoint(Vector2 finger) const;
    void MoveTo(Vector3 place);
    void Release();
    bool Drop();
    int FindFreeRing() const;
    SceneObject* FindUnderFinger() const;
    SceneObject* FindLessonPlace() const;
    void EndPreview();

    Ref<SceneObject> _collideObject, _previewObject;
    bool _isDragging = false, _inputAllowed = true, _midInput = false;
    Vector3 _initialPosition, _offset;
    std::shared_ptr<const Finger> _finger;
    float _dragTime = 0;
    Inject<BattleFormationManager> _formation;
    Inject<BattleFormationLevelManager> _tags;
    Inject<PositionMarker> _positions;
    Inject<BattleSelection> _selection;
    Inject<BattleCameraHandler> _camera;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerProgress> _playerProgress;
    Inject<SignalManager> _signalManager;
    Inject<EnemyDetailPopupInfoHandler> _enemyPopup;
    Inject<Layouts> _layouts;
    Inject<Pointer> _pointer;
    Inject<Time> _time;
};

// On each circle: a tap on a free one brings somebody there.
class FormationCircleHandler : public Component, public IPressTarget {
    COMPONENT(FormationCircleHandler, Component)
public:
    void OnTap(const PointerEvent&) override;

private:
    Inject<BattleSelection> _selection;
    Inject<PositionMarker> _positions;
};

}  // namespace ZVK::Battle
