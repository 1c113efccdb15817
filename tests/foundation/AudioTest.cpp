#include "engine/Application.h"
#include "engine/SdlGraphics.h"
#include "engine/Settings.h"
#include "foundation/AudioManager.h"

#include <cstring>
#include <gtest/gtest.h>

using namespace ZVK;

namespace {

std::shared_ptr<SoundClip> Silence(int seconds) {
    auto size = static_cast<uint32_t>(seconds * 8000);
    std::string wav = "RIFF....WAVEfmt ................data....";
    uint32_t numbers[] = {16, 1 | 1 << 16, 8000, 8000, 1 | 8 << 16};
    uint32_t whole = size + 36;
    std::memcpy(&wav[4], &whole, 4);
    wav.replace(16, 20, reinterpret_cast<const char*>(numbers), 20);
    wav.replace(36, 8, "data....");
    std::memcpy(&wav[40], &size, 4);
    return SoundClip::Read(wav.substr(0, 44) + std::string(size, '\x80'));
}

// Clips named by their length in seconds. Those that begin with "late" wait until they are let go.
struct ClipShelf : Service, IClipLoader {
    std::vector<std::pair<Callback<std::shared_ptr<SoundClip>>, std::shared_ptr<SoundClip>>> Waiting;
    void Load(const std::string& asset, Callback<std::shared_ptr<SoundClip>> done) override {
        bool isLate = asset.starts_with("late");
        int seconds = std::atoi(asset.c_str() + (isLate ? 4 : 0));
        auto clip = seconds ? Silence(seconds) : nullptr;
        if (isLate)
            Waiting.emplace_back(done, clip);
        else
            done(clip);
    }
    void Deliver() {
        for (auto& [done, clip] : std::exchange(Waiting, {})) done(clip);
    }
};

struct AudioTest : testing::Test {
    static AudioGroupData Group(
        std::string name, PlayAudioType type, std::vector<std::string> clips, std::vector<std::string> layer = {}) {
        AudioGroupData group{.GroupName = std::move(name), .PlayAudioType = type};
        for (auto& clip : clips) group.Clips.push_back({.Name = clip});
        for (auto& clip : layer) group.LayerClips.push_back({.Name = clip});
        return group;
    }
    Application App{{.Device = std::make_shared<SdlGraphics>(72, 128), .Install = [](Container& container) {
                         using enum PlayAudioType;
                         auto settings = std::make_shared<AudioManagerSettings>();
                         settings->BgmGroupDataList = {Group("one", INDEX, {"100"}),
                             Group("row", SEQUENCE, {"60", "40"}), Group("intro", LOOPLAST, {"30", "60"}),
                             Group("alone", SEQUENCE, {"5"}), Group("two tracks", INDEX, {"50"}, {"50"}),
                             Group("late", INDEX, {"late20"})};
                         settings->SfxGroupDataList = {Group("hit", INDEX, {"1"}), Group("late hit", INDEX, {"late1"}),
                             Group("broken", INDEX, {"none"})};
                         settings->AmbienceGroupDataList = {Group("wind", SEQUENCE, {"3", "4"})};
                         container.BindInstance(std::shared_ptr<const AudioManagerSettings>(settings));
                         container.Bind<ClipShelf, IClipLoader>();
                         container.Bind<AudioManager, IAudioManager>();
                     }}};
    IAudioManager& Audio = App.Get<IAudioManager>();
    Settings& Stored = App.Get<Settings>();
};

TEST_F(AudioTest, MusicBeginsAnywhereInItsClipsAndGoesOnFromWhereItWasStopped) {
    struct Case {
        std::string Name;
        float StartAt, Wait, Expected;
    };
    for (const Case& c : std::vector<Case>{
             {"one", 250, 0, 50},                        // round and round
             {"row", 75, 0, 75},                         // 15 s into the second clip
             {"row", 75, 30, 5},                         // which is followed by the first
             {"intro", 50, 10, 60},                      // the intro is over for good
             {"intro", 0, 31, 31},                       // and is followed by the loop
             {"intro", 50, 50, 40}, {"alone", 0, 7, 2},  // follows itself
         }) {
        Audio.PlayBgm(c.Name, c.StartAt, 0);
        App.Run(c.Wait, 0.05);
        EXPECT_NEAR(App.Get<AudioManager>().BgmPosition(), c.Expected, 0.2) << c.Name << " from " << c.StartAt;
        Audio.StopBgm(0);
        App.Run(0.1, 0.05);
    }
    Audio.PlayBgm("one", 42.5f, 0);
    Audio.PlayBgm("none", -1, 0);  // silence
    EXPECT_EQ(App.Get<AudioManager>().BgmPosition(), 0);
    Audio.PlayBgm("one", -1, 0);
    EXPECT_NEAR(App.Get<AudioManager>().BgmPosition(), 42.5f, 0.1);
}

TEST_F(AudioTest, MusicStoppedWhileItsClipIsOnTheWayNeverStarts) {
    Audio.PlayBgm("late", 0, 1);
    App.Run(0.1);
    Audio.StopBgm(1);
    App.Get<ClipShelf>().Deliver();
    App.Run(3);
    EXPECT_EQ(App.Get<AudioManager>().SoundsPlaying(), 0u);
}

TEST_F(AudioTest, AmbienceBeginsWhileItsLaterClipsAreOnTheWay) {
    GlobalVolume volume(Stored);
    std::minstd_rand random;
    std::vector<std::unique_ptr<SoundSource>> sources;
    AudioTools tools{App.Get<Sound>(), App.Get<ClipShelf>(), volume, random, sources};
    AudioGroupData data = Group("wind", PlayAudioType::SEQUENCE, {"1", "late2"});
    TrackGroupObject wind(data, AudioType::AMB, tools);
    auto positionAfter = [&](double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.05) {
            App.Run(0.05, 0.05);
            wind.Step(0.05f);
        }
        return wind.CurrentTime();
    };
    wind.Play(1, 0, 0);
    EXPECT_NEAR(positionAfter(0.5), 0.5, 0.2);
    EXPECT_EQ(positionAfter(2), 1);  // the second has its turn, and isn't there yet
    App.Get<ClipShelf>().Deliver();
    EXPECT_NEAR(positionAfter(1), 2, 0.2);
    wind.End();
}

