#pragma once

#include "modes/tower/DungeonTowerController.h"
#include "modes/tower/DungeonTowerDataManager.h"
#include "modes/tower/TowerController.h"
#include "modes/tower/TowerDataManager.h"

namespace ZVK {

// Which tower the scene shows: the dungeon that was entered, or else the one that stays.
class ActiveTower : public Service {
public:
    bool IsDungeon() const { return _dungeonController->IsActive; }
    BaseTowerController& Controller() const {
        return IsDungeon() ? static_cast<BaseTowerController&>(*_dungeonController) : *_controller;
    }
    BaseTowerDataManager& Data() const { return IsDungeon() ? static_cast<BaseTowerDataManager&>(*_dungeon) : *_tower; }

private:
    Inject<TowerController> _controller;
    Inject<TowerDataManager> _tower;
    Inject<DungeonTowerController> _dungeonController;
    Inject<DungeonTowerDataManager> _dungeon;
};

}  // namespace ZVK
