#include "../ErrorLines.h"
#include "engine/Sound.h"

#include <AL/al.h>
#include <cmath>
#include <dlfcn.h>
#include <thread>

using namespace Engine;

// Note how loud it is what the card gets.
static int loudest = 0;
static float lastVolume = 0;
extern "C" void alBufferData(ALuint buffer, ALenum format, const void* data, ALsizei size, ALsizei rate) {
    auto samples = static_cast<const int16_t*>(data);
    for (int i = 0; buffer && i < size / 2; ++i) loudest = std::max<int>(loudest, samples[i]);
    reinterpret_cast<decltype(&alBufferData)>(dlsym(RTLD_NEXT, "alBufferData"))(buffer, format, data, size, rate);
}
extern "C" void alSourcef(ALuint source, ALenum parameter, ALfloat value) {
    if (parameter == AL_GAIN) lastVolume = value;
    reinterpret_cast<decltype(&alSourcef)>(dlsym(RTLD_NEXT, "alSourcef"))(source, parameter, value);
}

namespace {

// A WAV file with a hum of that length.
std::string Hum(double seconds, int channels = 1) {
    constexpr uint32_t rate = 8000;
    std::string samples;
    for (uint32_t i = 0; i < rate * seconds; ++i)
        samples.append(static_cast<size_t>(channels), static_cast<uint8_t>(128 + 60 * std::sin(i * 0.3)));
    auto number = [](uint32_t value, size_t size = 4) {
        return std::string(reinterpret_cast<const char*>(&value), size);
    };
    auto count = static_cast<uint32_t>(channels);
    std::string format =
        number(1, 2) + number(count, 2) + number(rate) + number(rate * count) + number(count, 2) + number(8, 2);
    std::string body =
        "WAVEfmt " + number(16) + format + "data" + number(static_cast<uint32_t>(samples.size())) + samples;
    return "RIFF" + number(static_cast<uint32_t>(body.size())) + body;
}

TEST(Sound, TimePassesByAClockThatIsMovedByHand) {
    auto services = std::make_shared<Container>();
    services->Bind<ManualClock, Clock>();
    services->Bind<Sound>();
    Sound& sound = *services->Find<Sound>();
    auto clip = SoundClip::Read(Hum(2));
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Length(), 2);
    SoundSource effect(sound), music(sound);
    auto wait = [&](double seconds) {
        services->Find<ManualClock>()->Advance(TimeSpan::FromSeconds(seconds));
        sound.LateTick();
    };
    effect.SetClip(clip);
    effect.SetPosition(0.5f);
    effect.Play();
    music.SetClip(clip);
    music.Loop = true;
    music.Play();
    wait(1.25);
    EXPECT_EQ(effect.Position(), 1.75f);
    effect.Pause();
    wait(10);
    EXPECT_FALSE(effect.IsPlaying());
    EXPECT_EQ(effect.Position(), 1.75f);
    EXPECT_EQ(music.Position(), 1.25f);
    effect.Play();
    effect.Pitch = 0.5f;
    wait(0.25);
    EXPECT_TRUE(effect.IsPlaying());
    wait(0.25);
    EXPECT_FALSE(effect.IsPlaying());
    EXPECT_EQ(effect.Position(), 0);
    EXPECT_TRUE(music.IsPlaying());
}

// In real time, on the card that is always there and that nobody hears.
TEST(Sound, ACardPlaysClipsToTheirEnd) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    auto services = std::make_shared<Container>();
    services->Bind<Clock>();
    services->Bind<Sound>();
    Sound& sound = *services->Find<Sound>();
    SoundSource effect(sound), music(sound);
    effect.SetClip(SoundClip::Read(Hum(0.6, 2)));
    effect.SetPosition(0.4f);
    effect.Play();
    music.SetClip(SoundClip::Read(Hum(0.3)));
    music.Loop = true;
    music.Pitch = 4;
    music.Volume = 0.25f;
    music.Play();
    float last = 0;
    for (int frame = 0; frame < 2000 && effect.IsPlaying(); ++frame) {
        sound.LateTick();
        if (!effect.IsPlaying()) break;
        EXPECT_GE(effect.Position(), std::max(last, 0.4f));
        last = effect.Position();
        if (frame == 1) {  // nothing is missed while the window is hidden
            sound.Pause();
            std::this_thread::sleep_for(std::chrono::milliseconds(400));
            sound.LateTick();
            sound.LateTick();
            EXPECT_TRUE(effect.IsPlaying());
            EXPECT_LT(effect.Position(), last + 0.1f);
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_FALSE(effect.IsPlaying());
    EXPECT_GE(last, 0.4f);
    EXPECT_GT(loudest, INT16_MAX / 3);
    EXPECT_EQ(lastVolume, 0.25f);  // the music's
    effect.Play();
    sound.LateTick();
    EXPECT_TRUE(effect.IsPlaying()) << "it can be heard again";
    for (int frame = 0; frame < 400 && music.Position() >= 0.25f; ++frame) {  // its last piece
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        sound.LateTick();
    }
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_LT(music.Position(), 0.25f) << "it begins again";
}

TEST(Sound, WhatIsNoSoundIsNoClip) {
    for (std::string bytes : {std::string(), std::string("OggS"), Hum(0), Hum(1, 6)})
        EXPECT_FALSE(SoundClip::Read(bytes));
    EXPECT_TRUE(SoundClip::Read(Hum(1).substr(0, 3000))) << "a damaged end";
}

TEST(Sound, ADamagedHeadLeadsNoFurtherThanTheFile) {
    std::string hum = Hum(0.1), none(15, 0);
    EXPECT_TRUE(SoundClip::Read(
        "RF64\xff\xff\xff\xffWAVEds64\x1c" + none.substr(0, 3) + none + '\xf0' + none.substr(0, 12) + hum.substr(12)))
        << "its length is far below 0";
    hum[27] = 1;
    EXPECT_FALSE(SoundClip::Read(hum)) << "16,785,216 samples a second";
}

}  // namespace
