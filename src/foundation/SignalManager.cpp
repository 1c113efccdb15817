#include "foundation/SignalManager.h"

#include <algorithm>

namespace ZVK {

void ISubscription::Unsubscribe() {
    if (_unsubbed) return;
    _unsubbed = true;
    Manager.Unsubscribe(*this);
}

// While one of these lives, whatever is asked of the bus waits. A handler that fails leaves the bus working.
struct SignalManager::Dispatching {
    explicit Dispatching(SignalManager& manager) : Manager(manager) { Manager._isSubsUpdating = true; }
    ~Dispatching() { Manager._isSubsUpdating = false; }
    SignalManager& Manager;
};

void SignalManager::Fire(std::shared_ptr<const ISignal> signal) {
    if (_isSubsUpdating || !_newSubs.empty() || !_unSubs.empty())
        _fireQueue.push_back(std::move(signal));
    else
        SafeFire(signal);
}

void SignalManager::SafeFire(const std::shared_ptr<const ISignal>& signal) {
    Dispatching dispatching(*this);
    _delivered = signal;
    auto start = static_cast<const char*>(dynamic_cast<const void*>(signal.get()));
    for (auto [topic, offset] : RoadOf(*signal).Stops)
        for (const Subscription& subscription : topic->Subscriptions)
            if (!subscription->Unsubbed()) subscription->Invoke(start + offset);
    _history[typeid(*signal)] = signal;
}

const SignalManager::Road& SignalManager::RoadOf(const ISignal& signal) {
    Road& road = _roads[typeid(signal)];
    auto start = static_cast<const char*>(dynamic_cast<const void*>(&signal));
    for (; road.KnownTopics < _topics.size(); ++road.KnownTopics) {
        Topic* topic = _topics[road.KnownTopics].get();
        if (const void* found = topic->Cast(signal))
            road.Stops.emplace_back(topic, static_cast<const char*>(found) - start);
    }
    return road;
}

void SignalManager::Register(TypeId type, const void* (*cast)(const ISignal&), Subscription subscription) {
    if (_isSubsUpdating)
        _newSubs.push_back({type, cast, std::move(subscription)});
    else
        SafeSubscribe(type, cast, std::move(subscription));
}

void SignalManager::SafeSubscribe(TypeId type, const void* (*cast)(const ISignal&), Subscription subscription) {
    auto topic = std::find_if(_topics.begin(), _topics.end(), [type](auto& topic) { return topic->Type == type; });
    if (topic == _topics.end()) {
        _topics.push_back(std::make_unique<Topic>(Topic{type, cast, {}}));
        topic = _topics.end() - 1;
    }
    auto& subscriptions = (*topic)->Subscriptions;
    // Those of ended scenes would stay until the signal is fired again, which may be never.
    if (subscriptions.size() == subscriptions.capacity())
        std::erase_if(subscriptions, [](const Subscription& one) { return !one->HasListener(); });
    subscriptions.push_back(std::move(subscription));
}

void SignalManager::Unsubscribe(const ISubscription& subscription) {
    if (_isSubsUpdating)
        _unSubs.push_back(subscription.shared_from_this());
    else
        SafeUnsubscribe(subscription);
}

void SignalManager::SafeUnsubscribe(const ISubscription& subscription) {
    for (auto& topic : _topics)
        if (topic->Type == subscription.SignalType())
            std::erase_if(topic->Subscriptions, [&](const Subscription& one) { return one.get() == &subscription; });
}

void SignalManager::LateTick() {
    for (; !_newSubs.empty() && !_isSubsUpdating; _newSubs.pop_front()) {
        NewSubscription& sub = _newSubs.front();
        if (!sub.Added->Unsubbed()) SafeSubscribe(sub.Type, sub.Cast, std::move(sub.Added));
    }
    while (!_unSubs.empty() && !_isSubsUpdating) {
        auto ended = std::move(_unSubs.front());
        _unSubs.pop_front();
        SafeUnsubscribe(*ended);
    }
    while (!_fireQueue.empty() && !_isSubsUpdating) {
        std::shared_ptr<const ISignal> signal = std::move(_fireQueue.front());
        _fireQueue.pop_front();
        SafeFire(signal);
    }
}

}  // namespace ZVK
