#include "foundation/SceneComponents.h"

#include "engine/Camera.h"
#include "engine/Device.h"
#include "engine/ParticleSystem.h"
#include "engine/Random.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextLinks.h"
#include "foundation/PopupSignals.h"
#include "records/UrlPresets.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace ZVK {

DEFINE_COMPONENT(SelfDeactivate, FIELDS(_lifetime), EVENTS())
DEFINE_COMPONENT(SelfDestruct, FIELDS(_lifetime), EVENTS())
DEFINE_COMPONENT(LinkHandler, FIELDS(_externalLinkID), EVENTS())
DEFINE_COMPONENT(ParticleAttractorManager, FIELDS(_target, _animationCurve, Attract, DurationToMoveParticles), EVENTS())
DEFINE_COMPONENT(CameraShake, FIELDS(), EVENTS())
DEFINE_COMPONENT(SplashTimer, FIELDS(), EVENTS())

DEFINE_COMPONENT(ResetServerHandler, FIELDS(), EVENTS())

void ToggleActive(SceneObject& object) {
    object.SetActive(true);
    object.SetActive(false);
}

void SelfDeactivate::LateUpdate() {
    _elapsed += _time->Delta;
    if (_elapsed >= _lifetime) Object().SetActive(false);
}

void SelfDestruct::Start() { Object().Destroy(_lifetime); }

void LinkHandler::OnCreate() {
    Object().Get<TextLinks>()->Tapped.Add(
        On([this](const std::string&) { _device->OpenUrl(_extUrlPreset->GetUrl(_externalLinkID)); }));
}

void ParticleAttractorManager::LateUpdate() {
    if (!Attract || !_target) return;
    CurTime += _time->Delta;
    float share = ApplyEase(_animationCurve, std::clamp(CurTime / DurationToMoveParticles, 0.f, 1.f));
    Vector3 target = _target->WorldPosition();
    for (ParticleSystem::Particle& particle : Object().Get<ParticleSystem>()->Live())
        particle.Position = particle.Position + (target - particle.Position) * share;
}

void CameraShake::OnCreate() { _startPos = Object().Position(); }

void CameraShake::ShakeCamera(float power, float duration) {
    _shakeAmount = power;
    _shakeTimer = duration;
}

void CameraShake::Update() {
    if (_shakeTimer < 0) return Object().SetPosition(_startPos);
    if (_time->Delta <= 0) return;  // a pause would carry it away
    float angle = RandomBetween(0, 2 * std::numbers::pi_v<float>), radius = std::sqrt(RandomBetween(0, 1));
    Vector3 step(std::cos(angle) * radius * 0.3f, std::sin(angle) * radius);
    Object().SetPosition(Object().Position() + step * _shakeAmount);
    _shakeTimer -= _time->Delta;
}

void ResetServerHandler::OnCreate() { Object().Get<Button>()->Clicked.Add(On(&ResetServerHandler::ResetData)); }

void ResetServerHandler::ResetData() {
    _signalManager->Fire(ShowChoicePopupSignal("popup.server_debug_reset", {}, On([this] { _settings->DeleteAll(); })));
}

Routine SplashTimer::GoOn() {
    co_await Seconds(0.1f);
    _scenes->Load("Front");
}

// ---- Tablets

void TabletHandler::Initialize() {
    _scenes->Loaded.Add(On(&TabletHandler::AdjustSceneStuffForIPad));
    // The floors of an open tower keep their places: as near as on tablets, the lowest would lie behind the button.
    _screen->Resized.Add(On([this] {
        Scene* scene = _scenes->Active();
        if (scene && (scene->Name() != "Tower" || !IsTablet())) AdjustSceneStuffForIPad(*scene);
    }));
}

bool TabletHandler::IsTablet() const { return _screen->Size().Y / _screen->Size().X < 1.61f; }

void TabletHandler::AdjustSceneStuffForIPad(Scene& scene) {
    auto view = [isTablet = IsTablet()](float onTablets) { return isTablet ? onTablets : 60; };
    for (Camera* camera : scene.GetAll<Camera>()) {
        if (camera->IsOrthographic) continue;
        if (scene.Name() == "Main") camera->FieldOfView = view(camera->Object().Name == "Zivi Camera" ? 58 : 37);
        if (scene.Name() == "Labyrinth") camera->FieldOfView = view(46);
        if (scene.Name() == "Tower") camera->FieldOfView = view(42);
    }
}

}  // namespace ZVK
