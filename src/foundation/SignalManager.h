#pragma once

#include "engine/Container.h"

#include <deque>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

// The signal bus, through which nearly everything talks. A signal is a small class named after what happened:
//
//     struct HeroBoughtSignal : ISignal { std::string HeroId; … };
//
//     _signals->Subscribe<HeroBoughtSignal>(this, &HeroList::OnBought);     while `this` lives
//     _signals->Subscribe<LoginDoneSignal>(this, [this] { Load(); }, Retroactive);
//     _signals->Fire(HeroBoughtSignal(id));
//
// A signal reaches the subscribers of its own class and of all its bases. What is fired, subscribed or cancelled inside
// a handler waits for the end of the frame. The bus remembers the last signal of each class for ever, so signals hold
// scene objects and components as `Ref`.

namespace ZVK {

using namespace Engine;

struct ISignal {
    virtual ~ISignal() = default;
    // The id of the effect that sounds whenever such a signal is fired; derived signals sound alike.
    virtual std::string_view SoundName() const { return {}; }
};

// For subscribers that also want the last signal that was fired before they came.
inline constexpr bool Retroactive = true;

class SignalManager;
class IChecklist;

class ISubscription : public std::enable_shared_from_this<ISubscription> {
public:
    virtual ~ISubscription() = default;
    virtual TypeId SignalType() const = 0;
    virtual bool HasListener() const { return true; }
    bool Unsubbed() const { return _unsubbed; }
    // `signal` is a signal of this subscription's type.
    virtual void Invoke(const void* signal) = 0;
    void Unsubscribe();

protected:
    explicit ISubscription(SignalManager& manager) : Manager(manager) {}
    SignalManager& Manager;

private:
    bool _unsubbed = false;
};
using Subscription = std::shared_ptr<ISubscription>;

namespace Detail {

// Handlers may leave out the signal when they don't look at it.
template <class T, class O, class F>
Callback<const T&> MakeHandler(O* owner, F handler) {
    if constexpr (std::is_member_function_pointer_v<F>) {
        if constexpr (std::is_invocable_v<F, O*, const T&>)
            return {owner, [owner, handler](const T& signal) { (owner->*handler)(signal); }};
        else
            return {owner, [owner, handler](const T&) { (owner->*handler)(); }};
    } else if constexpr (std::is_invocable_v<F&, const T&>) {
        return {owner, std::move(handler)};
    } else {
        return {owner, [handler = std::move(handler)](const T&) mutable { handler(); }};
    }
}

}  // namespace Detail

class SignalManager : public Service, public ILateTickable {
public:
    // Delivers now, or at the end of the frame when a handler is running or changes to the subscriptions wait.
    template <std::derived_from<ISignal> T>
    void Fire(T signal) {
        Fire(std::static_pointer_cast<const ISignal>(std::make_shared<const T>(std::move(signal))));
    }
    void Fire(std::shared_ptr<const ISignal> signal);

    template <class T, class O, class F>
    Subscription Subscribe(O* owner, F handler, bool isRetroactive = false) {
        return Add<T>(Detail::MakeHandler<T>(owner, std::move(handler)), isRetroactive, false);
    }
    // Ends with its first signal.
    template <class T, class O, class F>
    Subscription SubscribeOnce(O* owner, F handler, bool isRetroactive = false) {
        return Add<T>(Detail::MakeHandler<T>(owner, std::move(handler)), isRetroactive, true);
    }
    void Unsubscribe(const ISubscription& subscription);

    // Waits for a set of signals, see Checklist.h.
    IChecklist& CreateChecklist();

    // The last signal of exactly this class, or null.
    template <class T>
    std::shared_ptr<const T> TryGetHistory() const {
        auto found = _history.find(typeid(T));
        return found == _history.end() ? nullptr : std::static_pointer_cast<const T>(found->second);
    }
    template <class T>
    bool IsInHistory() const {
        return _history.contains(typeid(T));
    }
    // Makes later retroactive subscribers wait for a new one.
    template <class T>
    void RemoveHistory() {
        _history.erase(typeid(T));
    }

    void LateTick() override;

private:
    friend class Checklist;
    friend class IChecklist;
    friend class IChecklistEntry;

    // All subscriptions to one class. `Cast` gives a signal as that class, or null when it is none.
    struct Topic {
        TypeId Type;
        const void* (*Cast)(const ISignal& signal);
        std::vector<Subscription> Subscriptions;
    };
    // Where a signal of one class goes, found once: the topics, and where in the signal their class lies.
    struct Road {
        size_t KnownTopics = 0;
        std::vector<std::pair<Topic*, std::ptrdiff_t>> Stops;
    };
    struct Dispatching;

    template <class T>
    Subscription Add(Callback<const T&> handler, bool isRetroactive, bool isOnce);
    template <class T>
    void Register(Subscription subscription) {
        Register(
            TypeIdOf<T>(), [](const ISignal& signal) -> const void* { return dynamic_cast<const T*>(&signal); },
            std::move(subscription));
    }
    void Register(TypeId type, const void* (*cast)(const ISignal&), Subscription subscription);
    void SafeSubscribe(TypeId type, const void* (*cast)(const ISignal&), Subscription subscription);
    void SafeUnsubscribe(const ISubscription& subscription);
    void SafeFire(const std::shared_ptr<const ISignal>& signal);
    const Road& RoadOf(const ISignal& signal);

    std::vector<std::unique_ptr<Topic>> _topics;  // in the order in which somebody first subscribed to them
    std::unordered_map<std::type_index, Road> _roads;
    std::unordered_map<std::type_index, std::shared_ptr<const ISignal>> _history;
    std::vector<std::shared_ptr<IChecklist>> _checklists;
    struct NewSubscription {
        TypeId Type;
        const void* (*Cast)(const ISignal&);
        Subscription Added;
    };
    std::deque<NewSubscription> _newSubs;
    std::deque<std::shared_ptr<const ISubscription>> _unSubs;
    std::deque<std::shared_ptr<const ISignal>> _fireQueue;
    std::shared_ptr<const ISignal> _delivered;  // what the running handlers were called with
    bool _isSubsUpdating = false;
};

template <class T>
class SignalSubscription : public ISubscription {
public:
    SignalSubscription(SignalManager& manager, Callback<const T&> handler, bool isOnce)
        : ISubscription(manager), _handler(std::move(handler)), _isOnce(isOnce) {}

    TypeId SignalType() const override { return TypeIdOf<T>(); }
    bool HasListener() const override { return static_cast<bool>(_handler); }
    void Invoke(const void* signal) override {
        if (!_handler) return Unsubscribe();
        _handler(*static_cast<const T*>(signal));
        if (_isOnce) Unsubscribe();
    }

private:
    Callback<const T&> _handler;
    bool _isOnce;
};

template <class T>
Subscription SignalManager::Add(Callback<const T&> handler, bool isRetroactive, bool isOnce) {
    auto subscription = std::make_shared<SignalSubscription<T>>(*this, handler, isOnce);
    if constexpr (!std::is_abstract_v<T>) {
        if (auto last = isRetroactive ? TryGetHistory<T>() : nullptr) {
            handler(*last);
            if (isOnce) return subscription;
        }
    }
    Register<T>(subscription);
    return subscription;
}

}  // namespace ZVK
