#include "quests/events/EventOfferManager.h"

#include "data/events/EventDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/quests/QuestDataManager.h"
#include "data/requests/MasterData.h"
#include "data/tutorial/TutorialManager.h"
#include "foundation/Checklist.h"
#include "foundation/GameClock.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/Scheduler.h"
#include "foundation/StartupSignals.h"
#include "foundation/UiLayerSaverService.h"
#include "hub/HubFeatures.h"
#include "hub/HubSignals.h"
#include "hub/MainMenuUiHandler.h"
#include "quests/events/EventOfferView.h"

namespace ZVK {

DEFINE_COMPONENT(EventOfferManager, FIELDS(), EVENTS())

void EventOfferManager::Initialize() {
    _signalManager->Subscribe<ChangeMainMenuSignal>(this, [this](const ChangeMainMenuSignal& change) {
        if (change.MainScreen == MainTabScreen::Campaign) _next.RunOnce();
    });
    _signalManager->CreateChecklist()
        .Add<MasterDataVersionCheckedSignal>(Retroactive)
        .Add<LoadQuestDataDoneSignal>(Retroactive)
        .Add<EventDataUpdatedSignal>(Retroactive)
        .SetHandler(this, [this] {
            // The dungeons that are open are offered, too.
            _dungeons->LoadDungeons(
                On([this] { _scheduler->AddScheduledAction(0.3f, On(&EventOfferManager::DisplayEventOffer)); }));
        });
}

void EventOfferManager::DisplayEventOffer() {
    if (!_events->AnyAvailable() || _quests->Quests().empty() || !IsSafeToShowEventOffer()) return;
    Callback<Callback<>> show = On([this](Callback<> next) {  // by then, a lesson may have begun
        if (!IsSafeToShowEventOffer() || !_view->ShowEventBanner(next)) next();
    });
    _signalManager->Fire(
        SetGlobalFadeInCallbackSignal(On([this, show] { _signalManager->Fire(RegisterActionQueueSignal(show)); })));
}

bool EventOfferManager::IsHome() const { return _homeScreen->Object().IsActiveInHierarchy(); }

// The first evening belongs to its lessons.
bool EventOfferManager::IsSafeToShowEventOffer() const {
    return IsHome() && _playerProgress->IsFTUECompleted() && !_tutorialManager->IsTutorialInProgress() &&
           _uiLayers->GetCurrentUiLayer() == UiLayer::Main && !IsInCooldown();
}

// A moment later it is clear whether the player has come home, or goes on elsewhere.
void EventOfferManager::ContinueAtHome(Callback<> next) {
    _next = std::move(next);
    _scheduler->AddScheduledAction(0.6f, On([this] {
        if (IsHome()) _next.RunOnce();
    }));
}

// ---- The time in between

std::string EventOfferManager::CooldownKey() const { return "EVENT_OFFER_COOLDOWN_" + _player->PlayerId(); }

bool EventOfferManager::IsInCooldown() const {
    auto end = _localSettings->LoadUtcDate(CooldownKey());
    return end && _clock->UtcNow() < *end;
}

void EventOfferManager::SetCooldown(bool isForToday) {
    DateTime now = _clock->UtcNow();
    _localSettings->SaveDate(
        CooldownKey(), isForToday ? now.Date() + TimeSpan::FromDays(1) : now + TimeSpan::FromHours(1));
}

}  // namespace ZVK
