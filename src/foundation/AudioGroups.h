#pragma once

#include "engine/Event.h"
#include "engine/Sound.h"
#include "foundation/AudioSettings.h"

#include <deque>
#include <memory>
#include <optional>
#include <random>
#include <string>
#include <vector>

// The groups of sounds that are playing. The audio manager makes one for each time something is played, and asks it for
// its next step every frame.

namespace Engine {
class Settings;
}

namespace ZVK {

using namespace Engine;

// Brings the clips. Those that are there already answer within the call; one that can't be had answers with null.
struct IClipLoader {
    virtual ~IClipLoader() = default;
    virtual void Load(const std::string& name, Callback<std::shared_ptr<SoundClip>> done) = 0;
};

// The player's volumes, kept on the device.
class GlobalVolume : public Owner {
public:
    explicit GlobalVolume(Settings& settings);
    float Get(AudioType type) const { return _volumes[static_cast<size_t>(type)]; }
    void Set(AudioType type, float volume);
    Event<> OnSfxVolumeChanged;

private:
    Settings& _settings;
    float _volumes[3];
};

// A volume on its way to another. Long frames count as 0.2 s, so that none skips a fade.
class AudioVolume {
public:
    float CurrentVolume() const { return _curVolume; }
    float TargetVolume() const { return _targetVolume; }
    void Fade(float volume, float fadeTime);
    void Step(float unscaledSeconds);

private:
    float _curVolume = 0, _targetVolume = 0, _fadeSpeed = 0;
    bool _isFading = false;
};

// What the groups take from the manager. Sources are used again and again.
struct AudioTools {
    Sound& Card;
    IClipLoader& Clips;
    GlobalVolume& Volume;
    std::minstd_rand& Random;
    std::vector<std::unique_ptr<SoundSource>>& FreeSources;

    std::unique_ptr<SoundSource> TakeSource();
    void GiveBack(std::unique_ptr<SoundSource> source);
};

class AudioGroupObject : public Owner {
public:
    const std::string& Name() const { return _data.GroupName; }
    virtual void Step(float unscaledSeconds) = 0;
    virtual bool IsDone() const = 0;
    virtual void End() = 0;  // gives its sources back

protected:
    AudioGroupObject(const AudioGroupData& data, AudioTools& tools) : _data(data), _tools(tools) {}

    const AudioGroupData& _data;
    AudioTools& _tools;
};

// Music and ambience: long pieces that fade in and out and follow each other, music with a second track beside the
// first.
class TrackGroupObject : public AudioGroupObject {
public:
    TrackGroupObject(const AudioGroupData& data, AudioType type, AudioTools& tools)
        : AudioGroupObject(data, tools), _type(type) {}

    void Play(float volume, float startAt, float fadeTime);
    void Stop(float fadeTime);
    void Fade(float volume, float fadeTime);
    void PlayMultiTrack(bool isOn, float fadeTime);
    float CurrentTime() const;

    void Step(float unscaledSeconds) override;
    bool IsDone() const override;
    void End() override;

private:
    struct Track {
        size_t Idx;
        const AudioData* Data;
        std::unique_ptr<SoundSource> Source;
        bool IsLooping, IsLayer;
        bool IsStopping = false, IsMissing = false;
        bool HasCome() const { return IsMissing || Source->Clip(); }
    };
    using TrackPointer = std::shared_ptr<Track>;

    void Prepare(const std::vector<AudioData>& clips, bool isLayer);
    TrackPointer MakeTrack(const std::vector<AudioData>& clips, size_t index, bool isLooping, bool isLayer);
    bool IsReady() const;
    void RealPlay();
    void SkipTo(float& startAt);
    void PlayTrack(Track& track, float startAt);
    float VolumeOf(const Track& track) const;
    void Follow(const TrackPointer& finished);

    AudioType _type;
    std::vector<TrackPointer> _tracks, _playingList;  // all, and those whose turn it is
    std::deque<TrackPointer> _queue, _layerQueue;
    std::vector<float> _clipLengths;
    AudioVolume _volume, _layerVolume;
    struct Start {
        float Volume, At, FadeTime;
    };
    std::optional<Start> _pendingStart;
    bool _started = false, _isMultiTrackPlaying = false;
};

// One effect, once.
class SfxGroupObject : public AudioGroupObject {
public:
    SfxGroupObject(const AudioGroupData& data, AudioTools& tools);
    void Play();
    bool IsNew() const { return _isNew; }  // begun in this very frame
    void Step(float unscaledSeconds) override;
    bool IsDone() const override;
    void End() override;

private:
    void Start(std::shared_ptr<SoundClip> clip);

    const AudioData* _clip = nullptr;
    std::unique_ptr<SoundSource> _source;  // once it has begun
    float _waited = 0;
    bool _isNew = true, _isGivenUp = false;
};

}  // namespace ZVK
