#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace ZVK {

enum class BGMAudioType { CALM, INTENSE };

// Music, effects and ambience by id, such as "SFX_ButtonAccept". Times in seconds; a fade of 0 or less happens at once.
struct IAudioManager {
    virtual ~IAudioManager() = default;

    // Keeps these at hand, in place of those that it was asked for before.
    virtual void PreloadBgm(const std::vector<std::string>& bgmGroupNames) = 0;
    virtual void PlayBgm(std::string_view bgmName, float startAt, float fadeTime) = 0;
    virtual void PlayBgm(std::string_view bgmName, float startAt, float fadeTime, BGMAudioType audioType) = 0;
    virtual void FadeBgmVolume(std::string_view bgmName, float fadeTime, float volume) = 0;
    virtual void StopBgm(float fadeTime) = 0;
    virtual void StartBgmIntense(float fadeTime) = 0;
    virtual void StartBgmCalm(float fadeTime) = 0;

    virtual void PlaySfx(std::string_view name) = 0;
    virtual void PlaySfxSingle(std::string_view name) = 0;
    virtual void PlaySfxLowPrio(std::string_view name) = 0;
    virtual void SetBlockSFXAudio(bool value) = 0;

    virtual void PlayAmbience(std::string_view name, float fadeTime) = 0;
    virtual void StopAmbience(float fadeTime) = 0;

    virtual float BgmVolume() const = 0;
    virtual float SfxVolume() const = 0;
    virtual float AmbVolume() const = 0;
    virtual void ChangeBgmVolumes(float volume) = 0;
    virtual void ChangeSfxVolumes(float volume) = 0;
    virtual void ChangeAmbVolumes(float volume) = 0;

    virtual void SaveBgm(std::string_view name) = 0;
    virtual std::string GetSavedBgm() const = 0;
    virtual void ContinueBgm() = 0;
};

}  // namespace ZVK
