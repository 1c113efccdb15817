#include "battle/BattleManager.h"

#include "battle/TeamPresets.h"
#include "battle/view/BattleModes.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "foundation/ActivitySignals.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/ISceneLoaderService.h"

#include <algorithm>
#include <random>

namespace ZVK::Battle {

int NewBattleSeed() {
    std::random_device source;
    return std::uniform_int_distribution<int>(0)(source);
}

void BattleManager::OpenBattle(std::shared_ptr<FrontBattleInfo> battleInfo, BattleCommand battleCommand,
    BattleBackgroundInfo backgroundInfo, std::shared_ptr<BattleZiviVisualInfo> ziviVisualInfo) {
    _currentBattleInfo = std::move(battleInfo);
    _currentBattleBackgroundInfo = std::move(backgroundInfo);
    _ziviVisualInfo = std::move(ziviVisualInfo);
    _battleCommand = std::move(battleCommand);
    _returnScene = _battleCommand.ReturnScreen;
    _secondaryBattleSetting.FastBattleSequenceSetting =
        CurrentBattleType() != BattleType::Simulator && _playerMemory->Setting.FasterBattleSetting;
    InitTemporaryRoster();
    OpenScene(false);
}

void BattleManager::InitTemporaryRoster() {
    if (TeamPreset) {
        TeamPreset::AddTemporaryTeamRoster(*_playerHeroes, TeamPreset.get());
        _playerMemory->BeginGuestParty(CurrentBattleType(), TeamPreset::AsRosterIds(TeamPreset->FormationPreset));
    }
    TeamPreset::AddTemporaryTeamRoster(*_playerHeroes, TemporartyRosters);
    LastTeamPreset = nullptr;
    if (!_ziviVisualInfo) return;
    // The mode has noted only how the player's own heroes look.
    for (const auto& [rosterId, hero] : _playerHeroes->HeroFrontDetails)
        if (TeamPreset::FindGuest(*_playerHeroes, rosterId))
            _ziviVisualInfo->AddRosterVisualAssetId(rosterId, hero->CurrentSkinVisualAssetId);
}

void BattleManager::ResetTemporaryRoster() {
    TeamPreset::RemoveTemporaryTeamRoster(*_playerHeroes);
    _playerMemory->EndGuestParty();
    LastTeamPreset = std::exchange(TeamPreset, nullptr);
}

void BattleManager::OpenScene(bool forceUseFadeOut) {
    Engine::Callback<> open = On([this] {
        _sceneLoaderService->LoadSceneAsync("Battle");
        _signalManager->Fire(BattleFormationReadySignal());
        Engine::Log::Info("A battle opens: {}", Engine::NameOf(CurrentBattleType()));
    });
    bool hasFadeOut = CurrentBattleType() == BattleType::Arena || CurrentBattleType() == BattleType::None;
    if (hasFadeOut || forceUseFadeOut)
        _signalManager->Fire(GlobalFadeOutSignal(open));
    else
        open();
}

void BattleManager::WinBattle(const BattleConfirmResult& confirmResult, ShowRewardCallback callback) {
    if (_battleCommand.OnBattleWon)
        _battleCommand.OnBattleWon(confirmResult, callback);
    else
        callback({});
    ResetTemporaryRoster();
    if (CurrentBattleType() == BattleType::Campaign)
        _playerMemory->SetLastWonCampaignParty(_playerMemory->GetPartyMember(BattleType::Campaign));
    _settings->Flush();  // the game may be over before the server answers
}

void BattleManager::LoseBattle(Engine::Callback<> callback) {
    if (_battleCommand.OnBattleLost)
        _battleCommand.OnBattleLost(callback);
    else
        callback();
    ResetTemporaryRoster();
}

void BattleManager::Leave(const std::string& scene) {
    _battleCommand.OnBattleClose();
    _sceneLoaderService->LoadSceneAsync(scene);
}

void BattleManager::CloseBattle() {
    if (_battleCommand.OnBattleDone)
        _battleCommand.OnBattleDone(On([this] { Leave(_returnScene); }));
    else
        Leave(_returnScene);
}

void BattleManager::CancelBattle() {
    Leave(_battleCommand.ReturnScreen);
    ResetTemporaryRoster();
}

bool BattleManager::FindEnemiesAgain() {
    auto conditions = _labyrinth->GetEnemyConditions();
    for (int slot : EnemySide)
        if (const auto& condition = conditions[static_cast<size_t>(slot - SideSize)])
            _currentBattleInfo->SetModifier(slot, condition);
        else
            EmptySlot(slot);
    return std::ranges::any_of(conditions, [](const auto& condition) { return condition.has_value(); });
}

bool BattleManager::CanAnybodyFight() const {
    return std::ranges::any_of(_playerHeroes->HeroFrontDetails,
        [this](const auto& hero) { return _labyrinth->GetHeroCondition(hero.first).HealthRatio > 0; });
}

void BattleManager::RestartBattle() {
    if (CurrentBattleType() == BattleType::Labyrinth && !(FindEnemiesAgain() && CanAnybodyFight()))
        return _signalManager->Fire(GlobalFadeOutSignal(On([this] { Leave(_battleCommand.ReturnScreen); })));
    for (int slot : PlayerSide) EmptySlot(slot);  // the player chooses a new party
    _currentBattleInfo->BattleSeed = NewBattleSeed();
    if (LastTeamPreset) TeamPreset = LastTeamPreset;
    InitTemporaryRoster();
    OpenScene(true);
}

}  // namespace ZVK::Battle
