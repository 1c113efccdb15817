#include "hub/daily/DailyBonusUiHandler.h"

#include "data/events/EventDataManager.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/Landing.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Animator.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroups.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/Scheduler.h"
#include "foundation/StartupSignals.h"
#include "foundation/UiLayerSaverService.h"
#include "hub/daily/DailyBonusCardHandler.h"
#include "views/DisplayPlayerDataHandler.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(DailyBonusUiHandler,
    FIELDS(_rewardBanner, _weekGround, _bigBulks, _smallBulks, _bulksParent, _mainRewardBulk, _mainRewardAnimator,
        _mainRewardBanners, _defaultRewardBanner, _bulkScrollRect, _activateOnFadeIn, _backButton, _progress,
        _progressText, _weekLanterns),
    EVENTS())

// ---- Opening

bool DailyBonusUiHandler::IsRewardWaiting() const {
    return IsDailyReset(_player->Player().LoginStatus.LastCheck, _clock->UtcNow());
}

bool DailyBonusUiHandler::CanAutoOpen() const {
    bool isExpected = _landing->QuickMenu == QuickMenu::NONE || _landing->QuickMenu == QuickMenu::DAILYBONUS;
    return isExpected && _landing->FooterIdx == MainTabScreen::Campaign;
}

void DailyBonusUiHandler::Start() {
    _backButton->Clicked.Set(On([this] { OnBackButtonPressed(); }));
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, [this] {
        if (_isOpened) RefreshDailyBonusMenu();
    });
    _signalManager->Subscribe<CurrentUiLayerChangedSignal>(this, [this] {
        if (_isPutOff) _scheduler->AddScheduledAction(0.25f, On(&DailyBonusUiHandler::GreetAtHome));
    });
    if (!_player->IsPlayerDataAvailable() || !IsRewardWaiting() || !CanAutoOpen()) return;
    if (_hasAutomaticallyOpened || !_dailyBonus->ShowRewardOnGameStart()) return;
    if (_dailyBonus->IsPlayerHasSeenDailyLoginThisSession) return;
    _hasAutomaticallyOpened = true;
    if (_tutorial && _tutorial->IsTutorialInProgress()) return;
    StartRoutine(OpenByItself());
}

Routine DailyBonusUiHandler::OpenByItself() {
    co_await Seconds(0.25f);  // a lesson may begin, and hide this screen
    ShowDailyBonusMenu();
}

// For whoever had come back to another screen. If he goes on at once, it waits for the next time.
void DailyBonusUiHandler::GreetAtHome() {
    bool isBusy = (_tutorial && _tutorial->IsTutorialInProgress()) || (_campaign && _campaign->IsPlayingStory()) ||
                  _uiLayers->GetCurrentUiLayer() != UiLayer::Main;
    if (isBusy || !CanAutoOpen() || _dailyBonus->IsPlayerHasSeenDailyLoginThisSession) return;
    if (std::exchange(_isPutOff, false)) ShowDailyBonusMenu();
}

void DailyBonusUiHandler::ForceOpen() {
    if (_hasAutomaticallyOpened || !IsRewardWaiting() || !CanAutoOpen()) return;
    _hasAutomaticallyOpened = true;
    _scheduler->AddScheduledAction(0.25f, On(&DailyBonusUiHandler::ShowWithoutQueue));
}

void DailyBonusUiHandler::ShowDailyBonusMenu() {
    _signalManager->Fire(RegisterActionQueueSignal(On([this](Callback<> done) {
        _isPutOff = _uiLayers->IsAnyOpen(UiLayer::Overlay);  // he has come back to another screen
        if (_isPutOff) return done();
        _onDeactive = std::move(done);
        ShowWithoutQueue();
    })));
}

void DailyBonusUiHandler::ShowWithoutQueue() {
    StopRoutine(_claiming);  // it would close what is being opened
    if (!std::exchange(_isOpened, true)) {
        Show();
        for (const auto& part : _activateOnFadeIn) part->SetActive(true);
        RefreshDailyBonusMenu();
        _dailyBonus->IsPlayerHasSeenDailyLoginThisSession = true;
    }
    FadeIn();
}

