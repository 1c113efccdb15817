#include "quests/errands/ErrandMenuUiHandler.h"

#include "data/errands/ErrandDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerTasks.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "foundation/GameClock.h"
#include "foundation/GameDays.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationObject.h"
#include "foundation/NotificationSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/UiSignals.h"
#include "foundation/WhileShown.h"
#include "hub/MainMenuController.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "quests/errands/ErrandCardHandler.h"
#include "quests/errands/ErrandDetailPopupUiHandler.h"
#include "quests/errands/ErrandLevelPopupUiHandler.h"
#include "quests/errands/ErrandSignals.h"
#include "quests/errands/ErrandSpendingPopupUiHandler.h"
#include "records/ErrorCodes.h"
#include "views/Countdown.h"
#include "views/DisplayPlayerDataHandler.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(ErrandMenuUiHandler,
    FIELDS(_availability, _errandLevelText, _cards, _freeSign, _errandRefreshButton, _errandLevelButton,
        _claimAllButton, _backButton, _informationButton, _purses, _noAnswerSign),
    EVENTS())

namespace {

constexpr std::string_view LastVisit = "PROGRESSIVE_NOTIF_ERRAND";
constexpr float SecondsUntilRetry = 5;

}  // namespace

// ---- Opening and closing

void ErrandMenuUiHandler::Initialize() { _features->Add(HubFeature::Errand, this); }

void ErrandMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _errandRefreshButton->Clicked.Add(On(&ErrandMenuUiHandler::OnResetErrandButton));
    _errandLevelButton->Clicked.Add(On([this] { _errandLevelPopup->Show(); }));
    _claimAllButton->Clicked.Add(On(&ErrandMenuUiHandler::ErrandClaimAll));
    _backButton->Clicked.Add(On(&ErrandMenuUiHandler::OnBackButtonPressed));
    _informationButton->Clicked.Add(
        On([this] { _signalManager->Fire(ShowInformationSignal(InformationType::Errand)); }));
    _errands->OnNewErrandUpdateSuccess.Add(On(&ErrandMenuUiHandler::OnNewBoard));
    _errands->OnNewErrandUpdateFailed.Add(On(&ErrandMenuUiHandler::OnNoBoard));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &ErrandMenuUiHandler::RefreshErrandList);
    WhileShown<PlayerDataReloadedSignal>(*_signalManager, this, [this] {
        CountToReset();
        AskForBoard();
    });
    _lifecycle->Paused.Add(On([this](bool isPaused) {
        if (IsActiveAndEnabled()) isPaused ? ScheduleNotification() : RefreshErrandList();
    }));
}

void ErrandMenuUiHandler::OnEnable() {
    _localSettings->SaveDate(LastVisit, _clock->UtcNow());
    CountToReset();
    RefreshErrandList();
    // Another device may have had it changed: who was sent out there can't be thanked on this one.
    bool isAnyMissing = _errands->GetOnGoingErrands() < static_cast<int>(_player->Player().Errand.Errands.size());
    if (_errands->AvailableErrands().empty() || _errands->IsOutdated() || isAnyMissing) AskForBoard();
    _signalManager->Fire(WindowOpenedActivitySignal("errand_screen"));
}

void ErrandMenuUiHandler::OnBackButtonPressed() {
    GiveWay(On([this] { _mainMenuController->ShowMainMenu(MainTabScreen::City); }));
    _signalManager->Fire(BackToCityMenuSignal());
    ScheduleNotification();
}

// For when the first heroes are back. When nobody is out any more, there is nothing left to tell.
void ErrandMenuUiHandler::ScheduleNotification() {
    constexpr char reminder[] = "errand_complete";
    std::optional<double> first;
    for (size_t i = 0; i < _cards.Count(); ++i)
        if (_cards[i].IsCountingDownTimeLeft())
            first = std::min(first.value_or(HUGE_VAL), _cards[i].TimeLeft().TotalSeconds());
    if (first)
        _signalManager->Fire(ScheduleNotificationsSignal(reminder, static_cast<int>(std::ceil(*first))));
    else if (_cards.Count() > 0)
        _signalManager->Fire(CancelScheduledNotificationSignal(reminder));
}

void ErrandMenuUiHandler::GetNotification(Callback<int> answer) {
    TakeThoseWhoAreBack();
    bool isNewDay = IsDailyReset(_localSettings->LoadDate(LastVisit).value_or(DateTime()), _clock->UtcNow());
    answer(isNewDay || IsAnybodyBack() ? 1 : 0);
}

