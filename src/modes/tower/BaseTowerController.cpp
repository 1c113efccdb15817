#include "modes/tower/BaseTowerController.h"

#include "battle/BattleFormationData.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "foundation/GameState.h"
#include "foundation/ISceneLoaderService.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "modes/tower/BaseTowerDataManager.h"
#include "modes/tower/TowerSignals.h"

#include <algorithm>

namespace ZVK {

void BaseTowerController::Initialize() {
    _signalManager->Subscribe<SceneLoadedSignal>(this, [this](const SceneLoadedSignal& loaded) {
        if (loaded.Scene && loaded.Scene->Name() == "Main") OnLeft();
    });
}

// ---- In and out

void BaseTowerController::EnterTower(
    const std::string& returnScene, BaseTowerDataManager& tower, const Callback<Callback<>>& onOpen) {
    _returnScene = returnScene;
    _currentTowerDataManager = &tower;
    _signalManager->Fire(OpenTowerSignal());
    if (onOpen)
        onOpen(On(&BaseTowerController::LoadTower));
    else
        LoadTower();
}

void BaseTowerController::LoadTower() {
    IsActive = true;
    StartFloorChangeSequence.Clear();
    EndFloorChangeSequence.Clear();
    _sceneLoaderService->LoadSceneAsync("Tower");
}

void BaseTowerController::QuitTower() {
    if (_returnScene.empty()) _returnScene = "Main";
    IsActive = false;
    _sceneLoaderService->LoadSceneAsync(_returnScene);
}

void BaseTowerController::ResetTowerController(bool) {
    _lastActionIsBattle = _lastBattleWon = _isKicking = false;
    StartFloorChangeSequence.Clear();
    EndFloorChangeSequence.Clear();
}

// ---- From floor to floor

void BaseTowerController::OnTowerSceneLoaded() {
    if (_lastActionIsBattle && _lastBattleWon) InitiateStartFloorChangeSequence();
}

void BaseTowerController::InitiateStartFloorChangeSequence() {
    const BaseTowerDataManager& tower = *_currentTowerDataManager;
    if (tower.TowerIsCompleted) {
        auto last = tower.GetFloorData(tower.MaximumFloorNumber());
        if (last && last->Type == Shared::TowerType::Battle) return;
    }
    StartFloorChangeSequence(On([this] { EndFloorChangeSequence(); }));
}

// ---- Chests

void BaseTowerController::InitiateEvent() {
    if (_isOpeningChest || KickWhenOver()) return;
    _isOpeningChest = true;
    OpenChest(On([this, floor = _currentTowerDataManager->CurrentFloorNumber()](bool isOpen) {
        _isOpeningChest = _lastActionIsBattle = false;
        if (isOpen) return InitiateStartFloorChangeSequence();
        if (KickWhenOver()) return;  // as the refusal may have told
        Reload(On([this, floor] {
            const BaseTowerDataManager& tower = *_currentTowerDataManager;
            if (tower.CurrentFloorNumber() == floor && !tower.TowerIsCompleted) return;
            _playerDataManager->ReloadPlayerData();
            InitiateStartFloorChangeSequence();
        }));
    }));
}

// ---- Battles

bool BaseTowerController::OpenBattle(Battle::BattleType type, std::shared_ptr<const Shared::TeamPresetDataModel> team) {
    const BaseTowerDataManager& tower = *_currentTowerDataManager;
    auto enemies = tower.GetEnemiesOnFloor(tower.CurrentFloorNumber());
    if (std::ranges::none_of(enemies, SomebodyAt)) {
        Log::Error("Floor {} Has Zero Enemies", tower.CurrentFloorNumber());
        _signalManager->Fire(ShowPopupSignal("popup.tower_floor_empty"));
        return false;
    }
    auto battle = std::make_shared<Battle::FrontBattleInfo>(Battle::NewBattleSeed());
    auto visuals = std::make_shared<Battle::BattleZiviVisualInfo>(_playerHeroes->HeroFrontDetails);
    bool isAnybodyKnown = false;
    for (int slot = 0; slot < std::min<int>(6, static_cast<int>(enemies.size())); ++slot) {
        const Shared::HeroTowerNPC* enemy = SomebodyAt(enemies[static_cast<size_t>(slot)]);
        if (!enemy) continue;
        auto detail = _heroDataLibrary->TryGetHeroFrontData(enemy->HeroId)
                          ? _frontDetailBuilder->Build(enemy->HeroId, enemy->Level)
                          : nullptr;
        if (!detail) {
            Log::Error("HeroId {} Excluded From The Battle Because It Has No HeroData", enemy->HeroId);
            continue;
        }
        battle->AddRightSide(detail.get(), slot, {},
            Battle::HeroStatMultiplier{enemy->HealthModifier, enemy->AttackModifier}, enemy->Type);
        visuals->AddBattleParticipantVisualId(slot + 6, "", detail->CurrentSkinVisualAssetId);
        isAnybodyKnown = true;
    }
    if (!isAnybodyKnown) {  // a victory over nobody wouldn't count
        _signalManager->Fire(ShowPopupSignal("popup.unknown_zivi"));
        return false;
    }
    ResetTowerController(false);
    _battleManager->TeamPreset = std::move(team);  // also none: another mode may have left one
    _battleManager->OpenBattle(battle,
        {.BattleType = type,
            .ReturnScreen = "Tower",
            .OnBattleWon = On(&BaseTowerController::OnBattleWon),
            .OnBattleLost = On(&BaseTowerController::OnBattleLost)},
        Battle::BattleBackgroundInfo(tower.GetBattleStage()), visuals);
    return true;
}

void BaseTowerController::OnBattleWon(
    const Battle::BattleConfirmResult& confirmResult, Battle::ShowRewardCallback callback) {
    auto rewards = _currentTowerDataManager->CurrentRewards;  // the report moves on to the next floor
    SendBattleResults(true, _formationData->TempPlayerParty, confirmResult,
        On([callback, rewards](bool counts) { callback(counts ? rewards : BaseTowerDataManager::Rewards()); }));
}

void BaseTowerController::OnBattleLost(Callback<> callback) {
    SendBattleResults(false, _formationData->TempPlayerParty, Battle::BattleConfirmResult::Lost(),
        On([callback](bool) { callback(); }));
}

}  // namespace ZVK
