#pragma once

#include <algorithm>
#include <cassert>
#include <cstdint>
#include <initializer_list>
#include <vector>

// The battlefield has twelve slots: 0 to 5 are the left side (the player's), 6 to 11 the right; of each six, the first
// three stand in front. What an effect does is told per receiver, in lists that these small values stand for.

namespace ZVK::Battle {

constexpr int SlotCount = 12, SideSize = 6;
constexpr bool IsPlayerSide(int slot) { return slot < SideSize; }
constexpr int SideOf(int slot) { return IsPlayerSide(slot) ? -1 : 1; }
constexpr bool IsInFront(int slot) { return slot % SideSize < 3; }

// The six slots of one side, for loops: `for (int slot : SlotsOf(hero))`.
class Side {
public:
    struct Place {
        int Slot;
        constexpr int operator*() const { return Slot; }
        constexpr Place& operator++() { return ++Slot, *this; }
        constexpr bool operator==(const Place&) const = default;
    };
    constexpr explicit Side(int first) : _first(first) {}
    constexpr Place begin() const { return {_first}; }
    constexpr Place end() const { return {_first + SideSize}; }

private:
    int _first;
};
constexpr Side PlayerSide{0}, EnemySide{SideSize};
constexpr Side SlotsOf(int slot) { return IsPlayerSide(slot) ? PlayerSide : EnemySide; }       // those of a hero's side
constexpr Side SlotsAgainst(int slot) { return IsPlayerSide(slot) ? EnemySide : PlayerSide; }  // and of the other one

// Targets of an attack, receivers of an incident.
class Slots {
public:
    static constexpr int Capacity = 15;  // all twelve, and an owner that a skill adds again

    Slots() = default;
    Slots(std::initializer_list<int> slots) {
        for (int slot : slots) Add(slot);
    }

    void Add(int slot) {
        assert(_count < Capacity);
        _slots[_count++] = static_cast<uint8_t>(slot);
    }
    void Remove(int slot) {
        uint8_t* end = _slots + _count;
        uint8_t* found = std::find(_slots, end, slot);
        if (found == end) return;
        std::copy(found + 1, end, found);
        --_count;
    }
    bool Contains(int slot) const { return std::find(begin(), end(), slot) != end(); }

    int operator[](int index) const {
        assert(index < _count);
        return _slots[index];
    }
    int size() const { return _count; }
    bool empty() const { return _count == 0; }
    const uint8_t* begin() const { return _slots; }
    const uint8_t* end() const { return _slots + _count; }

private:
    uint8_t _count = 0;
    uint8_t _slots[Capacity];
};

// A yes or no for each receiver. What was never added is a no.
class Flags {
public:
    Flags() = default;
    Flags(std::initializer_list<bool> values) {
        for (bool value : values) Add(value);
    }

    static Flags Same(int count, bool value) {
        Flags flags;
        while (flags._count < count) flags.Add(value);
        return flags;
    }

    void Add(bool value) {
        assert(_count < 32);
        _bits |= static_cast<uint32_t>(value) << _count++;
    }
    void Clear(int index) { _bits &= ~(1u << index); }
    bool operator[](int index) const { return _bits >> index & 1; }
    bool Any() const { return _bits != 0; }
    int size() const { return _count; }

private:
    uint32_t _bits = 0;
    int _count = 0;
};

// A number for each receiver, such as the damage it takes.
class Numbers {
public:
    void Add(int value) {
        if (_count < Few)
            _first[_count] = value;
        else
            _rest.push_back(value);
        ++_count;
    }
    int operator[](int index) const {
        assert(index < _count);
        return index < Few ? _first[index] : _rest[index - Few];
    }
    int size() const { return _count; }

private:
    static constexpr int Few = 16;
    int _count = 0;
    int _first[Few];
    std::vector<int> _rest;
};

}  // namespace ZVK::Battle
