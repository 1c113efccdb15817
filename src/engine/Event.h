#pragma once

#include "engine/Owner.h"

#include <vector>

namespace Engine {

// A list of callbacks that an object offers to others: `button.Clicked.Add(On(&Shop::Buy));`
// Listeners may be added and removed, and the event itself destroyed, while it fires. One added then waits for the next
// time; one removed is not called any more.
template <class... Args>
class Event {
public:
    void Add(Callback<Args...> listener) {
        if (_listeners.size() == _listeners.capacity()) DropEnded();  // or one that seldom fires would grow for ever
        _listeners.push_back(std::make_shared<Callback<Args...>>(std::move(listener)));
    }
    void Clear() {
        for (auto& listener : _listeners) *listener = {};
        _listeners.clear();
    }
    // Clears, then adds: for buttons of shared popups.
    void Set(Callback<Args...> listener) {
        Clear();
        Add(std::move(listener));
    }

    void operator()(Args... args) {
        if (_listeners.empty()) return;
        DropEnded();
        for (const auto& listener : std::vector(_listeners)) (*listener)(args...);
    }

private:
    void DropEnded() {
        std::erase_if(_listeners, [](const auto& listener) { return !*listener; });
    }

    std::vector<std::shared_ptr<Callback<Args...>>> _listeners;
};

}  // namespace Engine
