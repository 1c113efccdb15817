#include "engine/Container.h"

#include "engine/Guard.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace Engine {

namespace {

thread_local Container* current = nullptr;  // a game server may run beside the client

// A component begins with its `Owner`, so that one address serves for both.
template <class H>
H* FindHook(void* component) {
    return dynamic_cast<H*>(static_cast<Owner*>(component));
}

template <class Hooks, class H>
void Run(const Hooks& hooks, std::string_view name, void (H::*call)()) {
    for (auto [entry, hook] : hooks)
        if (!entry->IsForeign || entry->Living)
            Guard(entry->Slots.front().Type->Text, name, [hook = hook, call] { (hook->*call)(); });
}

// Hooks may provide further components, which makes a new list for the next frame.
template <class Hooks, class H>
void RunEachFrame(Hooks& hooks, std::string_view name, void (H::*call)()) {
    Hooks walked = std::exchange(hooks, {});
    Run(walked, name, call);
    if (hooks.empty()) hooks = std::move(walked);
}

}  // namespace

Container* Container::Current() { return current; }
Container::Scope::Scope(Container* container) : _before(std::exchange(current, container)) {}
Container::Scope::~Scope() { current = _before; }

Container::Registration::Registration(Container& container, std::unique_ptr<Entry> entry)
    : _container(container), _entry(std::move(entry)) {}
Container::Registration& Container::Registration::Eager() {
    _entry->IsEager = true;
    return *this;
}
Container::Registration& Container::Registration::InterfacesOnly() {
    _entry->IsHidden = true;
    return *this;
}
Container::Registration& Container::Registration::IfNotBound() {
    _ifNotBound = true;
    return *this;
}
Container::Registration::~Registration() {
    if (_ifNotBound && _container.FindSlot(_entry->Slots[_entry->IsHidden ? 1 : 0].Type)) return;
    _container.Add(std::move(_entry));
}

Container::Container(std::shared_ptr<Container> parent) : _parent(std::move(parent)) {}

Container::~Container() {
    // Services may use each other while they end, so the last registered goes first, and is missing from then on.
    for (size_t i = _entries.size(); i-- > 0;) {
        Entry& entry = *_entries[i];
        entry.Object.reset();
        entry.IsReady = true;  // whom nobody has needed isn't made any more
        for (Slot& slot : entry.Slots) slot.Pointer = nullptr;
    }
}

void Container::Add(std::unique_ptr<Entry> entry) {
    entry->Home = this;
    for (Slot& slot : entry->Slots) {
        slot.Owner = entry.get();
        if (&slot != &entry->Slots.front() || !entry->IsHidden) _slots.try_emplace(slot.Type, &slot);
    }
    _entries.push_back(std::move(entry));
}

Container::Slot* Container::FindSlot(TypeId type) const {
    for (const Container* container = this; container; container = container->_parent.get()) {
        auto found = container->_slots.find(type);
        if (found != container->_slots.end()) return found->second;
    }
    return nullptr;
}

void* Container::Get(const Slot& slot) {
    Entry& entry = *slot.Owner;
    if (!entry.IsReady) entry.Home->MakeReady(entry);
    return entry.IsForeign && !entry.Living ? nullptr : slot.Pointer;
}

void Container::MakeReady(Entry& entry) {
    TypeId type = entry.Slots.front().Type;
    if (!entry.Object && !entry.Make) throw std::runtime_error("there is no " + std::string(type->Text));
    if (entry.IsBeingMade)
        throw std::logic_error("the constructor of " + std::string(type->Text) + " needs itself by way of " +
                               std::string(_making ? _making->Text : type->Text));
    entry.IsBeingMade = true;
    TypeId before = std::exchange(_making, type);
    Scope scope(this);
    if (!entry.Object) entry.Object = entry.Make();
    for (Slot& slot : entry.Slots) slot.Pointer = entry.Object ? slot.Cast(entry.Object.get()) : nullptr;
    _making = before;
    entry.IsReady = true;
    entry.IsBeingMade = false;
}

void Container::Expect(TypeId type) {
    if (!_isInstalled)
        _needs.push_back({type, _making});
    else if (!FindSlot(type))
        throw std::logic_error(std::string(type->Text) + " is asked for" +
                               (_making ? " by " + std::string(_making->Text) : "") + ", but nothing provides it");
}

template <class H>
std::vector<std::pair<Container::Entry*, H*>> Container::Hooks(H* (*Entry::*hook)(void*)) {
    std::vector<std::pair<Entry*, H*>> hooks;
    for (auto& entry : _entries) {
        auto cast = (*entry).*hook;
        if (!cast || !entry->Slots.front().Pointer || (entry->IsForeign && !entry->Living)) continue;
        if (H* found = cast(entry->Slots.front().Pointer)) hooks.emplace_back(entry.get(), found);
    }
    std::stable_sort(hooks.begin(), hooks.end(), [this](const auto& a, const auto& b) {
        auto priority = [this](Entry* entry) {
            auto found = _priorities.find(entry->Slots.front().Type);
            return found == _priorities.end() ? 0 : found->second;
        };
        return priority(a.first) < priority(b.first);
    });
    return hooks;
}

void Container::Provide(TypeId type, Owner& component) {
    auto entry = std::make_unique<Entry>();
    entry->Slots = {{.Type = type, .Pointer = &component}};
    entry->Living = component.GetLife();
    entry->IsForeign = entry->IsReady = true;
    entry->Initializable = FindHook<IInitializable>;
    entry->Tickable = FindHook<ITickable>;
    entry->LateTickable = FindHook<ILateTickable>;
    entry->Disposable = FindHook<IDisposable>;
    Add(std::move(entry));
    if (!_isInstalled) return;
    _tickables = Hooks(&Entry::Tickable);
    _lateTickables = Hooks(&Entry::LateTickable);
    if (auto hook = FindHook<IInitializable>(&component)) hook->Initialize();
}

void Container::CreateServices() {
    _isInstalled = true;
    for (const Need& need : std::exchange(_needs, {})) {
        _making = need.Of;
        Expect(need.Type);
    }
    _making = nullptr;
    for (size_t i = 0; i < _entries.size(); ++i) {
        Entry& entry = *_entries[i];
        bool hasHooks = entry.Initializable || entry.Tickable || entry.LateTickable || entry.Disposable;
        if (!entry.IsReady && (entry.IsEager || hasHooks)) MakeReady(entry);
    }
    _tickables = Hooks(&Entry::Tickable);
    _lateTickables = Hooks(&Entry::LateTickable);
}

void Container::RunInitialize() { Run(Hooks(&Entry::Initializable), "Initialize", &IInitializable::Initialize); }
void Container::RunTick() { RunEachFrame(_tickables, "Tick", &ITickable::Tick); }
void Container::RunLateTick() { RunEachFrame(_lateTickables, "LateTick", &ILateTickable::LateTick); }
void Container::RunDispose() { Run(Hooks(&Entry::Disposable), "Dispose", &IDisposable::Dispose); }

}  // namespace Engine
