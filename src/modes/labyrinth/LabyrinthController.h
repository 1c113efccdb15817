#pragma once

#include "battle/IBattleManager.h"
#include "data/requests/Endpoint.h"
#include "engine/Event.h"
#include "modes/labyrinth/LabyrinthDataManager.h"
#include "modes/labyrinth/LabyrinthSignals.h"

namespace Engine {
class Settings;
}

namespace ZVK {

class AnalyticDataManager;
class PlayerHeroes;
class PlayerProgress;
class Scheduler;
struct IHeroFrontLibrary;
struct ISceneLoaderService;

namespace Battle {
class BattleFormationData;
class ResultReporter;
}  // namespace Battle

// A run through the labyrinth: into its scene, through doors and battles, up the stairs, and out again.
//
// Only one action is on its way at a time; others do nothing meanwhile. Each that the scene starts ends with one of its
// two callbacks: `onFailed` when nothing follows and the scene may take taps again. By then the player has been told
// why, if there is anything to tell. A scene that goes away (for a battle, or since the labyrinth has shifted) gets
// neither.
class LabyrinthController : public Service {
public:
    using Reward = LabyrinthDataManager::Reward;

    // ---- In and out
    // `onLabyrinthDataFetchSuccess` gets what loads the scene, and runs it when it is ready.
    void OpenLabyrinth(
        const std::string& returnScene, Callback<Callback<>> onLabyrinthDataFetchSuccess, Callback<> onFailed = {});
    void GetLabyrinthData(Callback<Callback<>> onOpenLabyrinth = {}, Callback<> onFailed = {});
    void LoadLabyrinthData(Callback<> onLoadFinish);  // without entering it
    void LoadForBadge(Callback<> onLoadFinish);       // the same for a badge, for which nobody waits
    void QuitLabyrinth();
    void KickPlayer();  // the labyrinth has shifted; tells the player so, once
    bool KickWhenOver();
    void ShowLabyrinthCompletedPopup(Callback<> okAction);
    void ReloadData() {}

    // ---- Doors. `onInitiateSuccess` and `onDoorAnimationDone` show the way through and run what they get.
    void InitiateBattle(int doorIndex, OnDoorAnimationDone onInitiateSuccess, Callback<> onFailed = {});
    void OpenDoor(int doorIndex, OnDoorAnimationDone onDoorAnimationDone, bool bypassDoorAnimation = false,
        bool bypassViewReset = false, Callback<> requestSuccessCallbackIfBypassAny = {}, Callback<> onFailed = {});

    // ---- What the room holds where the player stands
    void InitiateEvent(Callback<> onInitiateEventSuccess, Callback<> onFailed = {});
    void InitiateHeal(Callback<> onInitiateHealSuccess, Callback<> onFailed = {});
    void InitiateResurrect(Callback<> onInitiateResurrectSuccess, Callback<> onFailed = {});
    void InitiateStaircase(Callback<> onInitiateStaircaseSuccess, Callback<> onFailed = {});
    void InitiateStairs(Callback<> onInitiateStairsSuccess, Callback<> onFailed = {});

    // ---- For the battle, which gives what they answer to the player
    void OnBattleWon(const Battle::BattleConfirmResult& confirmResult, Battle::ShowRewardCallback onBattleWon);
    void OnBattleLost(Callback<> callback);

    static constexpr char LastLabyrinthKey[] = "PreviousLabirynthId";  // the one that the player has entered last
    bool IsRequesting = false;
    // How the last step went, for the scene that is loaded after it.
    bool LastBusinessDone = true;
    bool LastActionIsBattle = false, LastActionIsClaimStairs = false, LastBattleWasWon = false;
    Event<> OnLabyrinthViewReset;  // the scene shows the room anew

private:
    using Data = std::shared_ptr<LabyrinthDataResponse>;

    void FetchRecord(Callback<Data> done);
    void TryToFetch(int attempt);
    void LoadLabyrinth(const LabyrinthDataResponse& reply);
    void ForgetLastStep();
    int PlayerRating() const;

    template <class Message, class Reply>
    void Act(const char* name, Endpoint<Message, Reply>& endpoint, const Message& message,
        Callback<std::shared_ptr<Reply>> taken, Callback<> onFailed);
    template <class Message, class Reply>
    void Resolve(const char* name, Endpoint<Message, Reply>& endpoint, void (LabyrinthDataManager::*take)(const Reply&),
        Callback<> done, Callback<> onFailed);
    void OnRefused(const char* name, const BaseResponse& refusal, const Callback<>& onFailed);
    void ResolveOpenDoorSuccessSequence(
        const OnDoorAnimationDone& showWay, bool bypassDoorAnimation, bool bypassViewReset, const Callback<>& done);

    void OpenBattle(int doorIndex);
    LabyrinthBattleMessage Describe(const Battle::BattleConfirmResult& confirmResult) const;
    void SendBattleResult(const Battle::BattleConfirmResult& confirmResult, Callback<bool> done);
    void OnShiftedInBattle(const Callback<bool>& done);
    void StartAnew(const Callback<bool>& done);

    const std::string& LabyrinthId() const;
    static bool IsWhole(const LabyrinthDataResponse& reply);

    bool _isKicking = false;  // the player is being told
    std::vector<Callback<Data>> _waitingForData;
    LabyrinthDataManager::Enemies _lastEnemiesFought;
    std::string _returnScene;

    Inject<SignalManager> _signalManager;
    Inject<ISceneLoaderService> _sceneLoaderService;
    Inject<Scheduler> _scheduler;
    Inject<LabyrinthDataManager> _dataManager;
    Inject<Settings> _settings;
    Inject<LabyrinthRequestManager> _requests;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<PlayerProgress> _playerProgress;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<Hero::FrontDetailBuilder> _frontDetailBuilder;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<Battle::IBattleManager> _battleManager;
    Inject<Battle::BattleFormationData> _formationData;
    Inject<Battle::ResultReporter> _results;
    Inject<AnalyticDataManager> _analyticDataManager;
};

}  // namespace ZVK
