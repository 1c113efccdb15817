#include "engine/Sound.h"

#include "engine/Log.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <cmath>
#include <cstring>
#include <deque>
#include <sndfile.h>

namespace Engine {

namespace {
constexpr double LeastAhead = 0.3, MostAhead = 2;  // seconds decoded before they are heard: a slow frame may be long
constexpr int LongestKept = 5;                     // seconds of a clip that stays decoded once it has played
}  // namespace

struct SoundOutput {
    ALCdevice* Device = alcOpenDevice(nullptr);
    ALCcontext* Context = Device ? alcCreateContext(Device, nullptr) : nullptr;

    SoundOutput() { alcMakeContextCurrent(Context); }
    ~SoundOutput() {
        alcMakeContextCurrent(nullptr);
        if (Context) alcDestroyContext(Context);
        if (Device) alcCloseDevice(Device);
    }
    SoundOutput(const SoundOutput&) = delete;

    // There is one for the whole process, as the library wants it.
    static std::shared_ptr<SoundOutput> Open() {
        static std::weak_ptr<SoundOutput> open;
        auto output = open.lock();
        if (!output) open = output = std::make_shared<SoundOutput>();
        return output->Context ? output : nullptr;
    }
};

// A stretch of decoded sound in the card's memory. Several sources may play it at once.
struct SoundChunk {
    std::shared_ptr<SoundOutput> Home;
    int64_t From, Frames;
    ALuint Id = 0;

    SoundChunk(std::shared_ptr<SoundOutput> home, int64_t from, int64_t frames)
        : Home(std::move(home)), From(from), Frames(frames) {
        alGenBuffers(1, &Id);
    }
    ~SoundChunk() { alDeleteBuffers(1, &Id); }
    SoundChunk(const SoundChunk&) = delete;
};

struct SoundDecoder {
    const std::string& Bytes;
    sf_count_t At = 0;
    SF_INFO Info{};
    SNDFILE* File = nullptr;
    int64_t Next = 0;

    explicit SoundDecoder(const std::string& bytes) : Bytes(bytes) {
        SF_VIRTUAL_IO access{[](void* self) { return Get(self).Size(); },
            [](sf_count_t by, int from, void* self) { return Get(self).Seek(by, from); },
            [](void* target, sf_count_t count, void* self) { return Get(self).Take(target, count); }, nullptr,
            [](void* self) { return Get(self).At; }};
        File = sf_open_virtual(&access, SFM_READ, &Info, this);
    }
    ~SoundDecoder() { sf_close(File); }
    SoundDecoder(const SoundDecoder&) = delete;

    static SoundDecoder& Get(void* self) { return *static_cast<SoundDecoder*>(self); }
    sf_count_t Size() const { return static_cast<sf_count_t>(Bytes.size()); }
    sf_count_t Seek(sf_count_t by, int from) {
        sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? At : Size();
        return At = start + std::clamp(by, -start, Size() - start);  // a damaged head may name any place
    }
    sf_count_t Take(void* target, sf_count_t count) {
        count = std::clamp<sf_count_t>(Size() - At, 0, count);
        memcpy(target, Bytes.data() + At, static_cast<size_t>(count));
        At += count;
        return count;
    }

    void Read(SoundChunk& chunk) {
        if (Next != chunk.From) sf_seek(File, chunk.From, SEEK_SET);
        Next = chunk.From + chunk.Frames;
        // What is missing from a damaged file is silence.
        std::vector<float> loud(static_cast<size_t>(chunk.Frames * Info.channels));
        sf_readf_float(File, loud.data(), chunk.Frames);
        std::vector<int16_t> samples(loud.size());
        for (size_t i = 0; i < loud.size(); ++i)
            samples[i] = static_cast<int16_t>(std::clamp(loud[i], -1.0f, 1.0f) * INT16_MAX);
        alBufferData(chunk.Id, Info.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
            static_cast<ALsizei>(samples.size() * sizeof(int16_t)), Info.samplerate);
    }
};

// What a source has of the card while it plays: a place there, and what is queued for it.
struct SoundVoice {
    std::shared_ptr<SoundOutput> Home;
    std::deque<std::shared_ptr<SoundChunk>> Queue;
    int64_t Heard;  // samples of the queue that lie behind
    int64_t Next;   // where the clip goes on after the queue
    std::unique_ptr<SoundDecoder> Decoder;
    ALuint Id = 0;
    int State = AL_INITIAL;

    SoundVoice(std::shared_ptr<SoundOutput> home, int64_t start, int64_t chunkFrames)
        : Home(std::move(home)), Heard(start % chunkFrames), Next(start - Heard) {
        alGenSources(1, &Id);
    }
    ~SoundVoice() { alDeleteSources(1, &Id); }  // which also stops it
    SoundVoice(const SoundVoice&) = delete;

