#pragma once

#include "engine/Owner.h"

#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

// Who gets what from whom. Services are plain classes with a default constructor; their collaborators are fields:
//
//     class CampaignPlayer : public Service, public IInitializable {
//         Inject<SignalManager> _signals;
//         Inject<PlayerDataManager> _player;
//
// `Inject<T>` remembers the container that builds its owner and finds T there on first use, so headers need only
// forward declarations, and two services may know each other. Installers list what a container holds:
//
//     container.Bind<AudioManager, IAudioManager>();
//     container.Bind<Scheduler>().Eager();
//     container.BindInstance<IUrlConfig>(urls).IfNotBound();
//
// There is one container for the application and one for each scene, which asks the application's for what it lacks.

namespace Engine {

// Hooks that a service or a registered component may have. The container creates every service that has one.
struct IInitializable {
    virtual ~IInitializable() = default;
    virtual void Initialize() = 0;  // once, after the container is built
};
struct ITickable {
    virtual ~ITickable() = default;
    virtual void Tick() = 0;  // every frame, before the components
};
struct ILateTickable {
    virtual ~ILateTickable() = default;
    virtual void LateTick() = 0;  // every frame, after all that happens in it
};
struct IDisposable {
    virtual ~IDisposable() = default;
    virtual void Dispose() = 0;  // when the container is torn down
};

// Names a type without needing its definition.
struct TypeName {
    std::string_view Text;
};
using TypeId = const TypeName*;
namespace Detail {
template <class T>
constexpr std::string_view SpellType() {
    std::string_view text = __PRETTY_FUNCTION__;
    size_t from = text.find("T = ") + 4;
    return text.substr(from, text.find_first_of(";]", from) - from);
}
template <class T>
inline constexpr TypeName NameOf{SpellType<T>()};
}  // namespace Detail
template <class T>
constexpr TypeId TypeIdOf() {
    return &Detail::NameOf<std::remove_const_t<T>>;
}

enum class Presence { Required, Maybe };
inline constexpr Presence Maybe = Presence::Maybe;

class Container : public std::enable_shared_from_this<Container> {
    struct Entry;

public:
    // What a registration can still be told. It counts from the end of its statement on.
    class Registration {
    public:
        Registration(const Registration&) = delete;
        ~Registration();
        Registration& Eager();           // created with the container, though nobody has asked for it
        Registration& InterfacesOnly();  // found by its interfaces, not by its own class
        Registration& IfNotBound();      // left out when this container or a parent has its first name already

    private:
        friend class Container;
        Registration(Container& container, std::unique_ptr<Entry> entry);
        Container& _container;
        std::unique_ptr<Entry> _entry;
        bool _ifNotBound = false;
    };

    explicit Container(std::shared_ptr<Container> parent = nullptr);
    ~Container();

    // A single T, made when first needed, found as T and as each of `Interfaces`. `make` gives constructor arguments.
    template <class T, class... Interfaces>
    Registration Bind(std::function<std::unique_ptr<T>()> make = [] { return std::make_unique<T>(); }) {
        auto entry = NewEntry<T, Interfaces...>();
        entry->Make = [make = std::move(make)]() -> std::shared_ptr<void> { return std::shared_ptr<T>(make()); };
        return {*this, std::move(entry)};
    }
    // A configuration asset, or another object that exists already.
    template <class T, class... Interfaces>
    Registration BindInstance(std::shared_ptr<T> instance) {
        auto entry = NewEntry<T, Interfaces...>();
        entry->Object = std::const_pointer_cast<std::remove_const_t<T>>(std::move(instance));
        return {*this, std::move(entry)};
    }
    // A component that a layout provides under its own class. Once the services are made, its initialise hook runs
    // here.
    void Provide(TypeId type, Owner& component);

    // Hooks run by ascending priority, then in order of registration. Without one it is 0.
    template <class T>
    void SetPriority(int priority) {
        _priorities[TypeIdOf<T>()] = priority;
    }

    // The service of type T, created if need be; null when neither this container nor a parent has one.
    template <class T>
    T* Find() {
        const Slot* slot = FindSlot(TypeIdOf<T>());
        return slot ? static_cast<T*>(Get(*slot)) : nullptr;
    }

