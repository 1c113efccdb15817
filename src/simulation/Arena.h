#pragma once

#include <algorithm>
#include <cassert>
#include <cstddef>
#include <cstdint>
#include <new>
#include <span>
#include <type_traits>
#include <utility>

namespace ZVK::Battle {

// Memory that is only ever added to, and freed as a whole. All that a battle makes while it runs lies in one: a place
// is a few instructions away, and nothing is cleaned up piece by piece, so nothing in it may need a destructor.
class Arena {
public:
    Arena() = default;
    Arena(const Arena&) = delete;
    Arena& operator=(const Arena&) = delete;
    ~Arena();

    void* Take(size_t bytes) {
        bytes = (bytes + Alignment - 1) & ~(Alignment - 1);
        if (bytes > static_cast<size_t>(_end - _next)) return TakeFromNewBlock(bytes);
        void* place = _next;
        _next += bytes;
        return place;
    }

    template <class T, class... Values>
    T& New(Values&&... values) {
        static_assert(std::is_trivially_destructible_v<T> && alignof(T) <= Alignment);
        return *new (Take(sizeof(T))) T{std::forward<Values>(values)...};
    }
    // Not initialised.
    template <class T>
    T* NewArray(size_t count) {
        static_assert(std::is_trivially_destructible_v<T> && alignof(T) <= Alignment);
        return static_cast<T*>(Take(count * sizeof(T)));
    }

private:
    static constexpr size_t Alignment = 8;
    struct Block {
        Block* Previous;
    };
    void* TakeFromNewBlock(size_t bytes);

    Block* _blocks = nullptr;
    char* _next = nullptr;
    char* _end = nullptr;
};

// A list in an arena. It is a plain handle: whoever copies it shares the items, and only one of the copies may grow.
template <class T>
class ArenaList {
public:
    void Add(Arena& arena, const T& item) {
        if (_count == _capacity) {
            _capacity = _capacity ? _capacity * 2 : 4;
            T* items = arena.NewArray<T>(_capacity);
            std::copy_n(_items, _count, items);
            _items = items;
        }
        _items[_count++] = item;
    }
    void RemoveAt(size_t index) {
        std::copy(_items + index + 1, _items + _count, _items + index);
        --_count;
    }

    T& operator[](size_t index) {
        assert(index < _count);
        return _items[index];
    }
    const T& operator[](size_t index) const { return const_cast<ArenaList&>(*this)[index]; }
    size_t size() const { return _count; }
    bool empty() const { return _count == 0; }
    const T* begin() const { return _items; }
    const T* end() const { return _items + _count; }

private:
    T* _items = nullptr;
    uint32_t _count = 0, _capacity = 0;
};

}  // namespace ZVK::Battle
