#pragma once

#include "foundation/BaseUiHandler.h"
#include "hub/HubButton.h"
#include "hub/HubSignals.h"

namespace ZVK {

class HubFeatures;
struct Landing;
class MainMenuController;
class Scheduler;
class TutorialManager;

// The tabs at the bottom of the main menu. They rest for a moment after every tap on a button, so that no two things
// open at once, and from a tap on one of them until the new tab is shown.
class FooterMenuUiHandler : public BaseUiHandler {
    COMPONENT(FooterMenuUiHandler, BaseUiHandler)
public:
    void OnFooterButtonPressed(MainTabScreen tab);
    void OnNewMenuShown();  // marks the current tab

    void SetNotification(MainTabScreen tab, bool isActive) { Of(tab).SetNotification(isActive); }
    // The badge for events in the city, besides the usual one.
    void SetCityMenuNotifActiveState(bool isActive);

    bool IsFooterMenuLocked(MainTabScreen tab) const { return Of(tab).IsLocked(); }
    void SetLocked(MainTabScreen tab, bool isLocked) { Of(tab).SetLocked(isLocked); }

protected:
    void OnCreate() override;
    void Start() override;

private:
    HubButton& Of(MainTabScreen tab) const { return *_tabs[static_cast<size_t>(tab)]; }
    void ShowLockNotices(MainTabScreen tab);
    void TemporaryDisableButton();

    std::vector<Ref<HubButton>> _tabs;  // by `MainTabScreen`
    Ref<SceneObject> _cityMenuNotification;

    Inject<MainMenuController> _controller;
    Inject<HubFeatures> _features;
    Inject<Landing> _landing;
    Inject<TutorialManager> _tutorialManager;
    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<Scheduler> _scheduler;
    bool _disable = false;
};

}  // namespace ZVK
