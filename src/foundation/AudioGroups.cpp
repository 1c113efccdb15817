#include "foundation/AudioGroups.h"

#include "engine/Settings.h"

#include <algorithm>
#include <cmath>

namespace ZVK {

namespace {

constexpr const char* volumeKeys[] = {"bgmvol", "sfxvol", "ambvol"};

}  // namespace

// ---- Volumes

GlobalVolume::GlobalVolume(Settings& settings) : _settings(settings) {
    for (size_t i = 0; i < 3; ++i) _volumes[i] = settings.GetFloat(volumeKeys[i], 1);
}

void GlobalVolume::Set(AudioType type, float volume) {
    _volumes[static_cast<size_t>(type)] = volume;
    _settings.SetFloat(volumeKeys[static_cast<size_t>(type)], volume);
    if (type == AudioType::SFX) OnSfxVolumeChanged();
}

void AudioVolume::Fade(float volume, float fadeTime) {
    _targetVolume = volume;
    _isFading = fadeTime > 0;
    if (_isFading)
        _fadeSpeed = (volume - _curVolume) / fadeTime;
    else
        _curVolume = volume;
}

void AudioVolume::Step(float unscaledSeconds) {
    if (!_isFading) return;
    _curVolume += _fadeSpeed * std::min(unscaledSeconds, 0.2f);
    if (_fadeSpeed > 0 ? _curVolume < _targetVolume : _curVolume > _targetVolume) return;
    _curVolume = _targetVolume;
    _isFading = false;
}

// ---- Sources

std::unique_ptr<SoundSource> AudioTools::TakeSource() {
    if (FreeSources.empty()) return std::make_unique<SoundSource>(Card);
    std::unique_ptr<SoundSource> source = std::move(FreeSources.back());
    FreeSources.pop_back();
    source->Pitch = 1;
    return source;
}

void AudioTools::GiveBack(std::unique_ptr<SoundSource> source) {
    if (!source) return;
    source->SetClip(nullptr);
    FreeSources.push_back(std::move(source));
}

// ---- What is drawn anew each time

float AudioData::DrawPitch(std::minstd_rand& random) const {
    return RandomPitch ? std::uniform_real_distribution<float>(MinRandomPitch, MaxRandomPitch)(random) : 1;
}

const AudioData* AudioGroupData::PickClip(const std::vector<AudioData>& clips, std::minstd_rand& random) const {
    if (clips.empty()) return nullptr;
    auto index = PlayAudioType == PlayAudioType::RANDOM
                     ? std::uniform_int_distribution<size_t>(0, clips.size() - 1)(random)
                     : static_cast<size_t>(std::max(PlayAudioIndex, 0));
    return index < clips.size() ? &clips[index] : nullptr;
}

// ---- Music and ambience

void TrackGroupObject::Play(float volume, float startAt, float fadeTime) {
    _pendingStart = {volume, startAt, fadeTime};
    _clipLengths.resize(_data.Clips.size());
    Prepare(_data.Clips, false);
    if (!_data.LayerClips.empty()) Prepare(_data.LayerClips, true);
    if (IsReady()) RealPlay();
}

void TrackGroupObject::Prepare(const std::vector<AudioData>& clips, bool isLayer) {
    if (clips.empty()) return;
    bool isOne = _data.PlayAudioType == PlayAudioType::INDEX || _data.PlayAudioType == PlayAudioType::RANDOM;
    if (isOne) {
        if (const AudioData* clip = _data.PickClip(clips, _tools.Random))
            _playingList.push_back(MakeTrack(clips, static_cast<size_t>(clip - clips.data()), true, isLayer));
        return;
    }
    for (size_t i = 0; i < clips.size(); ++i) {
        bool isLast = i + 1 == clips.size() && _data.PlayAudioType == PlayAudioType::LOOPLAST;
        (isLayer ? _layerQueue : _queue).push_back(MakeTrack(clips, i, isLast, isLayer));
    }
}

TrackGroupObject::TrackPointer TrackGroupObject::MakeTrack(
    const std::vector<AudioData>& clips, size_t index, bool isLooping, bool isLayer) {
    const AudioData& data = clips[index];
    auto track = std::make_shared<Track>(Track{index, &data, _tools.TakeSource(), isLooping, isLayer});
    _tracks.push_back(track);
    // A clip that comes after the group has ended is dropped, since the callback ends with it.
    _tools.Clips.Load(data.Name, On([this, track](std::shared_ptr<SoundClip> clip) {
        track->IsMissing = !clip;
        if (!clip || !track->Source) return;
        if (track->Idx < _clipLengths.size()) _clipLengths[track->Idx] = clip->Length();
        track->Source->SetClip(std::move(clip));
        bool isItsTurn = _started && !track->IsStopping && std::ranges::find(_playingList, track) != _playingList.end();
        if (isItsTurn) PlayTrack(*track, 0);
    }));
    return track;
}

bool TrackGroupObject::IsReady() const {
    auto hasCome = [](const TrackPointer& track) { return track->HasCome(); };
    // Ambience begins with its first clip, while the others are still on their way.
    if (_type == AudioType::AMB && !_queue.empty()) return hasCome(_queue.front());
    return std::all_of(_playingList.begin(), _playingList.end(), hasCome) &&
           std::all_of(_queue.begin(), _queue.end(), hasCome) &&
           std::all_of(_layerQueue.begin(), _layerQueue.end(), hasCome);
}

void TrackGroupObject::RealPlay() {
    Start start = *std::exchange(_pendingStart, std::nullopt);
    _volume.Fade(start.Volume, start.FadeTime);
    SkipTo(start.At);
    for (const TrackPointer& track : _playingList) PlayTrack(*track, start.At);
    _started = true;
}

// Finds the clip that plays at this position of the whole, and the position in it.
void TrackGroupObject::SkipTo(float& startAt) {
    auto lengthOf = [this](const Track& track) { return _clipLengths[track.Idx]; };
    if (!_playingList.empty()) {
        float length = lengthOf(*_playingList.front());
        startAt = length > 0 ? std::fmod(startAt, length) : 0;
        return;
    }
    auto take = [](std::deque<TrackPointer>& queue) {
        TrackPointer track = queue.empty() ? nullptr : queue.front();
        if (track) queue.pop_front();
        return track;
    };
    if (_data.PlayAudioType == PlayAudioType::SEQUENCE) {
        float all = 0;
        for (const TrackPointer& track : _queue) all += lengthOf(*track);
        if (all > 0) startAt = std::fmod(startAt, all);
    }
    for (size_t left = _queue.size(); left > 0; --left) {
        TrackPointer track = take(_queue), layer = take(_layerQueue);
        float length = lengthOf(*track);
        if (startAt <= length || left == 1) {
            if (length > 0 && startAt > length) startAt = std::fmod(startAt, length);
            _playingList.push_back(track);
            if (layer) _playingList.push_back(layer);
            return;
        }
        startAt -= length;
        if (_data.PlayAudioType != PlayAudioType::SEQUENCE) continue;
        _queue.push_back(track);
        if (layer) _layerQueue.push_back(layer);
    }
}

float TrackGroupObject::VolumeOf(const Track& track) const {
    const AudioVolume& volume = track.IsLayer ? _layerVolume : _volume;
    return _tools.Volume.Get(_type) * volume.CurrentVolume() * track.Data->Volume;
}

void TrackGroupObject::PlayTrack(Track& track, float startAt) {
    track.Source->Loop = track.IsLooping;
    track.Source->SetPosition(startAt);
    track.Source->Volume = VolumeOf(track);
    track.Source->Play();
}

void TrackGroupObject::Step(float unscaledSeconds) {
    if (!_started) {
        if (_pendingStart && IsReady()) RealPlay();
        return;
    }
    _volume.Step(unscaledSeconds);
    _layerVolume.Step(unscaledSeconds);
    std::vector<TrackPointer> finished;
    for (const TrackPointer& track : _playingList) {
        track->Source->Volume = VolumeOf(*track);
        if (track->IsStopping && track->Source->Volume == 0) track->Source->Stop();
        bool hasEnded = track->HasCome() && !track->Source->IsPlaying();
        if (!track->IsStopping && !track->IsLooping && hasEnded) finished.push_back(track);
    }
    for (const TrackPointer& track : finished) Follow(track);
}

// The next clip of the row takes the place of one that has ended.
void TrackGroupObject::Follow(const TrackPointer& finished) {
    std::erase(_playingList, finished);
    auto& queue = finished->IsLayer ? _layerQueue : _queue;
    if (_data.PlayAudioType == PlayAudioType::SEQUENCE) queue.push_back(finished);
    if (queue.empty()) return;
    TrackPointer next = queue.front();
    queue.pop_front();
    _playingList.push_back(next);
    PlayTrack(*next, 0);
}

void TrackGroupObject::Stop(float fadeTime) {
    _pendingStart.reset();
    _volume.Fade(0, fadeTime);
    _layerVolume.Fade(0, fadeTime);
    for (const TrackPointer& track : _playingList) track->IsStopping = true;
}

void TrackGroupObject::Fade(float volume, float fadeTime) {
    _volume.Fade(volume, fadeTime);
    if (_isMultiTrackPlaying) _layerVolume.Fade(volume, fadeTime);
}

void TrackGroupObject::PlayMultiTrack(bool isOn, float fadeTime) {
    if (_data.LayerClips.empty() || isOn == _isMultiTrackPlaying) return;
    _isMultiTrackPlaying = isOn;
    // Before the start, what the group is about to fade to.
    float target = _pendingStart ? _pendingStart->Volume : _volume.TargetVolume();
    _layerVolume.Fade(isOn ? target : 0, fadeTime);
}

float TrackGroupObject::CurrentTime() const {
    if (_playingList.empty()) return 0;
    const Track& first = *_playingList.front();
    float time = first.Source->Position();
    if (_data.PlayAudioType == PlayAudioType::SEQUENCE || _data.PlayAudioType == PlayAudioType::LOOPLAST)
        for (size_t i = 0; i < first.Idx; ++i) time += _clipLengths[i];
    return time;
}

bool TrackGroupObject::IsDone() const {
    return std::none_of(
        _playingList.begin(), _playingList.end(), [](const TrackPointer& track) { return track->Source->IsPlaying(); });
}

void TrackGroupObject::End() {
    EndLife();
    for (const TrackPointer& track : _tracks) _tools.GiveBack(std::move(track->Source));
    _playingList.clear();
}

// ---- Effects

SfxGroupObject::SfxGroupObject(const AudioGroupData& data, AudioTools& tools) : AudioGroupObject(data, tools) {
    tools.Volume.OnSfxVolumeChanged.Add(On([this] {
        if (_source) _source->Volume = _tools.Volume.Get(AudioType::SFX) * _clip->Volume;
    }));
}

void SfxGroupObject::Play() {
    _clip = _data.PickClip(_data.Clips, _tools.Random);
    _isGivenUp = !_clip;
    if (_isGivenUp) return;
    _tools.Clips.Load(_clip->Name, On(&SfxGroupObject::Start));
}

void SfxGroupObject::Start(std::shared_ptr<SoundClip> clip) {
    // An effect that comes late says something that isn't true any more.
    _isGivenUp = !clip || _waited > 0.5f;
    if (_isGivenUp) return;
    _source = _tools.TakeSource();
    _source->SetClip(std::move(clip));
    _source->Loop = false;
    _source->SetPosition(0);
    _source->Volume = _tools.Volume.Get(AudioType::SFX) * _clip->Volume;
    _source->Pitch = _clip->DrawPitch(_tools.Random);
    _source->Play();
}

void SfxGroupObject::Step(float unscaledSeconds) {
    _isNew = false;
    _waited += unscaledSeconds;
}
bool SfxGroupObject::IsDone() const { return _isGivenUp || (_source && !_source->IsPlaying()); }
void SfxGroupObject::End() {
    EndLife();
    _tools.GiveBack(std::move(_source));
}

}  // namespace ZVK
