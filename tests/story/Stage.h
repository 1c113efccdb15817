#pragma once

#include "../ErrorLines.h"
#include "engine/Layouts.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "foundation/IAudioManager.h"
#include "records/Records.h"
#include "records/UrlPresets.h"
#include "shell/GameInstaller.h"
#include "shell/Modules.h"
#include "story/novel/FlowchartManager.h"
#include "story/novel/VnCommands.h"

#include <gtest/gtest.h>

namespace ZVK {

// Writes down what a story wants to hear.
struct FakeAudio : Service, IAudioManager {
    std::string Heard, Saved;
    void PreloadBgm(const std::vector<std::string>&) override {}
    void PlayBgm(std::string_view name, float, float) override { Note("play ", name); }
    void PlayBgm(std::string_view name, float, float, BGMAudioType type) override {
        Note(type == BGMAudioType::CALM ? "calm " : "intense ", name);
    }
    void FadeBgmVolume(std::string_view name, float, float) override { Note("volume ", name); }
    void StopBgm(float) override { Note("stop", ""); }
    void StartBgmIntense(float) override { Note("to intense", ""); }
    void StartBgmCalm(float) override { Note("to calm", ""); }
    void PlaySfx(std::string_view) override {}
    void PlaySfxSingle(std::string_view) override {}
    void PlaySfxLowPrio(std::string_view) override {}
    void SetBlockSFXAudio(bool) override {}
    void PlayAmbience(std::string_view, float) override {}
    void StopAmbience(float) override { Note("silence", ""); }
    float BgmVolume() const override { return 1; }
    float SfxVolume() const override { return 1; }
    float AmbVolume() const override { return 1; }
    void ChangeBgmVolumes(float) override {}
    void ChangeSfxVolumes(float) override {}
    void ChangeAmbVolumes(float) override {}
    void SaveBgm(std::string_view name) override { Saved = name; }
    std::string GetSavedBgm() const override { return Saved; }
    void ContinueBgm() override {}

private:
    void Note(std::string_view what, std::string_view name) { Heard += std::string(what) + std::string(name) + "; "; }
};

// A client without a server, on an empty stage, with the test's own sets beside the game's.
struct Theatre : testing::Test {
    std::shared_ptr<FakeAudio> Audio = std::make_shared<FakeAudio>();
    Application App{{
        .Device = std::make_shared<SdlGraphics>(180, 320),
        .ContentFolders = {SOURCE_DIR "/tests/story/assets", SOURCE_DIR "/assets"},
        .Install =
            [this](Container& container) {
                AddRecords();
                AddStoryCommands();
                auto nowhere = std::make_shared<ServerUrlPreset>();
                nowhere->RootUrl = "http://127.0.0.1:1/";
                container.BindInstance<const ServerUrlPreset>(nowhere);
                container.BindInstance<FakeAudio, IAudioManager>(Audio);
                InstallGame(container);
            },
        .AddTables = [](Layouts& layouts) { AddModules(layouts); },
    }};
    Pilot Hand{App};
    Service Listener;
    SceneObject* Set = nullptr;
    Story::FlowchartManager* Manager = nullptr;
    int Ends = 0, Skips = 0;

    void Open(const std::string& layout) {
        App.Get<Scenes>().Load("Gallery");
        App.Frame(0.1);
        Set = App.Get<Layouts>().Build(layout, App.Get<Scenes>().Active()->AddRoot("Story", true));
        Manager = Set->Get<Story::FlowchartManager>();
        Ends = Skips = 0;
    }
    void Play(std::string_view scene, Language language = Language::ID, bool savesMusic = false) {
        Manager->PlayScene(scene, {&Listener, [this] { ++Ends; }},
            std::make_shared<Story::VNConnector>(Audio.get(), Callback<>(&Listener, [this] { ++Skips; }), savesMusic),
            language);
    }
    template <class T>
    T& Find(std::string_view path = {}) {
        SceneObject* object = path.empty() ? Set : Set->Find(path);
        return *object->GetAllBelow<T>().at(0);
    }
};

}  // namespace ZVK
