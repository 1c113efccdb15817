#include "battle/view/BattleCameraHandler.h"

#include "battle/view/BattleBackgroundManager.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/SceneObject.h"
#include "engine/Screen.h"
#include "engine/World.h"

namespace ZVK::Battle {

namespace {
constexpr const char* CAMERA_AUTOROTATE_STRINGID = "TestID";
}

BattleCameraMovementData BattleCameraSequencePreset::GetCameraMovementData(int index) const {
    size_t place = static_cast<size_t>(index);
    return place < CameraSequencePresetList.size() ? CameraSequencePresetList[place] : BattleCameraMovementData();
}

DEFINE_COMPONENT(BattleCamera, FIELDS(), EVENTS())

void BattleCamera::MoveCamera(const BattleCameraMovementData& movement, Callback<> onDone) {
    if (movement.MovementDuration <= 0) {
        Object().SetWorldPosition(movement.TargetPosition);
        Object().SetRotation(movement.TargetRotation);
        return onDone();
    }
    _tweens->Rotate(Object(), movement.TargetRotation, movement.RotationDuration);
    _tweens->MoveInWorld(Object(), movement.TargetPosition, movement.MovementDuration)
        .With(movement.MovementEaseType)
        .Then(std::move(onDone));
}

// ---- Going up to casters

DEFINE_COMPONENT(CameraZoomHandler, FIELDS(), EVENTS())

void CameraZoomHandler::SkillZoomSequenceToPosition(Vector3 target, Callback<> onDone) {
    // Within the rig, which may be shaking now.
    Vector3 home = Object().Position(), rotation = Object().Rotation();
    Tween zoom = _tweens->Sequence(*this);
    zoom.With(Ease::OutCubic);
    zoom.Append(On([this] { Object().SetRotation(_setting.DefaultZoomRotation); }));
    zoom.Append(
        _tweens->MoveInWorld(Object(), target + _setting.DefaultZoomPositionOffset, _setting.DefaultZoomInDuration));
    zoom.Wait(_setting.DefaultZoomHoldDuration);
    zoom.Append(On([this, rotation] { Object().SetRotation(rotation); }));
    zoom.Append(_tweens->Move(Object(), home, _setting.DefaultZoomOutDuration));
    zoom.Then(std::move(onDone));
}

void CameraZoomHandler::ZoomInToPosition(Vector3 target, Callback<> onDone) {
    if (!std::exchange(_isCurrentlyZoomingIn, true)) {
        _curPosition = Object().Position();
        _curRotation = Object().Rotation();
    }
    MoveCamera({Ease::OutCubic, target + _setting.DefaultZoomPositionOffset, _setting.DefaultZoomInDuration,
                   _setting.DefaultZoomRotation, 0},
        std::move(onDone));
}

void CameraZoomHandler::ZoomOut(Callback<> onDone) {
    _isCurrentlyZoomingIn = false;
    Object().SetRotation(_curRotation);
    _tweens->Move(Object(), _curPosition, _setting.DefaultZoomOutDuration).With(Ease::OutCubic).Then(std::move(onDone));
}

// ---- Drifting and shaking

DEFINE_COMPONENT(CameraMovementHandler, FIELDS(_allowAdditionalCameraMovement), EVENTS())

void CameraMovementHandler::Init(const std::vector<CameraAnchorSetting>& anchors) {
    _anchors = anchors;
    RandomCameraOrbit();
}

void CameraMovementHandler::RandomCameraOrbit() {
    _tweens
        ->Change(
            *this, [this] { return _cameraRailPosition; }, [this](float to) { _cameraRailPosition = to; },
            RandomBetween(0, 1), RandomBetween(2, 4))
        .With(Ease::Linear)
        .Named(CAMERA_AUTOROTATE_STRINGID)
        .Then(On(&CameraMovementHandler::RandomCameraOrbit));
}

void CameraMovementHandler::LateUpdate() {
    if (_anchors.empty() || !_allowAdditionalCameraMovement) return;
    const CameraAnchorSetting &first = _anchors.front(), &last = _anchors.back();
    Vector3 place = Object().WorldPosition();
    place.X = first.Position.X + (last.Position.X - first.Position.X) * _cameraRailPosition;
    Object().SetWorldPosition(place);
    Object().SetRotation(first.Rotation + (last.Rotation - first.Rotation) * _cameraRailPosition);
}

void CameraMovementHandler::OnDestroy() { _tweens->Kill(CAMERA_AUTOROTATE_STRINGID); }

void CameraMovementHandler::SetCameraAutoRotateActiveState(bool isActive) {
    _allowAdditionalCameraMovement = isActive;
    if (isActive)
        _tweens->Resume(CAMERA_AUTOROTATE_STRINGID);
    else
        _tweens->Pause(CAMERA_AUTOROTATE_STRINGID);
}

void CameraMovementHandler::ShakeCamera(const CameraShakePreset& shake) {
    if (_anchors.empty()) return;
    _tweens->Shake(Object(), {.Seconds = shake.shakeDuration,
                                 .Strength = shake.shakeStrength,
                                 .Vibrato = shake.shakeVibrato,
                                 .Randomness = shake.randomness,
                                 .IsSnapping = shake.snapping,
                                 .FadesOut = shake.fadeOut});
}

// ---- For everybody else

DEFINE_COMPONENT(BattleCameraHandler, FIELDS(_cameraMovementHandler, _cameraZoomHandler, _battleCameras), EVENTS())

void BattleCameraHandler::Initialize() {
    if (!_cameraMovementHandler) Log::Error("CameraMovementHandler component not found");
    if (!_cameraPositionSetting) return Log::Error("CameraPositionSetting preset not found");
    if (_cameraMovementHandler) _cameraMovementHandler->Init(_cameraPositionSetting->BattleCameraAnchorList);
    _cameraZoomHandler->Init(_cameraPositionSetting->CameraSkillZoomSetting);
}

void BattleCameraHandler::SetAnchor(const CameraAnchorSetting& anchor, float seconds) {
    const CameraAnchorSetting& base = _cameraPositionSetting->BaseCameraWorldAnchor;
    Object().SetWorldPosition(base.Position);
    Object().SetRotation(base.Rotation);
    for (const auto& camera : _battleCameras) {
        _tweens->Kill(*camera);
        if (seconds > 0) {
            _tweens->Move(*camera, anchor.Position, seconds).With(Ease::InOutQuad).InRealTime();
            _tweens->Rotate(*camera, anchor.Rotation, seconds).With(Ease::InOutQuad).InRealTime();
        } else {
            camera->SetPosition(anchor.Position);
            camera->SetRotation(anchor.Rotation);
        }
    }
}

void BattleCameraHandler::InitializeFormationSelectionCamera() {
    if (_cameraMovementHandler) _cameraMovementHandler->DisableCamera();
    if (_cameraPositionSetting) SetAnchor(_cameraPositionSetting->FormationCameraAnchor);
}

void BattleCameraHandler::InitializeBattleCamera() {
    if (_cameraMovementHandler) _cameraMovementHandler->EnableCamera();
    if (_cameraPositionSetting) SetAnchor(_cameraPositionSetting->InitialBattleCameraAnchor, 0.35f);
}

Vector3 BattleCameraHandler::WithinLandscape(Vector3 target) const {
    SceneObject* landscape = _background ? _background->Landscape() : nullptr;
    const auto* painted = landscape ? landscape->Get<SpriteRenderer>() : nullptr;
    const Camera* camera = MainCamera();
    if (!painted || !painted->Shown || !camera || !_cameraPositionSetting) return target;
    Matrix view = camera->Object().ToWorld(), place = landscape->ToWorld();
    view.Origin += target + _cameraPositionSetting->CameraSkillZoomSetting.DefaultZoomPositionOffset -
                   _cameraZoomHandler->Object().WorldPosition();
    Vector3 middle = view.Inverse() * place.Origin;
    float width = painted->Shown->Size.X / painted->PixelsPerUnit * place.AxisX.Length();
    float room = std::max(0.f, (width - _screen->Size().X / camera->PixelsPerUnit(middle.Z)) / 2);
    target.X += middle.X - std::clamp(middle.X, -room, room);
    return target;
}

void BattleCameraHandler::SkillZoomSequenceToPosition(Vector3 worldPosition, float casterSize, Callback<> onDone) {
    SetCameraAutoRotateActiveState(false);
    if (_cameraPositionSetting) {
        const BattleCameraSetting& setting = *_cameraPositionSetting;
        Vector3 way =
            setting.InitialBattleCameraAnchor.Position + setting.CameraSkillZoomSetting.DefaultZoomPositionOffset;
        worldPosition += way * (casterSize - 1);
    }
    _isAtCaster = true;
    _cameraZoomHandler->SkillZoomSequenceToPosition(
        WithinLandscape(worldPosition), On([this, onDone = std::move(onDone)] {
            _isAtCaster = false;
            onDone();
        }));
}

void BattleCameraHandler::SetCameraAutoRotateActiveState(bool isActive) {
    if (_cameraMovementHandler) _cameraMovementHandler->SetCameraAutoRotateActiveState(isActive);
}

void BattleCameraHandler::MoveCamera(const BattleCameraMovementData& movement, bool resetsCameras, Callback<> onDone) {
    if (resetsCameras)
        for (const auto& camera : _battleCameras) {
            _tweens->Kill(*camera);
            camera->SetPosition({});
            camera->SetRotation({});
        }
    if (!_cameraMovementHandler) return onDone();
    _cameraMovementHandler->MoveCamera(movement, std::move(onDone));
}

void BattleCameraHandler::ZoomInToPosition(Vector3 worldPosition, Callback<> onDone) {
    _cameraZoomHandler->ZoomInToPosition(WithinLandscape(worldPosition), std::move(onDone));
}

void BattleCameraHandler::ZoomOut(Callback<> onDone) { _cameraZoomHandler->ZoomOut(std::move(onDone)); }

Camera* BattleCameraHandler::MainCamera() const {
    return _battleCameras.empty() ? nullptr : _battleCameras.front()->Get<Camera>();
}

void BattleCameraHandler::ShakeCamera() { ShakeCameraCustom({}); }

void BattleCameraHandler::ShakeCameraCustom(const CameraShakePreset& shake) {
    // On its way it is led by the place that it comes from.
    if (_cameraMovementHandler && !_isAtCaster) _cameraMovementHandler->ShakeCamera(shake);
}

}  // namespace ZVK::Battle
