#pragma once

#include "battle/view/AnimationCommand.h"
#include "battle/view/BattleViewTypes.h"
#include "battle/view/Stage.h"

namespace Engine {
class Animator;
class Sound;
class SoundClip;
class SoundSource;
}  // namespace Engine

namespace ZVK {
class IAudioManager;
struct AudioManagerSettings;
struct IClipLoader;
}  // namespace ZVK

namespace ZVK::Battle {

class BattleBuffHandler;
class BattleBuffManager;
class BattleCameraHandler;
class BattleVfxManager;

// The strengths of one shake of the camera, which clips name by the preset's id.
struct CameraShakePreset {
    float shakeDuration = 0.1f;
    Vector3 shakeStrength{0.75f, 0.75f, 0.75f};
    int32_t shakeVibrato = 15;
    float randomness = 0;
    bool snapping = false, fadeOut = true;
    RECORD(CameraShakePreset, shakeDuration, shakeStrength, shakeVibrato, randomness, snapping, fadeOut)
};
struct CameraShakePresets {
    Dictionary<std::string, CameraShakePreset> Presets;
    RECORD(CameraShakePresets, Presets)
};

// On effects with clips of their own: turns the clip's key frames into the moments of the battle. The clip tells each
// hit with its share, the last one, and the end. An effect that is parked, hidden or destroyed before tells the missing
// hit and its end then, so that nobody waits for it in vain.
class VFXAnimationHandler : public Component, public IAnimating {
    COMPONENT(VFXAnimationHandler, Component)
public:
    static constexpr int IGNORE_ANIM_STATE = -1;

    void Setup(Command command, bool isCountedOnHit, Callback<> onAnimationDone = {},
        int customAnimationState = IGNORE_ANIM_STATE);
    void SetCustomAnimationState(int value);
    void OnReset();                      // drops the command; what is missing was told
    void RecordCurrentAnimationState();  // which goes on when the effect is shown again
    void DisableVFX();                   // its end, at once

    bool DoneAnimating() const override { return _doneAnimating; }
    void SetNotDone() { _doneAnimating = false; }

    // Reserves buff notices, which the clip shows one by one.
    void PresetBuff(const std::vector<BuffEffectType>& buffs, Vector3 position);

    // Called by clips.
    void AnimationStart() { _doneAnimating = false; }
    void AnimationEnd();
    void TriggerVFX();
    void EnableSceneObject();
    void DisableSceneObject();
    void DamageVFX(float valuePercent);
    void DamageVFXFinalHit();
    void ShakeCamera();
    void ShakeCameraMedium();
    void ShakeCameraHeavy();
    void ShakeCameraCustom(const std::string& preset);
    void ShowBuff();

protected:
    void OnEnable() override;
    void OnDisable() override { Finish(); }

private:
    void Hit(float share, bool isFinal);
    void Finish();  // nobody may wait for an effect that isn't to be seen any more
    void GiveBackBuffs();

    Optional<SceneObject> _container;  // shown by `TriggerVFX`
    Optional<Animator> _lightEffect;
    Inject<BattleCameraHandler, Maybe> _cameraHandler;
    Inject<BattleBuffManager, Maybe> _buffManager;
    Inject<const CameraShakePresets, Maybe> _shakes;
    Command _command;
    Callback<> _onAnimationDone;
    bool _isCountedOnHit = true, _hasHitFinally = false, _doneAnimating = false;
    std::optional<int32_t> _recordedState;  // by the hash of its name
    std::vector<Ref<BattleBuffHandler>> _reservedBuffs;
    size_t _nextBuff = 0;
};

struct SfxAnimData {
    std::string SfxName, Clip;  // the id of a sound
    RECORD(SfxAnimData, SfxName, Clip)
};

// Plays an effect's sounds by name from its clip. Silent at the fastest battle speed.
class VFXAudioHandler : public Component {
    COMPONENT(VFXAudioHandler, Component)
public:
    VFXAudioHandler();
    ~VFXAudioHandler() override;

    void OnInstantiatedInit(bool isMiniMode, BattleSpeed currentBattleSpeed);
    void SetVolume(float volumePercent);
    void SetVolumeDefault() { SetVolume(_defaultVolume); }
    float Volume() const { return _targetVolume; }

    // Called by clips.
    void PlaySfxByName(const std::string& sfxName);
    void StopSfx();

private:
    std::vector<SfxAnimData> _sfxAnimData;
    Inject<Sound> _sound;
    Inject<IClipLoader, Maybe> _clipLoader;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<BattleVfxManager, Maybe> _effects;
    Inject<const AudioManagerSettings, Maybe> _sounds;
    struct Voice {
        std::unique_ptr<SoundSource> Source;
        float Volume = 1;  // of the clip that it plays
    };
    std::vector<Voice> _voices;
    int _stops = 0;
    bool _isMiniMode = false;
    float _defaultVolume = 1, _targetVolume = 1;
};

}  // namespace ZVK::Battle
