#include "battle/view/Components.h"

#include "battle/view/BattleNumberManager.h"

namespace ZVK::Battle {

Engine::ComponentTable BattleViewComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &BattleNumberAnimHandler::Info, &BattleNumberDetailHandler::Info, &BattleNumberHandler::Info,
        &BattleNumberManager::Info,     &BattleTextHandler::Info,
    };
    return all;
}

}  // namespace ZVK::Battle
