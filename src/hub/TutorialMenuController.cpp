#include "hub/TutorialMenuController.h"

#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "foundation/PlayerSignals.h"
#include "foundation/Scheduler.h"
#include "foundation/UiLayerSaverService.h"
#include "hub/FeatureMenus.h"
#include "hub/FooterMenuUiHandler.h"
#include "hub/MainMenuController.h"
#include "hub/SideUiHandler.h"
#include "hub/daily/DailyBonusUiHandler.h"
#include "hub/daily/TreasureChestHandler.h"
#include "story/CampaignPlayer.h"

namespace ZVK {

void TutorialMenuController::Initialize() {
    // What closes may make room for the next screen.
    _signalManager->Subscribe<CurrentUiLayerChangedSignal>(this, [this](const CurrentUiLayerChangedSignal& changed) {
        if (changed.UiLayer != UiLayer::Main || !_isLessonWaiting) return;
        _scheduler->AddScheduledAction(0.1f, On([this] {
            if (std::exchange(_isLessonWaiting, false)) CheckTutorialPopup();
        }));
    });
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, &TutorialMenuController::CheckLockMenu);
    if (_mainMenu->IsBeginning()) {
        _mainMenu->SetHeaderAndFooterActiveState(false);
        // What doesn't begin leaves him in the menu.
        _campaignPlayer->PlaySegment(On([this] {
            _mainMenu->ShowMainMenu(MainTabScreen::Campaign);
            CheckLockMenu();
        }));
    } else {
        CheckTutorial();
    }
    _signalManager->Fire(DisplayTutorialDoneSignal());
}

void TutorialMenuController::CheckTutorial() {
    CheckLockMenu();
    CheckTutorialPopup();
}

// Also while one ends with the way back to the campaign, which is told a moment after the player has come there.
bool TutorialMenuController::IsLessonWaiting() const {
    const auto& step = _tutorialManager->CurrentDialogue;
    bool isComingBack = step && step->Action.Action == ActionType::MainMenuChanged &&
                        step->Action.Label == NameOf(MainTabScreen::Campaign);
    return _isLessonWaiting || _isNextAwaited || isComingBack;
}

// Nobody speaks over what the player has opened meanwhile. Only the calendar opens by itself, for its lesson.
bool TutorialMenuController::MayBegin() {
    _isLessonWaiting = _uiLayers->GetCurrentUiLayer() != UiLayer::Main && !_dailyBonus->IsOpened();
    return !_isLessonWaiting;
}

void TutorialMenuController::CheckLockMenu() {
    const auto& entries = _tutorialManager->GetAllTutorialDatas();
    for (size_t i = 0; i < entries.size(); ++i) {
        const TutorialData& entry = *entries[i];
        bool hasLesson = entry.TutorialSequence != nullptr;
        TutorialMenuLock lock = entry.TutorialMenuLock;
        if (lock == TutorialMenuLock::BASE) CheckFooterToggle(i, MainTabScreen::Base, hasLesson);
        if (lock == TutorialMenuLock::ZIVILIST) CheckFooterToggle(i, MainTabScreen::ZiviList, hasLesson);
        if (lock == TutorialMenuLock::ERRAND) CheckFooterToggle(i, MainTabScreen::City, hasLesson);
        CheckButton([&] { SetLocked(lock, false); }, [&] { SetLocked(lock, true); }, entry);
    }
}

// By the lessons done: a tab that has one is open from the start, so that it can lead there.
void TutorialMenuController::CheckFooterToggle(size_t index, MainTabScreen tab, bool forceOpen) {
    CheckButton(index, [&] { _footer->SetLocked(tab, false); }, [&] { _footer->SetLocked(tab, true); }, forceOpen);
}

// By the place in the campaign.
void TutorialMenuController::SetLocked(TutorialMenuLock lock, bool isLocked) {
    switch (lock) {
        case TutorialMenuLock::FRIENDS:
            _footer->SetLocked(MainTabScreen::Friend, isLocked);
            return _base->SetLocked(lock, isLocked);
        case TutorialMenuLock::ASCENSION:
        case TutorialMenuLock::BLACKSMITH: return _base->SetLocked(lock, isLocked);
        case TutorialMenuLock::ERRAND:
        case TutorialMenuLock::GENERALSTORE:
        case TutorialMenuLock::LABYRINTH:
        case TutorialMenuLock::ARENA: return _city->SetLocked(lock, isLocked);
        case TutorialMenuLock::PASSIVELOOT:
            return isLocked ? _chest->DisableTreasureChestButton() : _chest->EnableTreasureChestButton();
        case TutorialMenuLock::BAG: return _sideBar->SetBagLocked(isLocked);
        case TutorialMenuLock::QUEST: return _sideBar->SetQuestLocked(isLocked);
        default: return;
    }
}

}  // namespace ZVK
