#pragma once

#include "foundation/SignalManager.h"

#include <memory>
#include <vector>

namespace ZVK {

// The signals that completed a checklist, in the order of its entries.
class MultiSignal {
public:
    // The first one of exactly this class, which the checklist must have asked for.
    template <class T>
    const T& Peek() const {
        for (const auto& signal : _signalList)
            if (typeid(*signal) == typeid(T)) return static_cast<const T&>(*signal);
        throw std::logic_error("this checklist didn't wait for " + std::string(TypeIdOf<T>()->Text));
    }

private:
    friend class Checklist;
    std::vector<std::shared_ptr<const ISignal>> _signalList;
};

class Checklist;

// Waits until each of a set of signals has been seen, then runs its handler once:
//
//     _signals->CreateChecklist()
//         .Add<HeroDataLoadedSignal>(Retroactive)
//         .Add<ItemDataLoadedSignal>(Retroactive)
//         .SetHandler(this, [this] { OpenRoster(); });
class IChecklist {
public:
    virtual ~IChecklist() = default;

    template <class T>
    IChecklist& Add(bool isRetroactive = false) {
        return Add<T>(Callback<const T&>(), isRetroactive);
    }
    // With a handler of its own, which runs before the checklist's.
    template <class T, class O, class F>
    IChecklist& Add(O* owner, F handler, bool isRetroactive = false) {
        return Add<T>(Detail::MakeHandler<T>(owner, std::move(handler)), isRetroactive);
    }
    template <class O, class F>
    void SetHandler(O* owner, F handler) {
        SetHandler(Detail::MakeHandler<MultiSignal>(owner, std::move(handler)));
    }

protected:
    virtual void SetHandler(Callback<const MultiSignal&> handler) = 0;

private:
    template <class T>
    IChecklist& Add(Callback<const T&> handler, bool isRetroactive);
};

class IChecklistEntry : public ISubscription {
public:
    IChecklistEntry(SignalManager& manager, Checklist& checklist) : ISubscription(manager), _checklist(checklist) {}
    void Invoke(const void* signal) override;
    virtual void CallHandler() = 0;
    std::shared_ptr<const ISignal> Signal;  // the latest one; none until it has come

private:
    Checklist& _checklist;
};

class Checklist : public IChecklist, public std::enable_shared_from_this<Checklist> {
public:
    explicit Checklist(SignalManager& manager) : _manager(manager) {}
    using IChecklist::SetHandler;
    void SetHandler(Callback<const MultiSignal&> handler) override;
    void RunIfComplete();

private:
    friend class IChecklist;
    SignalManager& _manager;
    Callback<const MultiSignal&> _handler;
    bool _isReady = false;  // its entries are complete
    std::vector<std::shared_ptr<IChecklistEntry>> _entries;
};

template <class T>
class ChecklistEntry : public IChecklistEntry {
public:
    ChecklistEntry(SignalManager& manager, Checklist& checklist, Callback<const T&> handler)
        : IChecklistEntry(manager, checklist), _handler(std::move(handler)) {}

    TypeId SignalType() const override { return TypeIdOf<T>(); }
    void CallHandler() override {
        if (auto signal = std::dynamic_pointer_cast<const T>(Signal)) _handler(*signal);
    }

private:
    Callback<const T&> _handler;
};

template <class T>
IChecklist& IChecklist::Add(Callback<const T&> handler, bool isRetroactive) {
    auto& list = static_cast<Checklist&>(*this);
    auto entry = std::make_shared<ChecklistEntry<T>>(list._manager, list, std::move(handler));
    list._entries.push_back(entry);
    if (isRetroactive) entry->Signal = list._manager.template TryGetHistory<T>();
    if (!entry->Signal) list._manager.template Register<T>(entry);
    return *this;
}

}  // namespace ZVK
