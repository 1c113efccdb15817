#pragma once

#include "records/Skills.h"
#include "simulation/Arena.h"
#include "simulation/Id.h"
#include "simulation/Slots.h"

#include <span>
#include <string>

// The record of a battle: what the simulation writes and the screen plays back. It tells the battle as nested lists of
// incidents, each saying who caused which effect on which slots with which numbers, and what that set off in turn.
// Everything lies in the chronicle's memory and lives as long as the chronicle.
//
//     for (const BattleRound* round : chronicle.Rounds)
//         for (const BattleTurn* turn : round->Turns)
//             for (const BattleIncident& incident : turn->Action.Incidents)
//                 for (const BattleIncidentChain* link = &incident; link; link = link->Chain)
//                     Show(link->Type, incident.Receivers, link->Values);

namespace ZVK::Battle {

using Record::BattleIncidentType;

// One effect of an incident, and the next one.
struct BattleIncidentChain {
    Id Source;  // "999" for a basic attack, else the skill or the buff
    BattleIncidentType Type = BattleIncidentType::None;
    std::span<const int> Values;  // one for each receiver, unless the type says otherwise
    BattleIncidentChain* Chain = nullptr;

    // A value missing from a short list counts as 0.
    int ValueOf(size_t receiver) const { return receiver < Values.size() ? Values[receiver] : 0; }
};

struct BattleIncident;

// Incidents in the order in which they happened. Each leads to the next, so that none moves while its list grows; an
// incident stands in one list only.
class Incidents {
public:
    class Iterator {
    public:
        explicit Iterator(const BattleIncident* at) : _at(at) {}
        const BattleIncident& operator*() const { return *_at; }
        Iterator& operator++();
        bool operator==(const Iterator&) const = default;

    private:
        const BattleIncident* _at;
    };

    void Add(BattleIncident& incident);
    bool empty() const { return !_first; }
    Iterator begin() const { return Iterator(_first); }
    Iterator end() const { return Iterator(nullptr); }

private:
    BattleIncident* _first = nullptr;
    BattleIncident* _last = nullptr;
};

// The first effect fills the incident itself, later ones hang behind it in its chain and share its receivers.
struct BattleIncident : BattleIncidentChain {
    BattleIncident(int owner, const Slots& receivers) : OwnerIdx(owner), Receivers(receivers) {}

    int OwnerIdx;  // who caused it; for a buff that ran out, who carried it
    Slots Receivers;
    Incidents Reactions;

private:
    friend Incidents;
    BattleIncident* _next = nullptr;
};

inline Incidents::Iterator& Incidents::Iterator::operator++() {
    _at = _at->_next;
    return *this;
}
inline void Incidents::Add(BattleIncident& incident) {
    (_last ? _last->_next : _first) = &incident;
    _last = &incident;
}

enum class BattleActionType { None, Attack, Skill };
ENUM_NAMES(BattleActionType, None, Attack, Skill)

// What the hero whose turn it is did. None: it couldn't act, died, or the battle was decided.
struct BattleActionLog {
    int ActorIdx = -1;
    BattleActionType ActionType = BattleActionType::None;
    Id ActionId;  // the skill
    Hero::HeroAttackType AttackType = Hero::HeroAttackType::Melee;
    Battle::Incidents Incidents;
};

struct BattleTurn {
    Incidents PreTurns;  // what the turn's start set off
    BattleActionLog Action;
    Incidents PostTurns;
};

struct BattleRound {
    Incidents PreRounds;
    ArenaList<BattleTurn*> Turns;
    Incidents PostRounds;
};

struct BattleChronicle {
    Incidents PreBattles;
    ArenaList<BattleRound*> Rounds;
    Incidents PostBattles;
    Arena Memory;
};

// The whole record as text, for people who look into a battle.
std::string PrintLog(const BattleChronicle& chronicle);

}  // namespace ZVK::Battle
