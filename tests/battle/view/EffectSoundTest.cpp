#include "../../ErrorLines.h"
#include "battle/view/VFXAnimationHandler.h"
#include "engine/Application.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/Sound.h"
#include "foundation/AudioGroups.h"
#include "shell/Modules.h"

using namespace ZVK;

namespace {

struct Shelf : Service, IClipLoader {
    void Load(const std::string& asset, Callback<std::shared_ptr<SoundClip>> onLoaded) override {
        Asked += asset + " ";
        Last = std::move(onLoaded);
    }
    std::string Asked;
    Callback<std::shared_ptr<SoundClip>> Last;
};

}  // namespace

TEST(EffectSounds, FollowTheRulesOfTheirGroups) {
    auto sounds = std::make_shared<AudioManagerSettings>();
    AudioData blow{.Name = "Blow2", .RandomPitch = true, .MinRandomPitch = 0.9f, .MaxRandomPitch = 1.1f};
    sounds->SfxGroupDataList = {{.GroupName = "SFX_Blow", .PlayAudioIndex = 1, .Clips = {{.Name = "Blow1"}, blow}}};
    Application app{{.Device = std::make_shared<SdlGraphics>(72, 128),
        .Install =
            [sounds](Container& container) {
                container.BindInstance<const AudioManagerSettings>(sounds);
                container.Bind<Shelf, IClipLoader>();
            },
        .AddTables = [](Layouts& layouts) { AddModules(layouts); }}};
    SceneObject* effect = app.Get<Layouts>().BuildText("effect", R"({ "name": "Effect", "VFXAudioHandler": {
        "_sfxAnimData": [ { "SfxName": "Hit", "Clip": "SFX_Blow" }, { "SfxName": "End", "Clip": "SFX_Alone" } ] } })",
        app.Get<Scenes>().Lasting().AddRoot("Root"));
    for (const char* name : {"Hit", "End", "Nothing"}) effect->Get<Battle::VFXAudioHandler>()->PlaySfxByName(name);
    EXPECT_EQ(app.Get<Shelf>().Asked, "Blow2 SFX_Alone ");

    // What is stopped before it has been loaded stays silent.
    auto clip = std::make_shared<SoundClip>();
    for (bool isStopped : {true, false}) {
        effect->Get<Battle::VFXAudioHandler>()->PlaySfxByName("End");
        if (isStopped) effect->Get<Battle::VFXAudioHandler>()->StopSfx();
        app.Get<Shelf>().Last(clip);
        EXPECT_EQ(clip.use_count() == 1, isStopped);
    }

    // A new pitch each time.
    std::minstd_rand random(1);
    float first = blow.DrawPitch(random), second = blow.DrawPitch(random);
    EXPECT_NE(first, second);
    EXPECT_TRUE(first > 0.9f && first < 1.1f) << first;
}
