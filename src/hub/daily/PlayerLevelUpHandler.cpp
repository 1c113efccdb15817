#include "hub/daily/PlayerLevelUpHandler.h"

#include "data/player/Landing.h"
#include "data/player/PlayerLevelUpManager.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/GameState.h"
#include "foundation/RewardSum.h"
#include "foundation/SceneComponents.h"
#include "foundation/StartupSignals.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/RewardListView.h"

namespace ZVK {

DEFINE_COMPONENT(
    PlayerLevelUpHandler, FIELDS(_buttonClose, _level, _levelUpRewards, _nextLevelUpRewards, _nextLevel), EVENTS())

void PlayerLevelUpHandler::Initialize() {
    _signalManager->Subscribe<InteractiveTutorialStartSignal>(this, [this] { Object().SetActive(false); });
    _signalManager->Subscribe<PlayerExpUpdateSignal>(this, &PlayerLevelUpHandler::OnPlayerExpUpdate);
    _signalManager->Subscribe<PlayerLevelUpSignal>(this, &PlayerLevelUpHandler::OnPlayerLevelUp);
}

void PlayerLevelUpHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _buttonClose->Clicked.Add(On([this] { Cancel(); }));
}

void PlayerLevelUpHandler::OnPlayerExpUpdate(const PlayerExpUpdateSignal& update) {
    if (_displayPlayerDataHandler) _displayPlayerDataHandler->ChangeExpBar(update.ExpPercent);
}

bool PlayerLevelUpHandler::IsWelcome() const {
    return !_isHeldBack && _playerProgress->IsFTUECompleted() &&
           !(_tutorialManager && _tutorialManager->IsTutorialInProgress());
}

void PlayerLevelUpHandler::OnPlayerLevelUp() {
    if (!IsWelcome()) return;
    _signalManager->Fire(RegisterActionQueueSignal(On(&PlayerLevelUpHandler::DisplayLevelUp)));
}

// What is pending may have grown since the signal, or have been shown.
void PlayerLevelUpHandler::DisplayLevelUp(Callback<> done) {
    if (_isHeldBack || _landing->FooterIdx != MainTabScreen::Campaign ||
        !_playerLevelUpManager->IsLevelUpRewardExists())
        return done();
    _onDeactive = std::move(done);
    PlayerLevelUpSignal levelUp = _playerLevelUpManager->Pending();
    _playerLevelUpManager->GiveRewards();

    _level->SetValue(std::to_string(levelUp.Level));
    if (_displayPlayerDataHandler) _displayPlayerDataHandler->RefreshLevel();
    RewardItems all;
    for (const auto& [level, reward] : levelUp.LevelUpRewards) {
        AddUp(all, reward.Rewards);
        TrackRewardAnalytic<PlayerLevelUpRewardAnalyticSignal>(*_signalManager, reward.Rewards);
    }
    _levelUpRewards->Show(all, false);
    _nextLevelUpRewards->Show(levelUp.Next ? levelUp.Next->Rewards : RewardItems(), false);
    _nextLevel->SetActive(levelUp.Next.has_value());
    FadeIn();
    _signalManager->Fire(
        UserLevelUpSignal({{"level_after", levelUp.Level}, {"xp_after", _playerLevelUpManager->Experience()}}));
}

void PlayerLevelUpHandler::OnDisable() {
    BasePopupUiHandler::OnDisable();
    _onDeactive.RunOnce();
}

}  // namespace ZVK
