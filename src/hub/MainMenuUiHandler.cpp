#include "hub/MainMenuUiHandler.h"

#include "data/player/Landing.h"
#include "data/player/PlayerLevelUpManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Format.h"
#include "engine/Lifecycle.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/Scheduler.h"
#include "foundation/UiLayerSaverService.h"
#include "hub/MainMenuController.h"
#include "hub/TutorialMenuController.h"
#include "hub/campaign/BattlePopupUiHandler.h"
#include "hub/campaign/DisplayCampaignHandler.h"
#include "hub/daily/DisplayPlayerIncomeHandler.h"
#include "hub/daily/PlayerLevelUpHandler.h"
#include "story/CampaignPlayer.h"

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(MainMenuUiHandler, FIELDS(_buttonOpenFormation, _clockText, _dateText), EVENTS())

void MainMenuUiHandler::OnCreate() { _buttonOpenFormation->Clicked.Add(On(&MainMenuUiHandler::CheckCampaignType)); }

void MainMenuUiHandler::OnEnable() { TellOfLevelUps(); }

void MainMenuUiHandler::TellOfLevelUps() {
    if (_levelUp->IsLevelUpRewardExists()) _levelUp->Refresh();
}

void MainMenuUiHandler::Start() {
    auto display = [this] {
        DisplayDate();
        DisplayClock();
    };
    display();
    _scheduler->AddScheduledActionRepeat(0, On(display), 10);
    _lifecycle->Paused.Add(On([display](bool isPaused) {
        if (!isPaused) display();
    }));
    _signalManager->Subscribe<InteractiveTutorialFinishSignal>(this, [this] {
        StopRoutine(_afterLesson);
        _afterLesson = StartRoutine(CelebrateAfterLesson());
    });
    _signalManager->Fire(ListenOnLanguageChangedSignal(On([this](Language) { DisplayDate(); })));
}

void MainMenuUiHandler::DisplayDate() {
    auto today = _clock->LocalNow().ToCalendar();
    auto nameOf = [](std::string_view type, int number) { return Localize(type, std::to_string(number)); };
    _dateText->SetTagValue("[dayOfWeek]", nameOf("SYSTEM_DAY", today.DayOfWeek));
    _dateText->SetTagValue("[month]", nameOf("SYSTEM_MONTH", today.Month));
    _dateText->SetTagValue("[day]", std::to_string(today.Day));
}

void MainMenuUiHandler::DisplayClock() {
    auto now = _clock->LocalNow().ToCalendar();
    _clockText->SetValue(Format("{:02}:{:02}", now.Hour, now.Minute));
}

void MainMenuUiHandler::CheckCampaignType() {
    if (_landing->FooterIdx != MainTabScreen::Campaign) return;
    if (_tutorial->IsLessonWaiting()) return;  // it begins in a moment, and would be missed in battle
    const SegmentDataModel* segment = _campaignPlayer->GetCurrentSegment();
    if (!segment) {
        ShowPopupSignal warning;
        auto text = [](const char* id, const char* usual) { return Localize("POPUP_CAMPAIGN_MISSING", id, usual); };
        warning.Title = text("HEADER_TITLE", "Warning");
        warning.Content = text("LABEL_DESCRIPTION", "Unable to get campaign data");
        warning.OkAction = On([this] { _device->Restart(); });
        return _signalManager->Fire(warning);
    }
    if (segment->SegmentType == SegmentType::Battle) {
        _battlePopup->Show();
        _campaignDisplay->DisplayCampaignPopup();
        _signalManager->Fire(ButtonClickedSignal("battle_button"));
    } else if (segment->SegmentType == SegmentType::Story) {
        if (_campaignPlayer->IsPlayingStory()) return;  // two taps, before the curtain catches them
        _campaignPlayer->WaitsForCurtain = this;
        _levelUpPopup->HoldBack(true);
        _signalManager->Fire(GlobalFadeOutSignal(On([this] {
            _campaignPlayer->WaitsForCurtain = nullptr;
            _controller->SetHeaderAndFooterActiveState(false);
            _campaignPlayer->PlaySegment(On(&MainMenuUiHandler::OnSegmentDone));
            // Another device may have gone on meanwhile.
            if (!_campaignPlayer->IsPlayingStory()) _signalManager->Fire(GlobalFadeInSignal());
            _signalManager->Fire(ButtonClickedSignal("vn_button"));
        })));
    }
}

void MainMenuUiHandler::OnSegmentDone() {
    _signalManager->Fire(CheckSummonListSignal());  // the last story of chapter 0 lights other lanterns
    _controller->SetHeaderAndFooterActiveState(true);
    _campaignDisplay->DisplayCampaignInfo();
    _incomeNotice->ResetPassiveIncomeNotifState(true);
    _tutorial->CheckTutorial();
    _controller->ShowMainMenu(MainTabScreen::Campaign);
    _levelUpPopup->HoldBack(false);
    StartRoutine(CelebrateStory());
}

// What the lesson has opened goes first, and the first ones only count once the server knows of them.
Routine MainMenuUiHandler::CelebrateAfterLesson() {
    co_await Until([this] { return _levelUpPopup->IsWelcome() && _uiLayers->GetCurrentUiLayer() == UiLayer::Main; });
    TellOfLevelUps();
}

// Behind a popup the menu stays as it was when that opened.
Routine MainMenuUiHandler::CelebrateStory() {
    co_await Seconds(0.5f);
    TellOfLevelUps();
}

}  // namespace ZVK