// ---- The calendar

void DailyBonusUiHandler::RefreshDailyBonusMenu(int loginDay) {
    ResetDailyBonusMenu();
    _currentLoginDay = loginDay >= 0 ? loginDay : _dailyBonus->LoginDay() - 1;
    bool isBeyond = _currentLoginDay > 27;
    auto rows =
        isBeyond ? _dailyBonus->GetWeeklyLoginData(_currentLoginDay + 1) : _dailyBonus->GetDailyLoginData(1, 28);
    bool isWeek = isBeyond || _currentLoginDay < 7;
    int mainRewardDay = isWeek ? 7 : 28;
    if (rows.size() < static_cast<size_t>(mainRewardDay)) return;  // the table isn't there

    size_t banner = 0;
    auto nextBanner = [&] {
        size_t at = banner++;
        return isBeyond || at >= _mainRewardBanners.size() ? _defaultRewardBanner : _mainRewardBanners[at];
    };
    DailyBonusBulkHandler::Rows group;
    auto fill = [&](DailyBonusBulkHandler& bulk) {
        bulk.SetupDailyBonusBulk(*this, std::exchange(group, {}), false);
        bulk.Object().SetSiblingIndex(_activeBulks.size());
        _activeBulks.push_back(&bulk);
    };
    for (int day = 0; day < mainRewardDay - 1; ++day) {
        group.push_back(rows[static_cast<size_t>(day)]);
        if (day % 7 == 6) {  // the last day of a week stands alone
            _bigBulks.Add(fill);
            _activeBulks.back()->SetupBanner(nextBanner());
        } else if (group.size() == 6) {
            _smallBulks.Add(fill);
        }
    }
    _mainRewardBulk->SetupDailyBonusBulk(*this, {rows[static_cast<size_t>(mainRewardDay - 1)]}, true);
    _mainRewardBulk->SetupBanner(nextBanner());
    _activeBulks.push_back(_mainRewardBulk);

    ShowProgress();
    _rewardBanner->SetActive(isWeek);
    RepositionScrollRect();
}

// What is claimed of the way to the main reward.
void DailyBonusUiHandler::ShowProgress() {
    int claimed = _currentLoginDay <= 27 ? _currentLoginDay : _currentLoginDay % 7;
    int whole = claimed < 7 ? 7 : 28;
    _progress->SetValue(static_cast<float>(claimed) / static_cast<float>(whole));
    _progressText->SetValue(Format("{} / {}", claimed, whole));
    LightLanterns(static_cast<size_t>(claimed));
}

void DailyBonusUiHandler::LightLanterns(size_t count) {
    for (size_t i = 0; i < _weekLanterns.size(); ++i) {
        _weekLanterns[i]->Look = i < count ? PictureLook::Plain : PictureLook::Gray;
        _weekLanterns[i]->Object().Opacity = i < count ? 1 : 0.5f;
    }
}

// The last one of a week shines over the calendar that follows, until the claim ends.
void DailyBonusUiHandler::KindleLantern(int day) {
    if (day > 7 && day <= 28) return;  // those weeks have none
    size_t lantern = static_cast<size_t>(day - 1) % _weekLanterns.size();
    _weekGround->SetActive(!_rewardBanner->IsActive());
    _rewardBanner->SetActive(true);
    LightLanterns(lantern + 1);
    Animator::Trigger(_weekLanterns[lantern]->Object().Get<Animator>(), "Kindled");
}

void DailyBonusUiHandler::ResetDailyBonusMenu() {
    _rewardBanner->SetActive(false);
    _weekGround->SetActive(false);
    _bigBulks.Clear();
    _smallBulks.Clear();
    _activeBulks.clear();
}

