#pragma once

#include "engine/Component.h"
#include "engine/Easing.h"
#include "engine/SceneObject.h"

#include <string>

// Small things that scenes put on their objects.

namespace Engine {
class Device;
class Scenes;
class Screen;
class Settings;
class Time;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class SignalManager;
struct ExternalUrlPreset;

// Lets the components of a hidden object wake up, without showing it.
void ToggleActive(SceneObject& object);

// Hides its object after a time, counted anew whenever it is shown.
class SelfDeactivate : public Component {
    COMPONENT(SelfDeactivate, Component)
protected:
    void OnEnable() override { _elapsed = 0; }
    void LateUpdate() override;

private:
    float _lifetime = 3, _elapsed = 0;  // in seconds
    Inject<Time> _time;
};

class SelfDestruct : public Component {
    COMPONENT(SelfDestruct, Component)
protected:
    void Start() override;

private:
    float _lifetime = 3;
};

// Beside a text with `TextLinks`: a tap on a link opens one of the links in assets/presets/links.json.
class LinkHandler : public Component {
    COMPONENT(LinkHandler, Component)
protected:
    void OnCreate() override;

private:
    std::string _externalLinkID;  // its name there
    Inject<const ExternalUrlPreset> _extUrlPreset;
    Inject<Device> _device;
};

// Pulls the particles of the system on its object to a target, such as coins to the player's purse.
class ParticleAttractorManager : public Component {
    COMPONENT(ParticleAttractorManager, Component)
public:
    void SetTarget(SceneObject& target) { _target = &target; }
    bool Attract = false;
    float DurationToMoveParticles = 1, CurTime = 0;  // in seconds

protected:
    void LateUpdate() override;

private:
    Optional<SceneObject> _target;
    Ease _animationCurve = Ease::Linear;
    Inject<Time> _time;
};

// On a camera that stands still otherwise: lets it stray from its place, and puts it back.
class CameraShake : public Component {
    COMPONENT(CameraShake, Component)
public:
    void ShakeCamera(float power, float duration);

protected:
    void OnCreate() override;
    void Update() override;

private:
    float _shakeTimer = 0, _shakeAmount = 0;
    Vector3 _startPos;
    Inject<Time> _time;
};

// On a button for those who work on the game: asks, then forgets everything that the device remembers.
class ResetServerHandler : public Component {
    COMPONENT(ResetServerHandler, Component)
protected:
    void OnCreate() override;

private:
    void ResetData();
    Inject<SignalManager> _signalManager;
    Inject<Settings> _settings;
};

// On the scene that the application opens first: goes on to the title a moment later, when it has been drawn.
class SplashTimer : public Component {
    COMPONENT(SplashTimer, Component)
protected:
    void Start() override { StartRoutine(GoOn()); }

private:
    Routine GoOn();
    Inject<Scenes> _scenes;
};

// Narrows the view of the cameras on screens that are less tall than a phone's, so that the world fills them, too.
class TabletHandler : public Service, public IInitializable {
public:
    void Initialize() override;
    bool IsTablet() const;

private:
    void AdjustSceneStuffForIPad(Scene& scene);
    Inject<Scenes> _scenes;
    Inject<Screen> _screen;
};

}  // namespace ZVK
