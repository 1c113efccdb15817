#pragma once

#include "engine/Container.h"
#include "records/Formations.h"
#include "simulation/BattleConfirmResult.h"

namespace ZVK {
class PlayerHeroes;
}

namespace ZVK::Battle {

// The modes that have rules for parties: the rule of the running arena season, or those of the current dungeon room in
// their order.
struct IBattleRestrictionSource {
    virtual ~IBattleRestrictionSource() = default;
    virtual std::vector<std::shared_ptr<const Shared::IFormationRestriction>> GetRestrictions(
        BattleType battleType) const = 0;
};

// Who may not join the party of a battle, by the rules of its mode. Some heroes are banned from the start; where no
// hero may be there twice, the doubles of those in the formation are banned too, for as long as these stay.
class BattleRestrictionData : public Engine::Service {
public:
    // For a new battle.
    void Init(BattleType battleType);
    bool IsBanned(std::string_view rosterId) const;
    void OnPlayerZiviFormationChanged(const std::vector<std::string>& rosterIds);

    std::vector<std::string> StaticBannedRosterIdList, DynamicBannedRosterIdList;
    bool IsActive = false;  // some rule applies
    // What the rule panel shows; only of use while a rule applies.
    std::shared_ptr<const Shared::IFormationRestriction> Restriction;

private:
    Engine::Inject<PlayerHeroes> _playerHeroes;
    Engine::Inject<IBattleRestrictionSource, Engine::Maybe> _source;
    bool _noDuplicateRestrictionActive = false;
};

}  // namespace ZVK::Battle
