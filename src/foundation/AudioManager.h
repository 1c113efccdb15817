#pragma once

#include "foundation/AudioGroups.h"
#include "foundation/IAudioManager.h"

#include <map>
#include <random>

namespace Engine {
class Content;
class Time;
}  // namespace Engine

namespace ZVK {

// Plays music, effects and ambience by their ids. One piece of music plays at a time, any number of effects and
// ambiences. It remembers where music was stopped, and goes on from there.
class AudioManager : public Service, public IAudioManager, public IInitializable, public ITickable {
public:
    void Initialize() override;
    void Tick() override;

    void PreloadBgm(const std::vector<std::string>& bgmGroupNames) override;
    void PlayBgm(std::string_view bgmName, float startAt, float fadeTime) override;
    void PlayBgm(std::string_view bgmName, float startAt, float fadeTime, BGMAudioType audioType) override;
    void FadeBgmVolume(std::string_view bgmName, float fadeTime, float volume) override;
    void StopBgm(float fadeTime) override;
    void StartBgmIntense(float fadeTime) override { SwitchLayer(true, fadeTime); }
    void StartBgmCalm(float fadeTime) override { SwitchLayer(false, fadeTime); }

    void PlaySfx(std::string_view name) override;
    void PlaySfxSingle(std::string_view name) override;
    void PlaySfxLowPrio(std::string_view) override {}
    void SetBlockSFXAudio(bool value) override { _blockSFXAudio = value; }

    void PlayAmbience(std::string_view name, float fadeTime) override;
    void StopAmbience(float fadeTime) override;

    float BgmVolume() const override { return _globalVolume->Get(AudioType::BGM); }
    float SfxVolume() const override { return _globalVolume->Get(AudioType::SFX); }
    float AmbVolume() const override { return _globalVolume->Get(AudioType::AMB); }
    void ChangeBgmVolumes(float volume) override { _globalVolume->Set(AudioType::BGM, volume); }
    void ChangeSfxVolumes(float volume) override { _globalVolume->Set(AudioType::SFX, volume); }
    void ChangeAmbVolumes(float volume) override { _globalVolume->Set(AudioType::AMB, volume); }

    void SaveBgm(std::string_view name) override;
    std::string GetSavedBgm() const override;
    void ContinueBgm() override {}

    float BgmPosition() const { return _activeBgms.empty() ? 0 : _activeBgms.front()->CurrentTime(); }
    size_t SoundsPlaying() const;

private:
    template <class T>
    using Groups = std::vector<std::unique_ptr<T>>;
    template <class T>
    void StepAndEndDone(Groups<T>& groups, float seconds);
    void SwitchLayer(bool isOn, float fadeTime);

    Inject<const AudioManagerSettings> _audioSettings;
    Inject<IClipLoader> _clips;
    Inject<Sound> _sound;
    Inject<Settings> _settings;
    Inject<Time> _time;

    std::minstd_rand _random{std::random_device()()};
    std::vector<std::unique_ptr<SoundSource>> _freeSources;
    std::unique_ptr<GlobalVolume> _globalVolume;
    std::unique_ptr<AudioTools> _tools;
    Groups<TrackGroupObject> _activeBgms, _fadingBgms, _activeAmbs, _fadingAmbs;
    Groups<SfxGroupObject> _activeSfxs;
    std::vector<std::shared_ptr<SoundClip>> _preloaded;
    std::map<std::string, float, std::less<>> _lastSecond;  // where each music was when it was stopped
    bool _blockSFXAudio = false;
};

// Finds clips among the packaged content, where the build's index lists them.
class ContentClipLoader : public Service, public IClipLoader {
public:
    void Load(const std::string& name, Callback<std::shared_ptr<SoundClip>> done) override;

private:
    Inject<Content> _content;
    std::map<std::string, std::weak_ptr<SoundClip>> _loaded;
    std::vector<std::shared_ptr<SoundClip>> _short;  // kept for good, or each tap would read its sound anew
};

// The groups of assets/audio.json, and one of its own for every other sound that the build has made.
std::shared_ptr<const AudioManagerSettings> LoadAudioSettings(Content& content);

}  // namespace ZVK
