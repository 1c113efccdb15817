#pragma once

#include "modes/tower/BaseTowerController.h"

namespace ZVK {

class AnalyticDataManager;
class TowerDataManager;
struct TowerRequestManager;

// Visits to the tower that stays for ever.
class TowerController : public BaseTowerController {
public:
    // `onOpenTower` gets what loads the scene, and runs it when it is ready; without it that happens at once.
    // `onFailed` runs when the tower can't be loaded, which the player has been told.
    void OpenTower(const std::string& returnScene, Callback<Callback<>> onOpenTower, bool isTesting = false,
        Callback<> onFailed = {});

    bool InitiateBattle(bool byPassAutoWin) override;
    void SendBattleResults(bool winState, const Ids& formations, const Battle::BattleConfirmResult& result,
        Callback<bool> successCallback) override;

protected:
    void OpenChest(Callback<bool> answer) override;
    void Reload(Callback<> done) override;

private:
    void Track(int floor, bool winState);

    Inject<TowerDataManager> _towerDataManager;
    Inject<TowerRequestManager> _towerRequestManager;
    Inject<AnalyticDataManager> _analyticDataManager;
};

}  // namespace ZVK