// Today's card comes to the middle, as far as the calendar's ends allow.
void DailyBonusUiHandler::RepositionScrollRect() {
    _bulksParent->Get<Column>()->Rebuild();
    const SceneObject* today = nullptr;
    for (const auto& bulk : _activeBulks)
        for (const auto& card : bulk->ActiveBonusCards())
            if (card->LoginDataModel().Day == _currentLoginDay + 1) today = &card->Object();
    float view = _bulkScrollRect->Object().Size().Y, length = _bulksParent->Size().Y;
    if (!today || !today->IsBelow(*_bulksParent) || length <= view) return _bulkScrollRect->SetVerticalPosition(1);
    float middle = today->ScreenArea().Center().Y - _bulksParent->ScreenArea().Y;
    _bulkScrollRect->StopMoving();
    _bulkScrollRect->SetVerticalPosition(1 - std::clamp((middle - view / 2) / (length - view), 0.f, 1.f));
}

// ---- Claiming

void DailyBonusUiHandler::ClaimReward(DailyBonusCardHandler& card, Callback<> onClaimed) {
    if (!IsRewardWaiting()) return;  // the card gets its stamp a moment after the claim
    const Shared::DailyLoginDataModel& row = card.LoginDataModel();
    Claim claim{&card, std::move(onClaimed), row.Day, row.Reward.Rewards};
    _signalManager->Fire(WindowOpenedActivitySignal("daily_login_collect_reward"));
    _signalManager->Fire(DisplayRewardPopupSignal::BeforeClaim(claim.Rewards, On([this, claim] {
        _dailyBonus->ClaimDailyLoginBonus(On([this, claim] { ShowClaimed(claim); }),
            On([this] { _signalManager->Fire(ShowPopupSignal("popup.daily_login_claim_failed")); }));
    })));
}

void DailyBonusUiHandler::ShowClaimed(const Claim& claim) {
    bool isMainReward = claim.Card->IsMainRewardCard();
    if (isMainReward) RefreshDailyBonusMenu(claim.Day);
    KindleLantern(claim.Day);
    StopRoutine(_claiming);
    _claiming = StartRoutine(EndClaim(claim, isMainReward));
    _isOpened = false;
    if (_playerPanel) _playerPanel->DisplayPlayerData();
    _signalManager->Fire(UpdateEventDataSignal());
    TrackRewardAnalytic<DailyLoginRewardAnalyticSignal>(*_signalManager, claim.Rewards);
}

Routine DailyBonusUiHandler::EndClaim(Claim claim, bool isMainReward) {
    bool isCelebrated = isMainReward && claim.Day != 28;
    co_await Seconds(0.25f);
    _signalManager->Fire(ClaimDailyBonusActivitySignal());
    if (!isMainReward) {  // whose card shows the next one already
        claim.OnClaimed();
        ++_currentLoginDay;
        ShowProgress();
    }
    if (isCelebrated) {
        co_await Seconds(0.2f);
        _mainRewardAnimator->SetTrigger("Main Reward Claim");
    }
    float rest = isCelebrated ? 1.55f : 0.75f;
    co_await Seconds(rest);
    if (!_isOpened) {
        _onBack ? GiveWay(std::exchange(_onBack, {})) : FadeOut();
        co_return;
    }
    // The player looks at what comes next.
    if (_weekGround->IsActive()) _rewardBanner->SetActive(false);
    _weekGround->SetActive(false);
    ShowProgress();
}

// ---- Closing

void DailyBonusUiHandler::OnBackButtonPressed() {
    _isOpened = false;
    _signalManager->Fire(ButtonClickedSignal("daily_login_back_button"));
    CloseScreen(std::exchange(_onBack, {}));
}

// Whoever waits for this screen goes on, in whatever way it was closed.
void DailyBonusUiHandler::OnDisable() {
    BaseScreenUiHandler::OnDisable();
    _isOpened = false;
    if (_landing->QuickMenu == QuickMenu::DAILYBONUS) _landing->QuickMenu = QuickMenu::NONE;
    for (const auto& part : _activateOnFadeIn)
        if (part) part->SetActive(false);  // they may end together with the screen
    _onDeactive.RunOnce();
    _onBack.RunOnce();
}

}  // namespace ZVK
