#pragma once

#include "engine/Clock.h"
#include "engine/Container.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

struct SoundChunk;
struct SoundDecoder;
struct SoundOutput;
struct SoundVoice;

// A piece of music or an effect, kept as it came from its file (Ogg Vorbis, WAV, FLAC) and decoded while it plays, so
// that neither loading nor playing holds up a frame.
class SoundClip {
public:
    // Null when the bytes are no sound.
    static std::shared_ptr<SoundClip> Read(std::string bytes);

    float Length() const { return static_cast<float>(_frames) / static_cast<float>(_rate); }

private:
    friend class SoundSource;
    friend struct SoundDecoder;
    int64_t ChunkFrames() const { return _rate / 4; }
    std::shared_ptr<SoundChunk> Decode(int64_t from, SoundVoice& voice);

    std::string _bytes;
    int _rate = 0;
    int64_t _frames = 0;                               // samples, counted per channel
    std::vector<std::shared_ptr<SoundChunk>> _chunks;  // what is decoded of a short clip, for the next time
};

class SoundSource;

// The sound card. Where there is none, or a clock that is moved by hand, nothing is heard, but whatever plays still
// comes to its end.
class Sound : public Service, public ILateTickable {
public:
    Sound();

    // All that was told to play in a frame starts here, together.
    void LateTick() override;
    // Silence until the next frame, however late that comes.
    void Pause();
    // Everything plays on, unheard.
    void SetMuted(bool isMuted);
    bool IsMuted() const { return _isMuted; }

private:
    friend class SoundSource;
    Inject<Clock> _clock;
    std::shared_ptr<SoundOutput> _output;  // null when nothing is heard
    std::vector<SoundSource*> _playing;
    bool _isMuted = false;
};

// Plays one clip at a time. Whoever owns it may end it, or outlive the sound card, at any time.
class SoundSource {
public:
    explicit SoundSource(Sound& sound);
    ~SoundSource();
    SoundSource(const SoundSource&) = delete;

    const std::shared_ptr<SoundClip>& Clip() const { return _clip; }
    void SetClip(std::shared_ptr<SoundClip> clip);  // stops the one before
    // Begins at the present position, and again at 0 once the clip has ended.
    void Play();
    void Pause();
    void Stop();
    bool IsPlaying() const { return _isPlaying; }

    // In seconds, as of the last frame.
    float Position() const { return _position; }
    void SetPosition(float seconds);

    bool Loop = false;
    float Volume = 1, Pitch = 1;

private:
    friend class Sound;
    void FollowClock(double now);
    bool FollowCard();  // whether the card must be told to play

    Ref<Sound> _sound;
    std::shared_ptr<SoundClip> _clip;
    std::unique_ptr<SoundVoice> _voice;  // while it uses the card
    float _position = 0;
    double _since = 0;
    bool _isPlaying = false;
};

}  // namespace Engine
