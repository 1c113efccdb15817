#pragma once

#include "data/heroes/HeroFrontDetail.h"
#include "engine/Container.h"
#include "simulation/BattleConfirmResult.h"

namespace ZVK::Battle {

// What the formation screen works on: the enemies, and the party as it is put together.
class BattleFormationData : public Engine::Service {
public:
    // A hero placed in the formation.
    struct TempPlayerRoster {
        std::string RosterId;
        std::shared_ptr<Hero::HeroFrontDetail> HeroDetail;
        std::optional<HeroStatMultiplier> StatMultiplier;
    };

    void Reset();
    const TempPlayerRoster* GetTempPlayerRoster(std::string_view rosterId) const;
    std::vector<std::shared_ptr<Hero::HeroFrontDetail>> GetHeroDetails() const;
    int PartyCount() const { return static_cast<int>(TempPlayerRosters.size()); }

    // Ratings. Who isn't placed counts 0.
    static int GetPlayerTemporaryRosterRating(const TempPlayerRoster* tempRosterData);
    int GetPlayerTemporaryRosterCombatPoint(std::string_view rosterId) const {
        return GetPlayerTemporaryRosterRating(GetTempPlayerRoster(rosterId));
    }
    int GetTotalPlayerPartyRating() const { return GetTotalPlayerPartyRating(TempPlayerParty); }
    int GetTotalPlayerPartyRating(const std::vector<std::string>& party) const;
    int GetTotalEnemyPartyRating() const;

    std::vector<std::shared_ptr<HeroDetailStat>> EnemyList;
    std::vector<std::string> TempPlayerParty;  // six roster ids by slot, empty for free slots
    std::vector<TempPlayerRoster> TempPlayerRosters;
    BattleType CurrentBattleType = BattleType::None;
};

}  // namespace ZVK::Battle
