#include "modes/ModeRestrictions.h"

#include "modes/dungeon/DungeonDataManager.h"

namespace ZVK {

std::vector<std::shared_ptr<const Shared::IFormationRestriction>> ModeRestrictions::GetRestrictions(
    Battle::BattleType battleType) const {
    if (battleType == Battle::BattleType::Dungeon) return _dungeons->GetRestrictions();
    return {};
}

}  // namespace ZVK
