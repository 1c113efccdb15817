#include "battle/view/BattleViewController.h"

#include "battle/BattleRestrictionData.h"
#include "battle/IBattleManager.h"
#include "battle/view/BattleBackgroundManager.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleFormationLevelManager.h"
#include "battle/view/BattleFormationManager.h"
#include "battle/view/BattleSelection.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/TurnDisplayHandler.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "foundation/IAudioManager.h"

namespace ZVK::Battle {

void BattleViewController::InitScreen(Callback<> onBattleStart) {
    _startBattleUiSequenceDone = _battleManager->CurrentBattleType() == BattleType::Simulator;
    _battleBackgroundManager->InitBattleBackground(_battleManager->CurrentBattleBackgroundInfo());
    _onBattleStart = std::move(onBattleStart);
    PlayBgm();
}

void BattleViewController::PlayBgm() {
    std::string track = _audioManager->GetSavedBgm();
    if (track.empty()) track = "BGM_Investigation_Intense";
    bool isIntroduction = _playerDataManager && _playerDataManager->IsPlayerDataAvailable() &&
                          _battleManager->CurrentBattleType() != BattleType::Simulator &&
                          _playerProgress->Place() < CampaignPlaces::FirstMenu;
    if (isIntroduction)
        _audioManager->PlayBgm("BGM_Intense_EpicBattle_Repeat", -1, 1, BGMAudioType::CALM);
    else
        _audioManager->PlayBgm(track, -1, 1, BGMAudioType::INTENSE);
}

void BattleViewController::ViewZiviSelect() {
    BattleType type = _battleManager->CurrentBattleType();
    _battleRestrictionData->Init(type);
    _battleFormationManager->Init(type);
    _battleFormationLevelManager->Init();
    _battleFormationManager->CreateEnemyAvatars();
    _cameraHandler->InitializeFormationSelectionCamera();
    _selection->ShowHeroSelection(type);
    _selection->DisplayRating();
    _selection->WaitAvatarSpawn(2);

    Callback<ReenableBattleButtonDelegate> action{
        this, [this](ReenableBattleButtonDelegate) { NormalBattleButtonCallback(); }};
    bool canPause = true, canBeCalledMultipleTimes = false;
    std::string stringId;
    auto* battleInfo = _battleManager->CurrentBattleInfo().get();
    if (auto* mode = dynamic_cast<IHasBattleButtonInitializer*>(battleInfo)) {
        canPause = mode->CanPause();
        canBeCalledMultipleTimes = mode->CanBeCalledMultipleTimes();
        stringId = mode->StringId();
        if (Callback<const ButtonBattleParams&> callback = mode->ButtonCallback())
            action = On([this, callback, normal = action](ReenableBattleButtonDelegate reenable) {
                callback({std::move(reenable), normal, _uiHandler.get()});
            });
    }
    if (auto* listener = dynamic_cast<IBattleStartListener*>(battleInfo))
        _onBattleStart = On([listener, start = _onBattleStart] { listener->OnBattleStart(start); });

    _battleFormationManager->Set3DFormationInputActiveState(true);
    _selection->InitializeBattleButton(canBeCalledMultipleTimes, std::move(action), stringId, canPause);
}

void BattleViewController::NormalBattleButtonCallback() {
    _audioManager->PlaySfx("SFX_BattleBegin");
    _battleFormationManager->PrepareBattle(_battleManager->CurrentBattleType());
    _onBattleStart();
}

void BattleViewController::ViewBattle() {
    _cameraHandler->InitializeBattleCamera();
    _uiHandler->ShowBattle(On([this] { _startBattleUiSequenceDone = true; }));
}

void BattleViewController::ShowTurn(int curActorIdx, std::span<const HeroSpeed> curSpeedList) {
    _turnDisplayHandler->ShowNextTurn(curActorIdx, curSpeedList);
}

void BattleViewController::ShowRound(int round, int maxRound) { _uiHandler->DisplayRound(round, maxRound); }
void BattleViewController::ShowEndRound() { _turnDisplayHandler->EndRound(); }
void BattleViewController::DisplayVictory(const BattleConfirmResult& result) { _uiHandler->DisplayVictory(result); }
void BattleViewController::DisplayDefeat() { _uiHandler->DisplayDefeat(); }

}  // namespace ZVK::Battle
