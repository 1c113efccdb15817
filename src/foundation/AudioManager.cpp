#include "foundation/AudioManager.h"

#include "engine/Content.h"
#include "engine/ContentIndex.h"
#include "engine/Json.h"
#include "engine/Settings.h"
#include "engine/Time.h"

#include <algorithm>

namespace ZVK {

namespace {

constexpr float ShortSeconds = 5;

template <class T>
T* FindGroup(const std::vector<std::unique_ptr<T>>& groups, std::string_view name) {
    for (const auto& group : groups)
        if (group->Name() == name) return group.get();
    return nullptr;
}

}  // namespace

const AudioGroupData* AudioManagerSettings::Find(AudioType type, std::string_view name) const {
    const auto& list = type == AudioType::BGM   ? BgmGroupDataList
                       : type == AudioType::SFX ? SfxGroupDataList
                                                : AmbienceGroupDataList;
    auto found = std::find_if(list.begin(), list.end(), [name](const auto& group) { return group.GroupName == name; });
    return found == list.end() ? nullptr : &*found;
}

void AudioManager::Initialize() {
    _globalVolume = std::make_unique<GlobalVolume>(*_settings);
    _tools.reset(new AudioTools{*_sound, *_clips, *_globalVolume, _random, _freeSources});
}

// ---- Music

void AudioManager::PreloadBgm(const std::vector<std::string>& bgmGroupNames) {
    _preloaded.clear();
    for (const std::string& name : bgmGroupNames)
        if (const AudioGroupData* group = _audioSettings->Find(AudioType::BGM, name))
            for (const auto* clips : {&group->Clips, &group->LayerClips})
                for (const AudioData& clip : *clips)
                    _clips->Load(clip.Name,
                        On([this](std::shared_ptr<SoundClip> loaded) { _preloaded.push_back(std::move(loaded)); }));
}

void AudioManager::PlayBgm(std::string_view bgmName, float startAt, float fadeTime) {
    if (FindGroup(_activeBgms, bgmName)) return;
    if (startAt < 0) {
        auto last = _lastSecond.find(bgmName);
        startAt = last == _lastSecond.end() ? 0 : last->second;
    }
    StopBgm(fadeTime);
    const AudioGroupData* group = _audioSettings->Find(AudioType::BGM, bgmName);
    if (!group) return;
    _activeBgms.push_back(std::make_unique<TrackGroupObject>(*group, AudioType::BGM, *_tools));
    _activeBgms.back()->Play(1, startAt, fadeTime);
}

void AudioManager::PlayBgm(std::string_view bgmName, float startAt, float fadeTime, BGMAudioType audioType) {
    PlayBgm(bgmName, startAt, fadeTime);
    SwitchLayer(audioType == BGMAudioType::INTENSE, fadeTime);
}

void AudioManager::SwitchLayer(bool isOn, float fadeTime) {
    for (auto& group : _activeBgms) group->PlayMultiTrack(isOn, fadeTime);
    for (auto& group : _fadingBgms) group->PlayMultiTrack(isOn, fadeTime);
}

void AudioManager::FadeBgmVolume(std::string_view bgmName, float fadeTime, float volume) {
    if (TrackGroupObject* group = FindGroup(_activeBgms, bgmName)) group->Fade(volume, fadeTime);
}

void AudioManager::StopBgm(float fadeTime) {
    for (auto& group : _activeBgms) {
        _lastSecond[group->Name()] = group->CurrentTime();
        group->Stop(fadeTime);
        _fadingBgms.push_back(std::move(group));
    }
    _activeBgms.clear();
}

void AudioManager::SaveBgm(std::string_view name) {
    if (!name.empty()) _settings->SetText("lastbgm", std::string(name));
}
std::string AudioManager::GetSavedBgm() const { return _settings->GetText("lastbgm"); }

// ---- Effects and ambience

void AudioManager::PlaySfx(std::string_view name) {
    const AudioGroupData* group = _blockSFXAudio ? nullptr : _audioSettings->Find(AudioType::SFX, name);
    if (!group) return;
    // A signal, a screen and its tab may all ask for it at once: together they would only be too loud.
    if (std::any_of(_activeSfxs.begin(), _activeSfxs.end(),
            [name](const auto& sfx) { return sfx->IsNew() && sfx->Name() == name; }))
        return;
    _activeSfxs.push_back(std::make_unique<SfxGroupObject>(*group, *_tools));
    _activeSfxs.back()->Play();
}

void AudioManager::PlaySfxSingle(std::string_view name) {
    if (!FindGroup(_activeSfxs, name)) PlaySfx(name);
}

void AudioManager::PlayAmbience(std::string_view name, float fadeTime) {
    const AudioGroupData* group = _audioSettings->Find(AudioType::AMB, name);
    if (!group || FindGroup(_activeAmbs, name)) return;
    _activeAmbs.push_back(std::make_unique<TrackGroupObject>(*group, AudioType::AMB, *_tools));
    _activeAmbs.back()->Play(1, 0, fadeTime);
}

void AudioManager::StopAmbience(float fadeTime) {
    for (auto& group : _activeAmbs) {
        group->Stop(fadeTime);
        _fadingAmbs.push_back(std::move(group));
    }
    _activeAmbs.clear();
}

size_t AudioManager::SoundsPlaying() const {
    return _activeBgms.size() + _fadingBgms.size() + _activeSfxs.size() + _activeAmbs.size() + _fadingAmbs.size();
}

// ---- Every frame

template <class T>
void AudioManager::StepAndEndDone(Groups<T>& groups, float seconds) {
    for (auto& group : groups) {
        group->Step(seconds);
        if (!group->IsDone()) continue;
        group->End();
        group.reset();
    }
    std::erase(groups, nullptr);
}

void AudioManager::Tick() {
    float seconds = _time->UnscaledDelta;
    for (auto& group : _activeBgms) group->Step(seconds);
    StepAndEndDone(_fadingBgms, seconds);
    StepAndEndDone(_activeSfxs, seconds);
    for (auto& group : _activeAmbs) group->Step(seconds);
    StepAndEndDone(_fadingAmbs, seconds);
}

// ---- Content

void ContentClipLoader::Load(const std::string& name, Callback<std::shared_ptr<SoundClip>> done) {
    auto& known = _loaded[name];
    std::shared_ptr<SoundClip> clip = known.lock();
    if (!clip) {
        if (auto bytes = _content->Read("baked/sounds/" + name + ".ogg")) clip = SoundClip::Read(std::move(*bytes));
        known = clip;
        if (clip && clip->Length() < ShortSeconds) _short.push_back(clip);
    }
    done(clip);
}

std::shared_ptr<const AudioManagerSettings> LoadAudioSettings(Content& content) {
    auto settings = std::make_shared<AudioManagerSettings>();
    if (content.Read("audio.json"))
        if (auto special = content.Load<AudioManagerSettings>("audio")) *settings = *special;
    auto index = content.Read("baked/sounds.json");
    auto sounds = index ? ReadJson<Dictionary<std::string, SoundEntry>>(*index) : nullptr;
    if (!sounds) return settings;
    for (const auto& [name, entry] : *sounds) {
        AudioType type = name.starts_with("BGM_")   ? AudioType::BGM
                         : name.starts_with("AMB_") ? AudioType::AMB
                                                    : AudioType::SFX;
        if (settings->Find(type, name)) continue;
        auto& list = type == AudioType::BGM   ? settings->BgmGroupDataList
                     : type == AudioType::AMB ? settings->AmbienceGroupDataList
                                              : settings->SfxGroupDataList;
        list.push_back({.GroupName = name, .Clips = {{.Name = name}}});
    }
    return settings;
}

}  // namespace ZVK