bool ErrandMenuUiHandler::IsAnybodyBack() const {
    return std::ranges::any_of(_player->Player().Errand.Errands,
        [this](const auto& record) { return StateOf(record.get(), _clock->UtcNow()) == ErrandState::Completed; });
}

// ---- A new board

void ErrandMenuUiHandler::CountToReset() { _availability->CountTo(EndOfGameDay(_clock->UtcNow())); }

void ErrandMenuUiHandler::AskForBoard() {
    StopRoutine(_askingAgain);
    if (!std::exchange(_hasSentUpdateRequest, true)) _errands->RequestNewErrandUpdate();
}

void ErrandMenuUiHandler::OnNewBoard() {
    _hasSentUpdateRequest = false;
    _noAnswerSign->SetActive(false);
    RefreshErrandList();
}

void ErrandMenuUiHandler::OnNoBoard() {
    _hasSentUpdateRequest = false;
    _noAnswerSign->SetActive(_errands->AvailableErrands().empty());
    _askingAgain = StartRoutine(AskAgain());
}

Routine ErrandMenuUiHandler::AskAgain() {
    co_await Seconds(SecondsUntilRetry);
    AskForBoard();
}

// ---- The board

void ErrandMenuUiHandler::RefreshErrandList() {
    TakeThoseWhoAreBack();
    const auto& offered = _errands->AvailableErrands();
    // The board tells what they bring.
    _claimAllButton->SetInteractable(
        std::ranges::any_of(offered, [this](const auto& errand) { return CanBeClaimed(*errand); }));
    _cards.Show(offered.size(), [&](ErrandCardHandler& card, size_t place) { FillCard(card, offered[place], place); });
    _errandLevelText->SetTagValue("[currentLevel]", std::to_string(_player->Player().Errand.Level));
    _errandRefreshButton->SetInteractable(CanResetBoard());
    _freeSign->SetActive(CanResetBoard() && ResetCost() == 0);
}

void ErrandMenuUiHandler::FillCard(
    ErrandCardHandler& card, const std::shared_ptr<ErrandDataModel>& errand, size_t place) {
    card.InitErrandCard(errand, _errands->GetErrandPerformed(errand->ErrandId));
    card.GoButton->Object().Get<InteractiveTutorialTarget>()->SetId("errand_go_" + std::to_string(place));
    card.GoButton->Clicked.Set(On([this, errand] {
        _errandDetailPopup->Show();
        _errandDetailPopup->Setup(errand);
        _signalManager->Fire(ButtonClickedSignal("errand_go"));
    }));
    card.SpeedUpButton->Clicked.Set(On([this, &card] { OnErrandCardSpeedUpButton(card); }));
    card.ClaimButton->Clicked.Set(On([this, errand] { OnErrandCardClaimButton(*errand); }));
    card.OnErrandComplete.Set(On([this, errand] { OnErrandComplete(*errand); }));
    card.OnErrandExpired.Set(On(&ErrandMenuUiHandler::RefreshErrandList));
}

void ErrandMenuUiHandler::TakeThoseWhoAreBack() {
    for (const auto& record : _player->Player().Errand.Errands)
        if (TimeLeft(*record, _clock->UtcNow()) <= TimeSpan()) record->Complete = true;
}

// A device's clock that was set forward brings them home too early, until the server's next answer.
void ErrandMenuUiHandler::SendBackThoseWhoArent() {
    for (const auto& record : _player->Player().Errand.Errands)
        if (!record->SpeedUpAt && TimeLeft(*record, _clock->UtcNow()) > TimeSpan()) record->Complete = false;
    RefreshErrandList();
}

void ErrandMenuUiHandler::OnErrandComplete(const ErrandDataModel& errand) {
    _analytics->TrackErrand_End(errand.Tier, errand.Title);
    RefreshErrandList();
}

void ErrandMenuUiHandler::RefreshAfterSpending() {
    RefreshErrandList();
    _playerPanel->DisplayPlayerData();
    _purses->DisplayPlayerData();
}

// ---- Sending heroes

void ErrandMenuUiHandler::StartErrand(
    const ErrandDataModel& errand, const std::vector<std::string>& rosterIds, Callback<bool> done) {
    _playerTasks->StartErrand(
        errand.ErrandId, rosterIds, On([this, tier = errand.Tier, title = errand.Title, done](auto reply) {
            bool isGone = reply->ErrorCode == ErrorCodes::ErrandGone;
            if (reply->IsSuccess) {
                _analytics->TrackErrand_Start(tier, title);
                RefreshErrandList();
            } else {
                TellRefusal(*_signalManager, *reply, isGone ? "popup.errand_gone" : "popup.errand_start_failed");
            }
            if (isGone) _player->ReloadPlayerData(true);  // and with him the board
            done(reply->IsSuccess || isGone);
        }));
}

