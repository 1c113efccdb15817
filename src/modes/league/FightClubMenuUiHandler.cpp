#include "modes/league/FightClubMenuUiHandler.h"

#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/NotificationSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/Scheduler.h"
#include "foundation/UiSignals.h"
#include "foundation/WhileShown.h"
#include "hub/FeatureMenus.h"
#include "modes/league/ArenaResultViews.h"
#include "modes/league/FightClubChallengeListUiHandler.h"
#include "modes/league/FightClubController.h"
#include "views/Countdown.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/PlayerAvatarView.h"

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(FightClubMenuUiHandler,
    FIELDS(_seasonText, _playerNameText, _playerLevelText, _combatPointText, _tokenAmountText, _premiumAmountText,
        _challengeButton, _setDefenseButton, _refillTokenButton, _backButton, _helpButton, _storeButton,
        _subMenuContainers, _subMenuTabs, _playerCard, _fadeHolder),
    EVENTS())

namespace {

constexpr const char* VisitKey = "PROGRESSIVE_NOTIF_ARENA";

}  // namespace

// ---- What the main menu asks

void FightClubMenuUiHandler::Initialize() {
    _features->Add(HubFeature::FightClub, this);
    _lastVisit = _localSettings->LoadDate(VisitKey).value_or(DateTime());
    _controller->RefreshAction = On(&FightClubMenuUiHandler::RefreshMatchMaking);
    _controller->RefillAction = On(&FightClubMenuUiHandler::UpdateUI);
    _controller->GoToStoreAction = On(&FightClubMenuUiHandler::GoToStore);
}

void FightClubMenuUiHandler::Prepare(Callback<bool> answer) {
    _controller->Open(On([this, answer](bool canOpen) {
        // Between two seasons there is nothing more to see.
        const auto& season = _controller->ActiveSeasonData;
        if (season && season->Status == SeasonStatus::Upcoming) {
            SetLastVisit(_clock->UtcNow());
            _city->GetNotification();  // it stays behind the notice
        }
        answer(canOpen);
        // Whoever waits for the way back from here hears that it is over.
        if (!canOpen) _signalManager->Fire(CloseUISignal(this));
    }));
}

bool FightClubMenuUiHandler::GetNotification() const { return IsDailyReset(_lastVisit, _clock->UtcNow()); }

void FightClubMenuUiHandler::SetLastVisit(DateTime time) {
    _lastVisit = time;
    _localSettings->SaveDate(VisitKey, time);
}

// ---- Coming and going

void FightClubMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _refillTokenButton->Clicked.Add(On(&FightClubMenuUiHandler::RefillButtonClick));
    _setDefenseButton->Clicked.Add(On([this] { _controller->OpenDefensePartySelection(); }));
    _challengeButton->Clicked.Add(On(&FightClubMenuUiHandler::OpenChallengeList));
    _backButton->Clicked.Add(On(&FightClubMenuUiHandler::Close));
    _helpButton->Clicked.Add(On(&FightClubMenuUiHandler::OpenHelp));
    _storeButton->Clicked.Add(On(&FightClubMenuUiHandler::GoToStore));
    for (const ToggleHandler& tab : _subMenuTabs)
        tab.SetValueChangedListener(On(&FightClubMenuUiHandler::ChangeSubMenu));
    WhileShown<PlayerRewardAddedSignal>(*_signalManager, this, &FightClubMenuUiHandler::ShowTokens);
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &FightClubMenuUiHandler::ShowTokens);
    // A new day brings tokens, which nobody should have to buy then.
    WhileShown<PlayerDataReloadedSignal>(*_signalManager, this, [this] { _data->UpdatePlayerInfo({}); });
}

void FightClubMenuUiHandler::OnEnable() { SetLastVisit(_clock->UtcNow()); }

void FightClubMenuUiHandler::Show() {
    BaseScreenUiHandler::Show();
    _closing = false;
    // A tab that is on already tells nothing.
    auto last = static_cast<SubMenu>(_controller->QuickSubMenu);
    for (const ToggleHandler& tab : _subMenuTabs)
        if (tab.Type == last) tab.Toggle->SetOnQuietly(true);
    ChangeSubMenu(last);
    UpdateUI();
    FireFightClubOpenSignal();
    ScheduleNotification();
}

void FightClubMenuUiHandler::Close() {
    if (std::exchange(_closing, true)) return;
    _controller->ForgetChallenge();
    GiveWay(TakeWayBack());
    _controller->QuickSubMenu = static_cast<int>(SubMenu::Stats);
    _signalManager->Fire(BackToCityMenuSignal());
}

void FightClubMenuUiHandler::OnBackButtonPressed() {
    if (_controller->QuickSubMenu < 1) return Close();
    _subMenuTabs.front().SetToggle(true);
}

void FightClubMenuUiHandler::ToggleHandler::SetValueChangedListener(Callback<SubMenu> onChosen) const {
    Toggle->Changed.Add({Toggle.get(), [onChosen, type = Type](bool isOn) {
                             if (isOn) onChosen(type);
                         }});
}

void FightClubMenuUiHandler::ToggleHandler::SetToggle(bool isOn) const { Toggle->SetOn(isOn); }

void FightClubMenuUiHandler::ChangeSubMenu(SubMenu type) {
    for (const auto& page : _subMenuContainers)
        if (page->Type() == type)
            page->Show();
        else
            page->Hide();
    _controller->QuickSubMenu = static_cast<int>(type);
    _signalManager->Fire(FightClubSubMenuChangeSignal(type));
}

