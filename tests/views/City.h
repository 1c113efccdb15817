#pragma once

#include "../ErrorLines.h"
#include "engine/Layouts.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/widgets/Text.h"
#include "foundation/DebugManager.h"
#include "foundation/GameState.h"
#include "foundation/PopupSignals.h"
#include "records/Records.h"
#include "records/UrlPresets.h"
#include "shell/GameInstaller.h"
#include "shell/Modules.h"
#include "views/popups/PopupManager.h"

#include <gtest/gtest.h>

namespace ZVK {

// What later features know of the player. Tests change it as they like.
struct FakeCampaign : Service, ICampaignState {
    bool IsPlaying = false;
    bool IsPlayingStory() const override { return IsPlaying; }
    bool IsCurrentSegmentVN() const override { return IsPlaying; }
};
struct FakeLogin : Service, ILoginState {
    int Bindings = 0;
    std::string Nobody;
    bool HasAccountId() const override { return Bindings > 0; }
    const std::string& PlayerId() const override { return Nobody; }
    const std::string& AccountId() const override { return Nobody; }
    const std::string& Email() const override { return Nobody; }
    void LateBinding() override { ++Bindings; }
};

// The real client in a city with a tower, and a hand to play it. There is no server.
struct City : testing::Test {
    Application App{{
        .Device = std::make_shared<SdlGraphics>(360, 640),
        .ContentFolders = {SOURCE_DIR "/tests/foundation/assets", SOURCE_DIR "/assets"},
        .Install =
            [](Container& container) {
                AddRecords();
                auto nowhere = std::make_shared<ServerUrlPreset>();
                nowhere->RootUrl = "http://127.0.0.1:1/";
                container.BindInstance<const ServerUrlPreset>(nowhere);
                container.Bind<FakeCampaign, ICampaignState>();  // the first one counts
                container.Bind<FakeLogin, ILoginState>();
                InstallGame(container);
                container.Bind<DebugManager>().Eager();
                container.Bind<PopupManager>();
            },
        .AddTables = [](Layouts& layouts) { AddModules(layouts); },
    }};
    Pilot Hand{App};
    SignalManager& Signals = App.Get<SignalManager>();
    Service Player;
    std::string Heard;  // what callbacks said, one after the other

    void SetUp() override {
        App.Get<Scenes>().Load("City");
        Hand.Wait(1);
    }
    Callback<> Say(std::string word) {
        return {&Player, [this, word] { Heard += word + " "; }};
    }
    std::string TextOf(std::string_view path) {
        SceneObject* text = Hand.Find(path);
        return text ? text->Get<Text>()->Value() : "";
    }
    // The text of the popup in front.
    std::string Shown() {
        std::string text;
        for (auto& popup : Hand.Find("Global/Popups")->Children())
            if (SceneObject* content = popup->IsActive() ? popup->Find("Panel/Content") : nullptr)
                text = content->Get<Text>()->Value();
        return text;
    }
};

}  // namespace ZVK
