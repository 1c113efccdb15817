#pragma once

#include "engine/SceneObject.h"

#include <string>
#include <vector>

// What scripts put over the pictures of a story: rain, sparks, shaking light. They are called by name.

namespace Engine {
class Animator;
class Image;
class ParticleSystem;
}  // namespace Engine

namespace ZVK::Story {

using namespace Engine;

// Base of an effect that can be switched on and off.
class VNParticle : public Component {
    COMPONENT(VNParticle, Component)
public:
    virtual void Enable() {}
    virtual void Disable() {}
    void EnableObject() { Object().SetActive(true); }
    void DisableObject() { Object().SetActive(false); }
};

// Sparks and drops. Those that loop come to their end by themselves when they are switched off.
class ParticleHandler : public VNParticle {
    COMPONENT(ParticleHandler, VNParticle)
public:
    void Enable() override;
    void Disable() override;

private:
    void SetLoops(bool loops);

    bool _loop = false;
    std::vector<Ref<ParticleSystem>> _particles;
};

// Goes with its clip "FadeOut", which calls back at its end.
class VNAnimatedParticleHandler : public VNParticle {
    COMPONENT(VNAnimatedParticleHandler, VNParticle)
public:
    void Enable() override;
    void Disable() override;
    virtual void Init();
    void AnimationEvent_AnimationDone();

protected:
    Ref<Animator> _animator;

private:
    Callback<> _onAnimationDoneAction;
};

class VNVignetteParticleHandler : public VNAnimatedParticleHandler {
    COMPONENT(VNVignetteParticleHandler, VNAnimatedParticleHandler)
public:
    void Disable() override;

private:
    Optional<Animator> _vignetteNoiseAnimator;
};

struct ParticleReference {
    std::string EffectName;
    std::vector<Ref<VNParticle>> _particleHandlerList;
    RECORD(ParticleReference, EffectName, _particleHandlerList)

    void EnableParticle() const;
    void DisableParticle() const;
};

// The effects of a set, by name. One that isn't there does nothing.
class EffectManager : public Component {
    COMPONENT(EffectManager, Component)
public:
    void EnableParticle(const std::string& name);
    void DisableParticle(const std::string& name);

private:
    const ParticleReference* Find(std::string_view name) const;
    std::vector<ParticleReference> _particles;
};

// What lies behind the figures.
class BackgroundEffect : public Component {
    COMPONENT(BackgroundEffect, Component)
public:
    void BlurBG() { _blur->SetActive(true); }
    void UnblurBG() { _blur->SetActive(false); }
    void WhiteBackground();
    void BlackBackground();

private:
    Ref<Image> _ground;  // plain colour, where no picture is
    Ref<SceneObject> _blur;
};

// Fireflies in two swarms, and a blade that flashes across the screen.
class CallFirefly : public Component {
    COMPONENT(CallFirefly, Component)
public:
    void EnableFirefly();
    void DisableFirefly() { SetLoops(0, false); }
    void EnableFirefly2();
    void DisableFirefly2() { SetLoops(1, false); }
    void EnableSlash() { particle[2]->SetActive(true); }
    void DisableSlash() { particle[2]->SetActive(false); }

private:
    void SetLoops(size_t index, bool loops);
    std::vector<Ref<SceneObject>> particle;  // both swarms and the blade
};

}  // namespace ZVK::Story
