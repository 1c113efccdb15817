#include "hub/FooterMenuUiHandler.h"

#include "data/player/Landing.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/Scheduler.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuController.h"
#include "story/StorySignals.h"

namespace ZVK {

DEFINE_COMPONENT(FooterMenuUiHandler, FIELDS(_tabs, _cityMenuNotification), EVENTS())

void FooterMenuUiHandler::OnCreate() {
    for (size_t i = 0; i < _tabs.size(); ++i)
        _tabs[i]->Button().Clicked.Add(On([this, i] { OnFooterButtonPressed(static_cast<MainTabScreen>(i)); }));
}

void FooterMenuUiHandler::Start() {
    _signalManager->Subscribe<ButtonClickedSignal>(this, &FooterMenuUiHandler::TemporaryDisableButton);
    _signalManager->Subscribe<CampaignPlaySegmentSignal>(this, &FooterMenuUiHandler::TemporaryDisableButton);
}

void FooterMenuUiHandler::TemporaryDisableButton() {
    _disable = true;
    _scheduler->AddScheduledAction(0.1f, On([this] { _disable = false; }));
}

void FooterMenuUiHandler::OnFooterButtonPressed(MainTabScreen tab) {
    if (_disable) return;
    if (IsFooterMenuLocked(tab)) {
        if (_audioManager) _audioManager->PlaySfx("SFX_TabLocked");
        return ShowLockNotices(tab);
    }
    if (tab == MainTabScreen::ZiviList && !_features->FindOrTell(HubFeature::ZiviList)) return;
    if (tab == MainTabScreen::Friend && !_features->FindOrTell(HubFeature::Friend)) return;

    for (const auto& each : _tabs) each->SetLit(false);
    if (_audioManager) _audioManager->PlaySfx("SFX_Tab");
    _controller->ChangeMainMenuTo(tab, true);
}

void FooterMenuUiHandler::ShowLockNotices(MainTabScreen tab) {
    static constexpr TutorialMenuLock locks[] = {TutorialMenuLock::NONE, TutorialMenuLock::ZIVILIST,
        TutorialMenuLock::BASE, TutorialMenuLock::ERRAND, TutorialMenuLock::FRIENDS};
    TutorialMenuLock lock = locks[static_cast<size_t>(tab)];
    if (lock != TutorialMenuLock::NONE) _signalManager->Fire(ShowLockedFeaturePopupSignal(lock));
}

void FooterMenuUiHandler::OnNewMenuShown() {
    const HubButton& current = Of(_landing->FooterIdx);
    for (const auto& tab : _tabs) {
        tab->SetLit(tab.get() == &current);
        tab->Button().SetInteractable(tab.get() != &current);
    }
}

void FooterMenuUiHandler::SetCityMenuNotifActiveState(bool isActive) {
    _cityMenuNotification->SetActive(isActive && !_tutorialManager->IsFeatureLocked(TutorialMenuLock::ERRAND));
}

}  // namespace ZVK
