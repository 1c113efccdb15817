#pragma once

#include "simulation/BattleRandom.h"
#include "simulation/HeroDetail.h"

#include <deque>
#include <map>

namespace ZVK::Battle {

// A hero that may appear in the small battle of the main menu. The player's have the indexes 0 to 5, enemies 6 to 11.
struct MiniBattleParticipant {
    int PartyIndex = 0;
    std::string HeroId, AssetId;  // of the skin; empty for the hero's default one
    std::shared_ptr<const Battle::HeroDetailStat> HeroDetailStat;
    bool IsShadow = false;  // of the hero
};

// One blow. It takes one hit off the target, whatever the number over it says.
struct MiniIncident {
    int AttackerIndex = 0, TargetIndex = 0;
    int DamageValue = 1, DummyDamageValue = 0;
};

// Decides who hits whom in a battle that never ends: three stand on each side, and whoever falls is replaced. It is
// only to be looked at, so chance is free here.
class MiniBattleGenerator {
public:
    static constexpr int ZiviPerTeam = 3;
    using Hits = std::vector<std::pair<int, int>>;  // by party index, in the order in which heroes join

    void Init(std::vector<MiniBattleParticipant> participants);
    // The turns of the next round. `replacements` join when somebody has fallen, and fight from the round after on.
    std::deque<MiniIncident> GenerateRound(Hits& replacements);
    const Hits& InitialZiviHealth() const { return _initialZiviHealth; }

private:
    const MiniBattleParticipant* FindActive(int partyIndex) const;
    int CalculateDamage(int attacker, int target, BattleRandom& random) const;
    void PrepareNewZivi(bool isEnemy);

    std::vector<MiniBattleParticipant> _participants;
    std::vector<int> _pools[2];        // who isn't on the field: the player's, the enemies
    std::map<int, int> _activeHealth;  // hits left of those on the field
    Hits _toRegister, _initialZiviHealth;
    bool _hasBegun = false;
};

}  // namespace ZVK::Battle