    int Get(ALenum what) const {
        ALint value = 0;
        alGetSourcei(Id, what, &value);
        return value;
    }
    // Asks the card how far it is. It plays on meanwhile, so what lies behind is asked for last: the end of a sound
    // that stops just now would be left, and be played again.
    void Follow() {
        int64_t heard = Get(AL_SAMPLE_OFFSET);
        State = Get(AL_SOURCE_STATE);
        for (int played = Get(AL_BUFFERS_PROCESSED); played > 0; --played) {
            ALuint chunk = 0;
            alSourceUnqueueBuffers(Id, 1, &chunk);
            heard -= Queue.front()->Frames;
            Queue.pop_front();
        }
        if (State == AL_PLAYING && Queue.empty()) State = AL_STOPPED;
        if (State != AL_INITIAL) Heard = State == AL_STOPPED ? 0 : std::max<int64_t>(heard, 0);
    }
    // The sample of the clip that is heard now.
    int64_t Place() const {
        int64_t rest = Heard;
        for (const auto& chunk : Queue) {
            if (rest < chunk->Frames) return chunk->From + rest;
            rest -= chunk->Frames;
        }
        return Next;
    }
    int64_t Ahead() const {
        int64_t ahead = -Heard;
        for (const auto& chunk : Queue) ahead += chunk->Frames;
        return ahead;
    }
    void Add(std::shared_ptr<SoundChunk> chunk) {
        alSourceQueueBuffers(Id, 1, &chunk->Id);
        Next = chunk->From + chunk->Frames;
        Queue.push_back(std::move(chunk));
    }
};

std::shared_ptr<SoundClip> SoundClip::Read(std::string bytes) {
    auto clip = std::make_shared<SoundClip>();
    clip->_bytes = std::move(bytes);
    SoundDecoder decoder(clip->_bytes);
    const SF_INFO& info = decoder.Info;
    bool isRateSound = 4 <= info.samplerate && info.samplerate <= 192'000;
    if (!decoder.File || info.frames <= 0 || !isRateSound || info.channels > 2) return nullptr;
    clip->_rate = info.samplerate;
    clip->_frames = info.frames;
    return clip;
}

std::shared_ptr<SoundChunk> SoundClip::Decode(int64_t from, SoundVoice& voice) {
    auto index = static_cast<size_t>(from / ChunkFrames());
    if (index < _chunks.size()) return _chunks[index];
    if (!voice.Decoder) voice.Decoder = std::make_unique<SoundDecoder>(_bytes);
    auto chunk = std::make_shared<SoundChunk>(voice.Home, from, std::min(ChunkFrames(), _frames - from));
    voice.Decoder->Read(*chunk);
    if (index == _chunks.size() && _frames <= LongestKept * _rate) _chunks.push_back(chunk);
    return chunk;
}

Sound::Sound() {
    if (_clock->IsManual()) return;
    _output = SoundOutput::Open();
    if (!_output) Log::Info("There is no sound card");
}

void Sound::LateTick() {
    std::vector<ALuint> starting;
    for (SoundSource* source : _playing) {
        if (!source->_isPlaying) continue;
        if (!_output)
            source->FollowClock(_clock->Seconds());
        else if (source->FollowCard())
            starting.push_back(source->_voice->Id);
    }
    if (!starting.empty()) alSourcePlayv(static_cast<ALsizei>(starting.size()), starting.data());
    std::erase_if(_playing, [](const SoundSource* source) { return !source->_isPlaying; });
}

void Sound::Pause() {
    for (const SoundSource* source : _playing)
        if (source->_voice) alSourcePause(source->_voice->Id);
}

void Sound::SetMuted(bool isMuted) {
    _isMuted = isMuted;
    if (_output) alListenerf(AL_GAIN, isMuted ? 0.0f : 1.0f);
}

SoundSource::SoundSource(Sound& sound) : _sound(&sound) {}
SoundSource::~SoundSource() {
    if (_sound) std::erase(_sound->_playing, this);
}

void SoundSource::SetClip(std::shared_ptr<SoundClip> clip) {
    Stop();
    _clip = std::move(clip);
}

void SoundSource::Play() {
    if (_isPlaying || !_clip || !_sound) return;
    _isPlaying = true;
    _since = _sound->_clock->Seconds();
    auto& playing = _sound->_playing;
    if (std::find(playing.begin(), playing.end(), this) == playing.end()) playing.push_back(this);
}

void SoundSource::Pause() {
    _isPlaying = false;
    if (_voice) alSourcePause(_voice->Id);
}

void SoundSource::Stop() {
    _isPlaying = false;
    _position = 0;
    _voice.reset();
}

void SoundSource::SetPosition(float seconds) {
    _position = _clip ? std::clamp(seconds, 0.0f, _clip->Length()) : 0;
    _voice.reset();
}

void SoundSource::FollowClock(double now) {
    _position += static_cast<float>(now - _since) * Pitch;
    _since = now;
    if (_position < _clip->Length()) return;
    if (Loop)
        _position = std::fmod(_position, _clip->Length());
    else
        Stop();
}

bool SoundSource::FollowCard() {
    if (!_voice) {
        auto start = static_cast<int64_t>(static_cast<double>(_position) * _clip->_rate);
        _voice =
            std::make_unique<SoundVoice>(_sound->_output, std::min(start, _clip->_frames - 1), _clip->ChunkFrames());
    }
    SoundVoice& voice = *_voice;
    voice.Follow();
    if (voice.State == AL_PLAYING) _position = static_cast<float>(voice.Place()) / static_cast<float>(_clip->_rate);

    double second = _clip->_rate * std::max(1.0, static_cast<double>(Pitch));
    auto isShort = [&](double seconds) { return static_cast<double>(voice.Ahead()) < seconds * second; };
    for (bool isFirst = true; isShort(LeastAhead) || (isFirst && isShort(MostAhead)); isFirst = false) {
        if (voice.Next >= _clip->_frames) {
            if (!Loop) break;
            voice.Next = 0;
        }
        voice.Add(_clip->Decode(voice.Next, voice));
    }
    if (voice.Queue.empty() || !voice.Id) {  // it has ended, or hundreds play already
        Stop();
        return false;
    }
    if (voice.State == AL_INITIAL) alSourcei(voice.Id, AL_SAMPLE_OFFSET, static_cast<ALint>(voice.Heard));
    alSourcef(voice.Id, AL_GAIN, std::max(Volume, 0.0f));
    alSourcef(voice.Id, AL_PITCH, std::max(Pitch, 0.01f));
    return voice.State != AL_PLAYING;
}

}  // namespace Engine