// ---- Having them back at once

void ErrandMenuUiHandler::OnErrandCardSpeedUpButton(ErrandCardHandler& card) {
    _signalManager->Fire(ButtonClickedSignal("errand_speed_up"));
    _errandSpendingPopup->Setup(card, On([this, errand = card.Errand()](int cost) {
        _playerTasks->SpeedupErrand(errand->ErrandId, On([=, this](auto reply) {
            _errandSpendingPopup->FadeOut();
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.errand_speed_up_failed");
            _analytics->TrackErrand_Skip(errand->Tier, errand->Title);
            RefreshAfterSpending();
            _signalManager->Fire(ErrandSpeedUpSuccessSignal(errand->ErrandId));
            _signalManager->Fire(ErrandSpeedUpAnalyticSignal(cost, "Premium"));
        }));
    }));
}

// ---- Rewards

bool ErrandMenuUiHandler::CanBeClaimed(const ErrandDataModel& errand) const {
    return StateOf(_errands->GetErrandPerformed(errand.ErrandId).get(), _clock->UtcNow()) == ErrandState::Completed;
}

void ErrandMenuUiHandler::OnErrandCardClaimButton(const ErrandDataModel& errand) {
    _signalManager->Fire(ButtonClickedSignal("errand_claim"));
    if (!CanBeClaimed(errand)) return Log::Error("Errand With Id {} Has Been Claimed", errand.ErrandId);
    _signalManager->Fire(DisplayRewardPopupSignal::BeforeClaim(
        errand.Rewards.Rewards, On([this, id = errand.ErrandId, rewards = errand.Rewards.Rewards] {
            _playerTasks->ClaimErrand(id, AfterClaim(rewards));
        })));
}

void ErrandMenuUiHandler::ErrandClaimAll() {
    RewardItems rewards;
    for (const auto& errand : _errands->GetClaimAbleErrands())
        if (CanBeClaimed(*errand))
            rewards.insert(rewards.end(), errand->Rewards.Rewards.begin(), errand->Rewards.Rewards.end());
    if (rewards.empty()) return;
    _signalManager->Fire(DisplayRewardPopupSignal::BeforeClaim(
        rewards, On([this, rewards] { _playerTasks->ClaimAllErrand(AfterClaim(rewards)); })));
}

Answer<ClaimErrandResponse> ErrandMenuUiHandler::AfterClaim(RewardItems rewards) {
    return On([this, rewards = std::move(rewards)](auto reply) {
        if (!reply->IsSuccess) {
            SendBackThoseWhoArent();
            return TellRefusal(*_signalManager, *reply, "popup.errand_claim_failed");
        }
        if (reply->IsLevelUp) _signalManager->Fire(ShowPopupSignal("popup.errand_level_up"));
        RefreshAfterSpending();
        TrackRewardAnalytic<ErrandClaimAnalyticSignal>(*_signalManager, rewards);
    });
}

// ---- Other errands

bool ErrandMenuUiHandler::CanResetBoard() const {
    return _errands->GetOnGoingErrands() < static_cast<int>(_errands->AvailableErrands().size());
}
int ErrandMenuUiHandler::ResetCost() const { return ErrandResetCost(_player->Player().Errand.ResetTimes); }

void ErrandMenuUiHandler::OnResetErrandButton() {
    int cost = ResetCost();
    _errandSpendingPopup->Setup(cost, On(&ErrandMenuUiHandler::ResetErrand));
}

void ErrandMenuUiHandler::ResetErrand(int cost) {
    if (!_player->CheckResourceAvailability(ErrandDataManager::ErrandSpendingCurrency, cost)) {
        _errandSpendingPopup->FadeOut();
        return _features->TellMissing(
            {ErrandDataManager::ErrandSpendingCurrency}, On([this] { _features->Open(HubFeature::Deals); }));
    }
    _playerTasks->ResetErrand(On([this, cost](auto reply) {
        _errandSpendingPopup->FadeOut();
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.errand_reset_failed");
        RefreshAfterSpending();
        _signalManager->Fire(ErrandRefreshAnalyticSignal(cost, "Premium"));
    }));
}

}  // namespace ZVK