TEST_F(AudioTest, EffectsSoundBesideEachOtherAndEndByThemselves) {
    auto count = [this] { return App.Get<AudioManager>().SoundsPlaying(); };
    Audio.PlaySfx("hit");
    Audio.PlaySfx("hit");  // once in a frame
    App.Run(0.05);
    Audio.PlaySfx("hit");
    Audio.PlaySfxSingle("hit");
    Audio.PlaySfx("broken");
    EXPECT_EQ(count(), 3u);
    App.Run(0.1);
    EXPECT_EQ(count(), 2u);
    App.Run(1.2);
    EXPECT_EQ(count(), 0u);
    Audio.SetBlockSFXAudio(true);
    Audio.PlaySfx("hit");
    EXPECT_EQ(count(), 0u);
    Audio.SetBlockSFXAudio(false);
    Audio.PlaySfx("late hit");
    App.Run(0.6);
    App.Get<ClipShelf>().Deliver();  // too late to mean anything
    App.Run(0.1);
    EXPECT_EQ(count(), 0u);
}

TEST_F(AudioTest, VolumesAreKeptAndFadesReachTheirEnd) {
    Audio.ChangeSfxVolumes(0.5f);
    EXPECT_EQ(Stored.GetFloat("sfxvol"), 0.5f);
    AudioVolume volume;
    volume.Fade(1, 2);
    volume.Step(1);  // a long frame
    EXPECT_FLOAT_EQ(volume.CurrentVolume(), 0.1f);
    for (int i = 0; i < 20; ++i) volume.Step(0.1f);
    EXPECT_EQ(volume.CurrentVolume(), 1);
}

}  // namespace