    // Ends the installing: checks that everything asked for so far is there, then creates what is eager or has hooks.
    void CreateServices();
    void RunInitialize();
    void RunTick();
    void RunLateTick();
    void RunDispose();

    // The container that fills what is being made now. Never null while something is.
    static Container* Current();
    class Scope {
    public:
        explicit Scope(Container* container);
        ~Scope();
        Scope(const Scope&) = delete;

    private:
        Container* _before;
    };

private:
    template <class T, Presence>
    friend class Inject;

    // A name under which an entry is found, and how its object looks as that type.
    struct Slot {
        TypeId Type;
        void* (*Cast)(void* object) = nullptr;
        Entry* Owner = nullptr;
        void* Pointer = nullptr;
    };
    struct Entry {
        Container* Home = nullptr;
        std::vector<Slot> Slots;  // its own class first
        std::function<std::shared_ptr<void>()> Make;
        std::shared_ptr<void> Object;
        Life Living;             // of an object that a scene owns
        bool IsForeign = false;  // whether it is one
        bool IsEager = false, IsHidden = false, IsReady = false, IsBeingMade = false;
        IInitializable* (*Initializable)(void*) = nullptr;
        ITickable* (*Tickable)(void*) = nullptr;
        ILateTickable* (*LateTickable)(void*) = nullptr;
        IDisposable* (*Disposable)(void*) = nullptr;
    };
    struct Need {
        TypeId Type, Of;
    };

    template <class T, class... Interfaces>
    static std::unique_ptr<Entry> NewEntry() {
        auto entry = std::make_unique<Entry>();
        entry->Slots = {Slot{TypeIdOf<T>(), [](void* object) { return object; }},
            Slot{TypeIdOf<Interfaces>(), [](void* object) -> void* {
                     return const_cast<std::remove_const_t<Interfaces>*>(
                         static_cast<Interfaces*>(static_cast<T*>(object)));
                 }}...};
        entry->Initializable = Hook<T, IInitializable>();
        entry->Tickable = Hook<T, ITickable>();
        entry->LateTickable = Hook<T, ILateTickable>();
        entry->Disposable = Hook<T, IDisposable>();
        return entry;
    }
    template <class T, class H>
    static constexpr auto Hook() -> H* (*)(void*) {
        if constexpr (std::is_base_of_v<H, T>)
            return [](void* object) -> H* { return static_cast<T*>(object); };
        else
            return nullptr;
    }

    void Add(std::unique_ptr<Entry> entry);
    Slot* FindSlot(TypeId type) const;
    void* Get(const Slot& slot);
    void MakeReady(Entry& entry);
    void Expect(TypeId type);
    template <class H>
    std::vector<std::pair<Entry*, H*>> Hooks(H* (*Entry::*hook)(void*));

    std::shared_ptr<Container> _parent;
    std::vector<std::unique_ptr<Entry>> _entries;
    std::unordered_map<TypeId, Slot*> _slots;
    std::unordered_map<TypeId, int> _priorities;
    std::vector<Need> _needs;
    std::vector<std::pair<Entry*, ITickable*>> _tickables;
    std::vector<std::pair<Entry*, ILateTickable*>> _lateTickables;
    TypeId _making = nullptr;
    bool _isInstalled = false;
};

// A collaborator, found by its type in the container that builds the owner of this field. A missing one is reported
// when the owner is made, unless it is marked `Maybe`; such a field reads as false, as does that of a destroyed
// component.
template <class T, Presence presence = Presence::Required>
class Inject {
public:
    Inject() : _container(Container::Current()) {
        if (_container && presence == Presence::Required) _container->Expect(TypeIdOf<T>());
    }
    // For tests, and for what is made by hand.
    Inject(T* service) : _direct(service) {}

    T* get() const {
        if (_direct || !_container) return _direct;
        if (!_slot) _slot = _container->FindSlot(TypeIdOf<T>());
        return _slot ? static_cast<T*>(_container->Get(*_slot)) : nullptr;
    }
    T* operator->() const {
        T* service = get();
        assert(service && "this collaborator is missing");
        return service;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    Container* _container = nullptr;
    mutable const Container::Slot* _slot = nullptr;
    T* _direct = nullptr;
};

}  // namespace Engine
