#pragma once

#include "hub/HubFeatures.h"
#include "modes/tower/BaseTowerController.h"

namespace ZVK {

class DungeonTowerDataManager;
class PlayerProgress;
namespace Dungeon {
class DungeonDataManager;
}

// Visits to a dungeon, which looks like a tower and closes with its event.
class DungeonTowerController : public BaseTowerController, public IDungeonDoor {
public:
    // Without a callback the tower opens at once. What can't be entered is told; a second tap does nothing.
    void EnterTowerDungeon(
        const std::string& eventId, Callback<> enterDungeonSuccessCallback = {}, Callback<> refused = {}) override;
    void OpenTower(const std::string& returnScene, Callback<Callback<>> onTowerDataLoaded, bool isTesting = false);

    void QuitTower() override;
    void KickPlayer() override;
    bool InitiateBattle(bool byPassAutoWin) override;
    void SendBattleResults(bool winState, const Ids& formations, const Battle::BattleConfirmResult& result,
        Callback<bool> successCallback) override;

protected:
    void OnLeft() override;
    bool KickWhenOver() override;
    void OpenChest(Callback<bool> answer) override;
    void Reload(Callback<> done) override;

private:
    Inject<Dungeon::DungeonDataManager> _dungeonDataManager;
    Inject<DungeonTowerDataManager> _dungeonTowerDataManager;
    Inject<PlayerProgress> _playerProgress;
    bool _isEntering = false;
};

}  // namespace ZVK
