#pragma once

#include "battle/BattleRestrictionData.h"

namespace ZVK {

namespace Dungeon {
class DungeonDataManager;
}
class FightClubDataManager;

// The rules for parties of all modes that have some.
class ModeRestrictions : public Engine::Service, public Battle::IBattleRestrictionSource {
public:
    std::vector<std::shared_ptr<const Shared::IFormationRestriction>> GetRestrictions(
        Battle::BattleType battleType) const override;

private:
    Engine::Inject<Dungeon::DungeonDataManager> _dungeons;
    Engine::Inject<FightClubDataManager> _fightClub;
};

}  // namespace ZVK
