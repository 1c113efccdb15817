#include "../ErrorLines.h"
#include "engine/Sound.h"

#include <cmath>
#include <thread>

using namespace Engine;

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
    music.SetClip(SoundClip::Read(Hum(0.05)));
    music.Loop = true;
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
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_LT(music.Position(), 0.05f);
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
