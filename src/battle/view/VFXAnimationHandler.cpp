#include "battle/view/VFXAnimationHandler.h"

#include "battle/view/BattleBuffManager.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleVfxManager.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/Sound.h"
#include "foundation/AudioGroups.h"
#include "foundation/IAudioManager.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(VFXAnimationHandler, FIELDS(_container, _lightEffect),
    EVENTS(AnimationStart, AnimationEnd, TriggerVFX, EnableSceneObject, DisableSceneObject, DamageVFX,
        DamageVFXFinalHit, ShakeCamera, ShakeCameraMedium, ShakeCameraHeavy, ShakeCameraCustom, ShowBuff))

void VFXAnimationHandler::Setup(
    Command command, bool isCountedOnHit, Callback<> onAnimationDone, int customAnimationState) {
    _command = std::move(command);
    _isCountedOnHit = isCountedOnHit;
    _onAnimationDone = std::move(onAnimationDone);
    _hasHitFinally = false;
    SetCustomAnimationState(customAnimationState);
}

void VFXAnimationHandler::SetCustomAnimationState(int value) {
    auto* animator = Object().Get<Animator>();
    if (value != IGNORE_ANIM_STATE && animator) animator->SetInt("CustomAnimationState", value);
}

void VFXAnimationHandler::OnEnable() {
    auto* animator = Object().Get<Animator>();
    if (_recordedState && animator) animator->Play(*std::exchange(_recordedState, std::nullopt));
}

void VFXAnimationHandler::RecordCurrentAnimationState() {
    if (auto* animator = Object().Get<Animator>()) _recordedState = animator->CurrentState().Hash;
}

void VFXAnimationHandler::Finish() {
    auto* animator = Object().Get<Animator>();
    bool hits = animator && animator->Calls("DamageVFXFinalHit");
    if (!_doneAnimating && !_hasHitFinally && hits) DamageVFXFinalHit();
    GiveBackBuffs();
    AnimationEnd();
}

void VFXAnimationHandler::OnReset() {
    Finish();
    _command = nullptr;
    _recordedState.reset();
    if (_container) _container->SetActive(false);  // until the next one triggers it
}

void VFXAnimationHandler::DisableVFX() {
    _doneAnimating = true;
    _onAnimationDone.RunOnce();
}

void VFXAnimationHandler::AnimationEnd() {
    if (!_doneAnimating) DisableVFX();
}

void VFXAnimationHandler::Hit(float share, bool isFinal) {
    if (!_isCountedOnHit) return;
    _hasHitFinally |= isFinal;
    if (Command command = _command) command->ExecuteOnHit(share, isFinal);
}

void VFXAnimationHandler::DamageVFX(float valuePercent) {
    Hit(valuePercent == 0 ? 1 : std::clamp(valuePercent, 0.f, 1.f), false);
}

void VFXAnimationHandler::DamageVFXFinalHit() { Hit(1, true); }

void VFXAnimationHandler::TriggerVFX() {
    Animator::Trigger(_lightEffect, "Skill");
    if (_container) _container->SetActive(true);
}

void VFXAnimationHandler::EnableSceneObject() { Object().SetActive(true); }
void VFXAnimationHandler::DisableSceneObject() { Object().SetActive(false); }

void VFXAnimationHandler::ShakeCamera() {
    if (_cameraHandler) _cameraHandler->ShakeCamera();
}

void VFXAnimationHandler::ShakeCameraMedium() {
    if (_cameraHandler) _cameraHandler->ShakeCameraCustom({0.15f, {1, 1, 1}, 17, 0, false, true});
}

void VFXAnimationHandler::ShakeCameraHeavy() {
    if (_cameraHandler) _cameraHandler->ShakeCameraCustom({0.25f, {1.5f, 1.5f, 1.5f}, 20, 0, false, true});
}

void VFXAnimationHandler::ShakeCameraCustom(const std::string& preset) {
    if (!_cameraHandler || !_shakes) return;
    const CameraShakePreset* found = _shakes->Presets.Find(preset);
    if (!found) return Log::Error("There is no camera shake {}", preset);
    _cameraHandler->ShakeCameraCustom(*found);
}

void VFXAnimationHandler::PresetBuff(const std::vector<BuffEffectType>& buffs, Vector3 position) {
    if (!_buffManager) return;
    GiveBackBuffs();
    for (BuffEffectType buff : buffs)
        if (BattleBuffHandler* notice = _buffManager->PresetBuff(buff, position)) _reservedBuffs.push_back(notice);
}

void VFXAnimationHandler::ShowBuff() {
    if (_nextBuff < _reservedBuffs.size()) _buffManager->ShowPresetBuffInfo(_reservedBuffs[_nextBuff++].get());
    if (_nextBuff == _reservedBuffs.size()) GiveBackBuffs();
}

void VFXAnimationHandler::GiveBackBuffs() {
    for (; _nextBuff < _reservedBuffs.size(); ++_nextBuff)
        if (const auto& notice = _reservedBuffs[_nextBuff]) notice->GiveBack();
    _reservedBuffs.clear();
    _nextBuff = 0;
}

DEFINE_COMPONENT(VFXAudioHandler, FIELDS(_sfxAnimData), EVENTS(PlaySfxByName, StopSfx))

VFXAudioHandler::VFXAudioHandler() = default;
VFXAudioHandler::~VFXAudioHandler() = default;

void VFXAudioHandler::OnInstantiatedInit(bool isMiniMode, BattleSpeed currentBattleSpeed) {
    _isMiniMode = isMiniMode;
    _defaultVolume = _audioManager ? _audioManager->SfxVolume() : 1;
    SetVolume(currentBattleSpeed == BattleSpeed::Quadruple ? 0 : _defaultVolume);
}

void VFXAudioHandler::SetVolume(float volumePercent) {
    _targetVolume = std::clamp(volumePercent, 0.f, 1.f);
    for (auto& voice : _voices) voice.Source->Volume = _targetVolume * voice.Volume;
}

void VFXAudioHandler::PlaySfxByName(const std::string& sfxName) {
    if (_isMiniMode || !_clipLoader) return;
    auto data = std::find_if(
        _sfxAnimData.begin(), _sfxAnimData.end(), [&](const SfxAnimData& entry) { return entry.SfxName == sfxName; });
    if (data == _sfxAnimData.end() || data->Clip.empty() || (_effects && !_effects->MaySound(data->Clip))) return;
    static std::minstd_rand random{std::random_device()()};
    AudioData sound{.Name = data->Clip};
    const AudioGroupData* group = _sounds ? _sounds->Find(AudioType::SFX, data->Clip) : nullptr;
    if (const AudioData* picked = group ? group->PickClip(group->Clips, random) : nullptr) sound = *picked;
    _clipLoader->Load(sound.Name, On([this, sound, stops = _stops](std::shared_ptr<SoundClip> clip) {
        if (!clip || stops != _stops) return;  // it was stopped before it was there
        auto free = std::ranges::find_if(_voices, [](const Voice& voice) { return !voice.Source->IsPlaying(); });
        if (free == _voices.end()) free = _voices.insert(free, {std::make_unique<SoundSource>(*_sound)});
        free->Volume = sound.Volume;
        free->Source->SetClip(std::move(clip));
        free->Source->Volume = _targetVolume * sound.Volume;
        free->Source->Pitch = sound.DrawPitch(random);
        free->Source->Play();
    }));
}

void VFXAudioHandler::StopSfx() {
    ++_stops;
    for (auto& voice : _voices) voice.Source->Stop();
}

}  // namespace ZVK::Battle
