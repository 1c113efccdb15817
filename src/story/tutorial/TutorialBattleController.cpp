#include "story/tutorial/TutorialBattleController.h"

#include "battle/IBattleManager.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/DisplayResultHandlers.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/StringExtensions.h"

namespace ZVK {

void TutorialBattleController::Initialize() {
    CheckLockMenu();
    // An old one that is fought again isn't the place that a lesson is about.
    if (_battleManager->CurrentBattleType() == Battle::BattleType::Campaign) CheckTutorialPopup();
    _signalManager->Subscribe<TriggerSpecialTutorialSignal>(this, &TutorialBattleController::PlayHiddenTutorial);
}

void TutorialBattleController::CheckLockMenu() {
    auto* defeat = _battleUi->DisplayDefeatHandler();
    const auto& entries = _tutorialManager->GetAllTutorialDatas();
    for (size_t i = 0; i < entries.size(); ++i) {
        if (entries[i]->TutorialMenuLock == TutorialMenuLock::ZIVILIST)
            CheckButton(i, [=] { defeat->EnableUpgradeZivi(); }, [=] { defeat->DisableUpgradeZivi(); }, false);
        if (entries[i]->TutorialMenuLock == TutorialMenuLock::BASE)
            CheckButton(i, [=] { defeat->EnableSummonZivi(); }, [=] { defeat->DisableSummonZivi(); }, false);
    }
}

void TutorialBattleController::PlayHiddenTutorial() {
    if (_playerProgress->Place() >= CampaignPlaces::ChapterOne || _localSettings->IsHiddenTutorialAlreadyTriggered())
        return;
    if (std::ranges::count(TutorialConstants::DISABLE_HIDDEN_TUTORIAL_SEGMENTS, _playerProgress->Place().Segment))
        return;
    if (ToUpper(_scenes->Active()->Name()) != "BATTLE") return;
    auto special = _tutorialManager->SpecialTriggerTutorial();
    if (!special) return Log::Error("Failed Trigger Special Trigger Tutorial. Tutorial Data Null");
    _signalManager->Fire(InteractiveTutorialStartSignal(
        special->TutorialSequence, On([this] { _localSettings->SaveHiddenTutorial(); })));
}

}  // namespace ZVK
