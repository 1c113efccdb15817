#pragma once

#include "DailyWorld.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/Landing.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"
#include "hub/HubSignals.h"
#include "server/Tables.h"

namespace ZVK {

// For tests of the main menu: neither the daily bonus nor a lesson lies over it.
struct MenuWorld : DailyWorld {
    using DailyWorld::DailyWorld;
    using Lines = std::vector<std::string>;
    Lines Told;  // popups that the player should see, and other things that a test listens to

    void SetUp() override {
        DailyWorld::SetUp();
        Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
        Get<LocalSettingsUtility>().SaveTutorial(100);
        auto& signals = Get<SignalManager>();
        signals.Subscribe<ShowPopupSignal>(
            &signals, [this](const ShowPopupSignal& signal) { Told.push_back(signal.StringGroupPath); });
    }
    void Visit(MainTabScreen tab) {
        Get<Landing>().FooterIdx = tab;
        Get<Scenes>().Load("Main");
        Hand.Wait(0.5);
        WaitForServer();
    }
    // Closes a view as the back key does, also while the player waits and the key does nothing.
    template <class T>
    void Close() {
        Get<Scenes>().Active()->GetAll<T>().at(0)->OnBackButtonPressed();
    }
    PlayerDataManager& Data() { return Get<PlayerDataManager>(); }
    Lines TakeTold() { return std::exchange(Told, {}); }
    std::string Shown(std::string_view path) {
        SceneObject* text = Hand.Find(path);
        return text ? text->Get<Text>()->Value() : "(not there)";
    }
};

}  // namespace ZVK
