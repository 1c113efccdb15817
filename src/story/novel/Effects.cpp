#include "story/novel/Effects.h"

#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/ParticleSystem.h"
#include "engine/widgets/Image.h"

#include <algorithm>

namespace ZVK::Story {

DEFINE_COMPONENT(VNParticle, FIELDS(), EVENTS())
DEFINE_COMPONENT(ParticleHandler, FIELDS(_loop, _particles), EVENTS())
DEFINE_COMPONENT(VNAnimatedParticleHandler, FIELDS(), EVENTS(AnimationEvent_AnimationDone))
DEFINE_COMPONENT(VNVignetteParticleHandler, FIELDS(_vignetteNoiseAnimator), EVENTS())
DEFINE_COMPONENT(EffectManager, FIELDS(_particles), EVENTS(EnableParticle, DisableParticle))
DEFINE_COMPONENT(BackgroundEffect, FIELDS(_ground, _blur), EVENTS(BlurBG, UnblurBG, WhiteBackground, BlackBackground))
DEFINE_COMPONENT(CallFirefly, FIELDS(particle),
    EVENTS(EnableFirefly, DisableFirefly, EnableFirefly2, DisableFirefly2, EnableSlash, DisableSlash))

namespace {
constexpr AnimationName FadeOutHash = "FadeOut";
}

void ParticleHandler::SetLoops(bool loops) {
    for (const auto& system : _particles) system->Loops = loops;
}

void ParticleHandler::Enable() {
    if (_loop) {
        DisableObject();
        SetLoops(true);
    }
    EnableObject();
}

void ParticleHandler::Disable() {
    if (_loop)
        SetLoops(false);
    else
        DisableObject();
}

void VNAnimatedParticleHandler::Init() {
    _animator = Object().Get<Animator>();
    if (!_animator) Log::Error("Animator component not found on {}", Object().Name);
}

void VNAnimatedParticleHandler::Enable() {
    if (!_animator) Init();
    EnableObject();
}

void VNAnimatedParticleHandler::Disable() {
    if (!_animator) Init();
    if (!Animator::Trigger(_animator, FadeOutHash)) return DisableObject();
    _onAnimationDoneAction = On([this] { DisableObject(); });
}

void VNAnimatedParticleHandler::AnimationEvent_AnimationDone() { _onAnimationDoneAction.RunOnce(); }

void VNVignetteParticleHandler::Disable() {
    VNAnimatedParticleHandler::Disable();
    if (_vignetteNoiseAnimator) _vignetteNoiseAnimator->SetTrigger(FadeOutHash);
}

void ParticleReference::EnableParticle() const {
    for (const auto& handler : _particleHandlerList)
        if (handler) handler->Enable();
}

void ParticleReference::DisableParticle() const {
    for (const auto& handler : _particleHandlerList)
        if (handler) handler->Disable();
}

const ParticleReference* EffectManager::Find(std::string_view name) const {
    auto found = std::ranges::find(_particles, name, &ParticleReference::EffectName);
    return found == _particles.end() ? nullptr : &*found;
}

void EffectManager::EnableParticle(const std::string& name) {
    if (auto effect = Find(name)) effect->EnableParticle();
}

void EffectManager::DisableParticle(const std::string& name) {
    if (auto effect = Find(name)) effect->DisableParticle();
}

void BackgroundEffect::WhiteBackground() { _ground->Tint = {1, 1, 1, 1}; }
void BackgroundEffect::BlackBackground() { _ground->Tint = {0, 0, 0, 1}; }

void CallFirefly::SetLoops(size_t index, bool loops) {
    if (auto system = particle[index]->Get<ParticleSystem>()) system->Loops = loops;
}

void CallFirefly::EnableFirefly() {
    particle[0]->SetActive(false);
    SetLoops(0, true);
    particle[0]->SetActive(true);
}

void CallFirefly::EnableFirefly2() {
    particle[0]->SetActive(false);
    particle[1]->SetActive(true);
}

}  // namespace ZVK::Story
