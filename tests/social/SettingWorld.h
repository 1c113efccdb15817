#pragma once

#include "../shell/DailyWorld.h"
#include "data/player/DailyBonusDataManager.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"

namespace ZVK {

// A guest who has opened the settings from the main menu.
struct SettingWorld : DailyWorld {
    using DailyWorld::DailyWorld;
    std::vector<std::string> Told;  // by popups

    void SetUp() override {
        DailyWorld::SetUp();
        Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
        Get<LocalSettingsUtility>().SaveTutorial(100);
        auto& signals = Get<SignalManager>();
        signals.Subscribe<ShowPopupSignal>(
            &signals, [this](const ShowPopupSignal& signal) { Told.push_back(signal.StringGroupPath); });
        Get<Scenes>().Load("Main");
        Hand.Wait(0.5);
        ASSERT_TRUE(Hand.Tap("Side/Settings"));
        ASSERT_TRUE(Hand.WaitFor("Settings/Card"));
        Hand.Wait(0.5);
    }
    std::string TextOf(std::string_view path) { return Hand.Find(path)->Get<Text>()->Value(); }
    // Whether something has left the screen after a moment.
    bool IsGone(std::string_view path) {
        return Hand.WaitUntil([&] { return !Hand.Find(path); }, 1);
    }
};

}  // namespace ZVK
