#include "modes/tower/TowerEntrances.h"

#include "modes/dungeon/DungeonDataManager.h"
#include "modes/tower/DungeonTowerController.h"
#include "modes/tower/TowerController.h"

namespace ZVK {

DEFINE_COMPONENT(TowerEntrance, FIELDS(), EVENTS())
DEFINE_COMPONENT(DungeonTowerEntrance, FIELDS(), EVENTS())

void TowerEntrance::Prepare(Callback<bool> answer) {
    _controller->OpenTower("Main", On([this, answer](Callback<> load) {
        _load = std::move(load);
        answer(true);
    }),
        false, On([answer] { answer(false); }));
}

void DungeonTowerEntrance::Prepare(Callback<bool> answer) {
    bool isEntered = _dungeons->CurrentActiveDungeon != nullptr;
    if (!isEntered) _features->Open(HubFeature::EventSelection);
    answer(isEntered);
}

void DungeonTowerEntrance::Open(const std::string&) { _controller->OpenTower("Main", {}); }

}  // namespace ZVK
