#include "views/popups/PopupManager.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "foundation/GameState.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "views/popups/GenericPopup.h"

namespace ZVK {

void PopupManager::DisplayStartupPopups() {
    if (!_isStartupDisplayedThisSession) DisplayAccountBindingReminderPopup();
}

void PopupManager::AddPopup(GenericPopup& popup, bool isPriority) {
    if (isPriority)
        popup.Show();
    else
        EnqueuePopup(popup);
}

void PopupManager::EnqueuePopup(GenericPopup& popup) { _popupQueue.push_back(&popup); }

void PopupManager::DequeuePopup() {
    if (!_popupQueue.empty()) _popupQueue.pop_front();
}

void PopupManager::DisplayPopups() {
    std::erase_if(_popupQueue, [](const auto& popup) { return !popup; });  // gone with their scene
    if (GenericPopup* popup = CheckFirstQueue()) return popup->Show();
    Log::Info("Popups queue Empty");
}

void PopupManager::DisplayAccountBindingReminderPopup() {
    // The date is looked at in any case: the first time begins to count from here.
    if (!IsRemindBindAccount() || !_loginManager || _loginManager->HasAccountId()) return;
    if (_tutorialManager && _tutorialManager->IsTutorialInProgress()) return;
    if (_campaignPlayer && _campaignPlayer->IsCurrentSegmentVN()) return;

    Step remind = On([this](Callback<> done) {
        if (_tutorialManager && _tutorialManager->IsTutorialInProgress()) return done();  // it began behind the curtain
        // What comes next would open behind the login, or behind the notice of its end.
        Callback<> link = On([this, done] {
            _signalManager->SubscribeOnce<LateBindingSignal>(
                this, [this, done] { _signalManager->Fire(ShowChosenPopupSignal(On([done](auto&) { done(); }))); });
            _loginManager->LateBinding();
        });
        _signalManager->Fire(ShowChoicePopupSignal("popup.bind_account_reminder", {}, link, done));
        _isStartupDisplayedThisSession = true;
    });
    _signalManager->Fire(SetGlobalFadeInCallbackSignal(
        On([this, remind] { _signalManager->Fire(RegisterActionQueueSignal(remind)); }), 0.5f));
}

// The first reminder is due a day after the first run.
bool PopupManager::IsRemindBindAccount() {
    constexpr std::string_view date = "BIND_REMINDER_DATE";
    if (auto due = _localSettings->LoadDate(date)) return _clock->UtcNow() > *due;
    _localSettings->SaveDate(date, _clock->UtcNow() + TimeSpan::FromDays(1));
    return false;
}

}  // namespace ZVK
