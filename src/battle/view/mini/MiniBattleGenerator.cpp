#include "battle/view/mini/MiniBattleGenerator.h"

#include "engine/Log.h"
#include "engine/Random.h"
#include "simulation/BattleCalculator.h"
#include "simulation/BattleRandom.h"
#include "simulation/Slots.h"

namespace ZVK::Battle {

namespace {

int Draw(int from, int to) {  // both may come
    int drawn = from + static_cast<int>(Engine::RandomBetween(0, static_cast<float>(to - from + 1)));
    return std::min(drawn, to);
}

template <class T>
T Take(std::vector<T>& from) {
    auto at = from.begin() + Draw(0, static_cast<int>(from.size()) - 1);
    T taken = *at;
    from.erase(at);
    return taken;
}

}  // namespace

void MiniBattleGenerator::Init(std::vector<MiniBattleParticipant> participants) {
    *this = {};
    _participants = std::move(participants);
    for (const auto& participant : _participants)
        _pools[!IsPlayerSide(participant.PartyIndex)].push_back(participant.PartyIndex);
}

void MiniBattleGenerator::PrepareNewZivi(bool isEnemy) {
    if (_pools[isEnemy].empty()) return;
    int next = Take(_pools[isEnemy]);
    _toRegister.emplace_back(next, isEnemy ? Draw(2, 4) : Draw(4, 8));
}

std::deque<MiniIncident> MiniBattleGenerator::GenerateRound(Hits& replacements) {
    if (!std::exchange(_hasBegun, true)) {
        for (bool isEnemy : {false, true})
            for (int i = 0; i < ZiviPerTeam; ++i) PrepareNewZivi(isEnemy);
        _initialZiviHealth = _toRegister;
    }
    std::erase_if(_activeHealth, [](const auto& entry) { return entry.second < 1; });
    for (const auto& [index, hits] : std::exchange(_toRegister, {})) _activeHealth.emplace(index, hits);

    BattleRandom random(Draw(0, 1'000'000));
    std::vector<int> attackers;
    for (const auto& [index, hits] : _activeHealth) attackers.push_back(index);
    std::deque<MiniIncident> round;
    while (!attackers.empty()) {
        int attacker = Take(attackers);
        if (_activeHealth[attacker] < 1) continue;
        std::vector<int> targets;
        for (const auto& [index, hits] : _activeHealth)
            if (IsPlayerSide(index) != IsPlayerSide(attacker) && hits > 0) targets.push_back(index);
        if (targets.empty()) continue;
        int target = Take(targets);
        round.push_back({attacker, target, 1, CalculateDamage(attacker, target, random)});
        if (--_activeHealth[target] > 0) continue;
        _pools[!IsPlayerSide(target)].push_back(target);
        PrepareNewZivi(!IsPlayerSide(target));
    }
    replacements = _toRegister;
    return round;
}

const MiniBattleParticipant* MiniBattleGenerator::FindActive(int partyIndex) const {
    auto found = std::find_if(_participants.begin(), _participants.end(),
        [&](const auto& participant) { return participant.PartyIndex == partyIndex; });
    if (found != _participants.end() && _activeHealth.contains(partyIndex)) return &*found;
    Engine::Log::Error("Participant With Party Index {} Not Found/Active", partyIndex);
    return nullptr;
}

int MiniBattleGenerator::CalculateDamage(int attacker, int target, BattleRandom& random) const {
    const auto *striking = FindActive(attacker), *struck = FindActive(target);
    if (!striking || !struck) return 0;
    const HeroAttackInfo& attack = striking->HeroDetailStat->HeroAttack;
    return Battle::CalculateDamage(striking->HeroDetailStat->BattleStat, struck->HeroDetailStat->BattleStat,
        {attack.Potency, attack.Astral}, random, {})
        .Damage;
}

}  // namespace ZVK::Battle
