#pragma once

#include "engine/Owner.h"
#include "foundation/IAudioManager.h"

namespace ZVK::Story {

using namespace Engine;

// What a set of scenes needs of the world outside: music, and somebody to tell of a skip. Made for each start.
class VNConnector {
public:
    // With `saveBgm`, the story's music is what the menus play afterwards.
    VNConnector(IAudioManager* audio, Callback<> onSkip, bool saveBgm)
        : _audioManager(audio), _onSkip(std::move(onSkip)), _saveBgm(saveBgm) {}

    void PreloadBgm(const std::vector<std::string>& names) { _audioManager->PreloadBgm(names); }
    void PlaySfx(std::string_view name) { _audioManager->PlaySfx(name); }
    void CrossFadeBgm(const std::string& name, float startAt, float fadeTime) {
        _audioManager->PlayBgm(name, startAt, fadeTime);
        if (_saveBgm) SaveBgm(name);
    }
    void CrossFadeMultiBgm(const std::string& name, float startAt, float fadeTime, BGMAudioType layer) {
        _audioManager->PlayBgm(name, startAt, fadeTime, layer);
        if (_saveBgm) SaveBgm(name);
    }
    void FadeBgmVolume(const std::string& name, float fadeTime, float volume) {
        _audioManager->FadeBgmVolume(name, fadeTime, volume);
    }
    void FadeOutBgm(float fadeTime) { _audioManager->StopBgm(fadeTime); }
    void StartBgmCalm(float fadeTime) { _audioManager->StartBgmCalm(fadeTime); }
    void StartBgmIntense(float fadeTime) { _audioManager->StartBgmIntense(fadeTime); }
    void FadeInAmbience(const std::string& name, float fadeTime) { _audioManager->PlayAmbience(name, fadeTime); }
    void FadeOutAmbience(float fadeTime) { _audioManager->StopAmbience(fadeTime); }
    void TriggerSkip(const std::string& lastBgm) {
        _onSkip();
        if (_saveBgm) SaveBgm(lastBgm);
    }
    void SaveBgm(const std::string& name) { _audioManager->SaveBgm(name); }

private:
    IAudioManager* _audioManager;
    Callback<> _onSkip;
    bool _saveBgm;
};

}  // namespace ZVK::Story