void FightClubMenuUiHandler::FireFightClubOpenSignal() {
    if (_controller->ActiveSeasonData) _signalManager->Fire(FightClubMenuOpenEvent(_controller->ActiveSeasonData));
}

// ---- What it shows

void FightClubMenuUiHandler::UpdateUI() {
    const PlayerDataModel& player = _player->Player();
    _playerNameText->SetValue(player.PlayerInfo.Name);
    _playerLevelText->SetValue(std::to_string(player.Level));
    _playerCard->SetAvatar(player.PlayerInfo.AvatarId);
    _playerCard->SetFrame(player.PlayerInfo.AvatarFrameId);
    const auto& record = _controller->PlayerFightClubData();
    _combatPointText->SetValue(std::to_string(GetCombatPoint(record)));
    ShowTokens();
    auto list = GetItem<PlayerMatchingOpponents>(record);
    _challengeList->ShouldLoadData = IsExpired(list.get(), _clock->UtcNow());
    if (!_challengeList->ShouldLoadData) _challengeList->SetMatchingOpponents(list);
    ShowPointIncrease();
    _challengeList->Invalidate();
    UpdateSeasonCountDown();
}

void FightClubMenuUiHandler::ShowTokens() {
    _premiumAmountText->SetValue(PurseAmount::Write(_player->GetCurrency(CurrencyType::Premium)));
    _tokenAmountText->SetValue(DescribeTokens(_player->GetItemCount("ART")));
}

// Once the screen has come, the points of the last fight are counted up, or down.
void FightClubMenuUiHandler::ShowPointIncrease() {
    if (!_controller->PointIncrease || _controller->PointIncrease->Increase == 0) return;
    Callback<> show = On([this] {
        const auto& change = _controller->PointIncrease;
        if (!change) return;
        _resultPopup->ShowNewTier(change->NewTier.get());
        _resultPopup->ShowArenaBattlePointResult(change->PreviousPoint, change->CurrentPoint);
        _controller->ResetPointIncrease();
    });
    _fadeHolder->SetFadeInCallback(On([this, show] { _scheduler->AddScheduledAction(0.1f, show); }));
}

void FightClubMenuUiHandler::UpdateSeasonCountDown() {
    if (_controller->ActiveSeasonData) _seasonText->CountTo(_controller->ActiveSeasonData->End);
}

void FightClubMenuUiHandler::ScheduleNotification() {
    if (!_controller->ActiveSeasonData) return;
    DateTime now = _clock->UtcNow(), end = _controller->ActiveSeasonData->End;
    auto schedule = [this](const char* name, TimeSpan delay) {
        _signalManager->Fire(ScheduleNotificationsSignal(name, static_cast<int>(delay.TotalSeconds())));
    };
    schedule("fight_club_enter_reminder_2_days", TimeSpan::FromDays(2));
    schedule("fight_club_enter_reminder_5_days", TimeSpan::FromDays(5));
    constexpr int morning = 9, evening = 19;  // where the player is
    DateTime here = _clock->ToLocal(now), over = _clock->ToLocal(end);
    schedule("fight_club_season_end_reward", NextHour(over, morning) - here);
    schedule("fight_club_new_season_reminder", NextHour(over + TimeSpan::FromDays(1), evening) - here);
    DateTime last = _clock->ToLocal(end - TimeSpan::FromDays(3)).Date() + TimeSpan::FromHours(evening);
    if (last > here) schedule("fight_club_end_season_reminder", last - here);
}

// ---- What it leads to

void FightClubMenuUiHandler::RefillButtonClick() {
    _controller->RefillArenaToken();
    _signalManager->Fire(ButtonClickedSignal("fc_token_refill_button"));
}

void FightClubMenuUiHandler::OpenHelp() { _signalManager->Fire(ShowInformationSignal(InformationType::Fight_Club)); }

void FightClubMenuUiHandler::GoToStore() {
    if (_challengeList->IsActiveAndEnabled()) _challengeList->Cancel();  // it would lie over the store
    _features->Open(HubFeature::Deals);
    _signalManager->Fire(FightClubPlayerGoToPremiumShop());
}

void FightClubMenuUiHandler::OpenChallengeList() {
    if (_challengeList->Opening) return;
    _signalManager->Fire(ButtonClickedSignal("arena_open_challenge_list"));
    if (!_challengeList->ShouldLoadData && !IsExpired(_challengeList->MatchingOpponents().get(), _clock->UtcNow()))
        return _challengeList->Show();
    _challengeList->Opening = true;
    MatchMaking(On([this] {
        if (_closing)
            _challengeList->Opening = false;
        else
            _challengeList->Show();
    }));
}

void FightClubMenuUiHandler::RefreshMatchMaking() {
    MatchMaking(On([this] { _signalManager->Fire(FightClubRefreshMatchMakingEvent(_data->PlayerTier)); }));
}

void FightClubMenuUiHandler::MatchMaking(Callback<> found) {
    _data->MatchMaking(
        _controller->ActiveSeasonData->SeasonId, On([this, found](const PlayerFightClubDataLoadedEvent& answer) {
            if (!answer.PlayerFightClub) {
                if (!_challengeList->IsActiveAndEnabled()) _challengeList->Opening = false;
                return _controller->TellRefusal(*answer.Answer, "popup.arena_search_opponents_failed");
            }
            _challengeList->SetMatchingOpponents(GetItem<PlayerMatchingOpponents>(answer.PlayerFightClub));
            _challengeList->ShouldLoadData = false;
            found();
        }));
}

}  // namespace ZVK
