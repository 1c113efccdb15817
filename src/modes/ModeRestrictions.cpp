#include "modes/ModeRestrictions.h"

#include "modes/dungeon/DungeonDataManager.h"
#include "modes/league/FightClubDataManager.h"

namespace ZVK {

std::vector<std::shared_ptr<const Shared::IFormationRestriction>> ModeRestrictions::GetRestrictions(
    Battle::BattleType battleType) const {
    if (battleType == Battle::BattleType::Dungeon) return _dungeons->GetRestrictions();
    if (battleType != Battle::BattleType::Arena) return {};
    auto season = _fightClub->Current();
    auto arena = season ? _fightClub->GetArena(season->ArenaId) : nullptr;
    if (!arena || !arena->Restriction) return {};
    return {arena->Restriction};
}

}  // namespace ZVK
