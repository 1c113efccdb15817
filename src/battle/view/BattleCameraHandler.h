#pragma once

#include "battle/view/VFXAnimationHandler.h"
#include "engine/Camera.h"
#include "engine/Easing.h"
#include "engine/Tweens.h"

namespace ZVK::Battle {

class BattleBackgroundManager;

struct CameraAnchorSetting {
    Vector3 Position, Rotation;
    RECORD(CameraAnchorSetting, Position, Rotation)
};
// How the camera goes up to a caster: in, a while there, and back.
struct CameraSkillZoomSetting {
    float DefaultZoomInDuration = 1, DefaultZoomHoldDuration = 1.5f, DefaultZoomOutDuration = 0.25f;
    Vector3 DefaultZoomPositionOffset{0, 15, -25}, DefaultZoomRotation{26, 0, 0};
    RECORD(CameraSkillZoomSetting, DefaultZoomInDuration, DefaultZoomHoldDuration, DefaultZoomOutDuration,
        DefaultZoomPositionOffset, DefaultZoomRotation)
};
struct BattleCameraSetting {
    CameraAnchorSetting BaseCameraWorldAnchor, FormationCameraAnchor, InitialBattleCameraAnchor;
    std::vector<CameraAnchorSetting> BattleCameraAnchorList;  // the rail on which it drifts
    Battle::CameraSkillZoomSetting CameraSkillZoomSetting;
    RECORD(BattleCameraSetting, BaseCameraWorldAnchor, FormationCameraAnchor, InitialBattleCameraAnchor,
        BattleCameraAnchorList, CameraSkillZoomSetting)
};

// One move of the camera. Its rotation may take longer or shorter than the way.
struct BattleCameraMovementData {
    Ease MovementEaseType = Ease::Linear;
    Vector3 TargetPosition;
    float MovementDuration = 0;
    Vector3 TargetRotation;
    float RotationDuration = 0;
    RECORD(
        BattleCameraMovementData, MovementEaseType, TargetPosition, MovementDuration, TargetRotation, RotationDuration)
};
// The moves of one scripted battle, found by their place in the list.
struct BattleCameraSequencePreset {
    std::vector<BattleCameraMovementData> CameraSequencePresetList;
    RECORD(BattleCameraSequencePreset, CameraSequencePresetList)

    // A jump to the middle of the world for a place that the list lacks.
    BattleCameraMovementData GetCameraMovementData(int index) const;
};

// What can be moved like a camera.
class BattleCamera : public Component {
    COMPONENT(BattleCamera, Component)
public:
    // Calls back at the end of the way, whatever the rotation does.
    void MoveCamera(const BattleCameraMovementData& movement, Callback<> onDone);

protected:
    Inject<Tweens> _tweens;
};

// Goes up to casters.
class CameraZoomHandler : public BattleCamera {
    COMPONENT(CameraZoomHandler, BattleCamera)
public:
    void Init(const CameraSkillZoomSetting& setting) { _setting = setting; }
    void SkillZoomSequenceToPosition(Vector3 target, Callback<> onDone);
    void ZoomInToPosition(Vector3 target, Callback<> onDone);
    void ZoomOut(Callback<> onDone);

private:
    CameraSkillZoomSetting _setting;
    Vector3 _curPosition, _curRotation;  // before it went, within the rig
    bool _isCurrentlyZoomingIn = false;
};

// Holds the cameras: drifts along the rail between the first and the last anchor, and shakes, also while it doesn't
// drift.
class CameraMovementHandler : public BattleCamera {
    COMPONENT(CameraMovementHandler, BattleCamera)
public:
    void Init(const std::vector<CameraAnchorSetting>& anchors);
    void SetCameraAutoRotateActiveState(bool isActive);
    void ShakeCamera(const CameraShakePreset& shake = {});
    void EnableCamera() { SetEnabled(true); }
    void DisableCamera() { SetEnabled(false); }

protected:
    void LateUpdate() override;
    void OnDestroy() override;

private:
    void RandomCameraOrbit();

    std::vector<CameraAnchorSetting> _anchors;
    float _cameraRailPosition = 0.5f;  // 0: the first anchor, 1: the last
    bool _allowAdditionalCameraMovement = true;
};

// The camera of the battlefield, as everybody else commands it.
class BattleCameraHandler : public Component, public IInitializable {
    COMPONENT(BattleCameraHandler, Component)
public:
    void Initialize() override;
    void InitializeFormationSelectionCamera();  // still, while the party is put together
    void InitializeBattleCamera();              // goes there, while the formation leaves the screen

    // Stays farther from a caster who is larger than others.
    void SkillZoomSequenceToPosition(Vector3 worldPosition, float casterSize, Callback<> onDone);
    void SetCameraAutoRotateActiveState(bool isActive);
    void MoveCamera(const BattleCameraMovementData& movement, bool resetsCameras, Callback<> onDone);
    void ZoomInToPosition(Vector3 worldPosition, Callback<> onDone);
    void ZoomOut(Callback<> onDone);
    void ShakeCamera();
    void ShakeCameraCustom(const CameraShakePreset& shake);
    Camera* MainCamera() const;

private:
    void SetAnchor(const CameraAnchorSetting& anchor, float seconds = 0);
    // The place nearest to `target` that the camera can go up to without seeing beyond the landscape's sides.
    Vector3 WithinLandscape(Vector3 target) const;

    Optional<CameraMovementHandler> _cameraMovementHandler;
    Ref<CameraZoomHandler> _cameraZoomHandler;
    std::vector<Ref<SceneObject>> _battleCameras;
    bool _isAtCaster = false;
    Inject<const BattleCameraSetting, Maybe> _cameraPositionSetting;
    Inject<BattleBackgroundManager, Maybe> _background;
    Inject<Screen> _screen;
    Inject<Tweens> _tweens;
};

}  // namespace ZVK::Battle
