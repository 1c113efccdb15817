#pragma once

#include <cassert>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Engine {

// A map that keeps the order in which its keys were added, so that what the server sends in an order is shown, and
// computed, in that order. Entries are a plain vector of pairs; from 17 entries on, an index finds them by hash.
template <class K, class V>
class Dictionary {
public:
    using value_type = std::pair<K, V>;
    using Entries = std::vector<value_type>;
    // What look-ups take: text keys are found by string_view without making a string.
    using Probe = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;

    Dictionary() = default;
    Dictionary(std::initializer_list<value_type> entries) {
        for (const auto& [key, value] : entries) (*this)[key] = value;
    }

    auto begin() { return _entries.begin(); }
    auto end() { return _entries.end(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }
    void clear() {
        _entries.clear();
        _index.clear();
    }

    V* Find(Probe key) {
        size_t at = IndexOf(key);
        return at == None ? nullptr : &_entries[at].second;
    }
    const V* Find(Probe key) const { return const_cast<Dictionary*>(this)->Find(key); }
    bool Contains(Probe key) const { return IndexOf(key) != None; }
    V ValueOr(Probe key, V fallback) const {
        const V* found = Find(key);
        return found ? *found : std::move(fallback);
    }
    V& at(Probe key) {
        V* found = Find(key);
        assert(found);
        return *found;
    }
    const V& at(Probe key) const { return const_cast<Dictionary*>(this)->at(key); }
    V& operator[](Probe key) {
        if (V* found = Find(key)) return *found;
        _entries.emplace_back(K(key), V());
        if (_entries.size() > Few) AddToIndex();
        return _entries.back().second;
    }
    void RemoveLast() {
        _index.erase(_entries.back().first);
        _entries.pop_back();
    }
    bool Remove(Probe key) {
        size_t at = IndexOf(key);
        if (at == None) return false;
        _entries.erase(_entries.begin() + static_cast<std::ptrdiff_t>(at));
        _index.clear();
        if (_entries.size() > Few) AddToIndex();
        return true;
    }

    bool operator==(const Dictionary& other) const { return _entries == other._entries; }

private:
    static constexpr size_t Few = 16;
    static constexpr size_t None = static_cast<size_t>(-1);

    struct Hash {
        using is_transparent = void;
        size_t operator()(Probe key) const { return std::hash<std::remove_cvref_t<Probe>>()(key); }
    };

    size_t IndexOf(Probe key) const {
        if (_entries.size() <= Few) {
            for (size_t i = 0; i < _entries.size(); ++i)
                if (_entries[i].first == key) return i;
            return None;
        }
        auto found = _index.find(key);
        return found == _index.end() ? None : found->second;
    }
    void AddToIndex() {
        for (size_t i = _index.size(); i < _entries.size(); ++i) _index.emplace(_entries[i].first, i);
    }

    Entries _entries;
    std::unordered_map<K, size_t, Hash, std::equal_to<>> _index;
};

}  // namespace Engine
