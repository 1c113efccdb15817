#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>

namespace ZVK::Battle {

// When a skill acts.
enum class Hook : uint8_t {
    Use,            // its owner casts it: the active skill
    BattleStart,    // this and the next six: while its owner lives
    RoundStart,     //
    TurnStart,      // of every hero
    SelfStart,      // of its owner's turn, also when that can't act
    TurnEnd,        // of every hero
    RoundEnd,       //
    BattleEnd,      //
    Casting,        // its owner begins to cast, this skill or another
    Kill,           // somebody died by its owner, who may be dead itself
    DealDamage,     // its owner did damage by an attack or a skill; deaths are still to come
    AttackConfirm,  // its owner's basic attack is done
    AttackCrit,     // its owner hit somebody critically
    SelfDie,        // its owner died
    SelfDamaged,    // its owner was hit, and lives
    Healed,         // its owner was healed
    BuffAdded,      // its owner got a buff
    BuffRemoved,    // its owner lost a buff
    Attacked,       // its owner was the target of a basic attack, which it may not have survived
    Block,          // its owner blocked a hit
    CustomTarget,   // its owner's basic attack looks for targets
    Count
};

// When a buff acts, besides being put and removed.
enum class BuffHook : uint8_t {
    RoundStart,
    TurnStart,   // of every hero
    SelfAction,  // of its carrier's turn, also when that can't act
    TurnEnd,     // of every hero
    RoundEnd,
    Count
};

template <class H>
class HookSet {
public:
    constexpr HookSet(std::initializer_list<H> hooks) {
        for (H hook : hooks) _bits |= 1u << static_cast<int>(hook);
    }
    constexpr bool Has(H hook) const { return _bits >> static_cast<int>(hook) & 1; }

private:
    uint32_t _bits = 0;
};

constexpr size_t HookCount = static_cast<size_t>(Hook::Count);
constexpr size_t BuffHookCount = static_cast<size_t>(BuffHook::Count);

}  // namespace ZVK::Battle
