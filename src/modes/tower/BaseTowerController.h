#pragma once

#include "battle/IBattleManager.h"
#include "engine/Event.h"
#include "foundation/SignalManager.h"

namespace ZVK {

class BaseTowerDataManager;
class PlayerDataManager;
struct IHeroFrontLibrary;
struct ISceneLoaderService;
class PlayerHeroes;

namespace Battle {
class BattleFormationData;
class ResultReporter;
}  // namespace Battle
namespace Hero {
class FrontDetailBuilder;
}

// A visit to a tower: into its scene, through the battles and chests of its floors, and out again. When a floor has
// been cleared, the scene's views show the way to the next one: whoever takes part adds itself to the two lists below
// before the scene's first frame.
class BaseTowerController : public Service, public IInitializable {
public:
    using Ids = std::vector<std::string>;

    void Initialize() override;

    virtual void QuitTower();
    virtual void KickPlayer() {}   // when the tower closes
    virtual void InitiateEvent();  // opens the current floor's chest
    // The current floor's battle. False when there is nobody to fight, which the player has been told.
    virtual bool InitiateBattle(bool byPassAutoWin) = 0;
    // The callback gets false when the result doesn't count.
    virtual void SendBattleResults(bool winState, const Ids& formations, const Battle::BattleConfirmResult& result,
        Callback<bool> successCallback) = 0;
    virtual void ResetTowerController(bool isTesting);

    void LoadTower();
    void OnTowerSceneLoaded();  // its floors stand
    void InitiateStartFloorChangeSequence();

    // For the battle, which gives what they answer to the player.
    void OnBattleWon(const Battle::BattleConfirmResult& confirmResult, Battle::ShowRewardCallback callback);
    void OnBattleLost(Callback<> callback);

    // The first gets what runs the second, for whoever shows the change.
    Event<Callback<>> StartFloorChangeSequence;
    Event<> EndFloorChangeSequence;
    bool IsActive = false;  // this tower is the one in the scene
    bool LastActionIsBattle() const { return _lastActionIsBattle; }
    bool LastBattleWon() const { return _lastBattleWon; }

protected:
    // `team` are heroes lent for this battle.
    bool OpenBattle(Battle::BattleType type, std::shared_ptr<const Shared::TeamPresetDataModel> team = nullptr);
    // The main menu is there: whatever way led out of the tower, it is over.
    virtual void OnLeft() { IsActive = false; }
    virtual bool KickWhenOver() { return false; }  // then the player is on his way out
    // Asks the server, and takes what the chest gives. The answer is false for a refusal, which the player has been
    // told.
    virtual void OpenChest(Callback<bool> answer) = 0;
    // The server may have counted what it never answered.
    virtual void Reload(Callback<> done) = 0;
    void EnterTower(const std::string& returnScene, BaseTowerDataManager& tower, const Callback<Callback<>>& onOpen);

    Inject<ISceneLoaderService> _sceneLoaderService;
    Inject<Hero::FrontDetailBuilder> _frontDetailBuilder;
    Inject<Battle::IBattleManager> _battleManager;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<SignalManager> _signalManager;
    Inject<Battle::BattleFormationData> _formationData;
    Inject<Battle::ResultReporter> _results;

    bool _byPassAutoWin = false;
    bool _lastActionIsBattle = false, _lastBattleWon = false;
    bool _isKicking = false;  // the player is being told
    bool _isOpeningChest = false;
    std::string _returnScene;
    BaseTowerDataManager* _currentTowerDataManager = nullptr;  // a service of the application, too
};

}  // namespace ZVK
