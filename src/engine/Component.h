#pragma once

#include "engine/Container.h"
#include "engine/Event.h"
#include "engine/Geometry.h"
#include "engine/Routine.h"

#include <concepts>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>

// Components: what scene objects can do. A class says so in its header, and lists in its source file which fields
// layouts fill and which operations clips may call by name:
//
//     class ChoicePopup : public Component {
//         COMPONENT(ChoicePopup, Component)
//     protected:
//         void OnCreate() override;
//     private:
//         Ref<Text> _title;
//         Optional<Image> _icon;  // the layout may leave it out
//         float _delay = 0.5f;    // the layout may change it
//     };
//
//     DEFINE_COMPONENT(ChoicePopup, FIELDS(_title, _icon, _delay), EVENTS(Hide))
//
// The class also stands in its module's table of components, so that layouts find it by name.

namespace Engine {

class Component;
class Scene;
class SceneObject;

// A reference that a layout may leave empty.
template <class T>
class Optional : public Ref<T> {
public:
    using Ref<T>::Ref;
    using Ref<T>::operator==;
};

// What a clip's event hands to the operation that it calls.
using EventArgument = std::variant<std::monostate, float, std::string, Ref<SceneObject>>;

struct ComponentEvent {
    std::string_view Name;
    void (*Call)(Component& component, const EventArgument& argument);
};

struct ComponentInfo {
    TypeId Type;
    std::string_view Name;
    const ComponentInfo* Base;
    std::span<const FieldInfo> Fields;  // its own, without those of its base
    std::span<const ComponentEvent> Events;
    std::unique_ptr<Component> (*Make)();  // null for an abstract class
    void* (*Start)(Component& component);  // what the fields' offsets count from
    uint8_t Hooks;                         // which of the per-frame hooks it has

    bool IsA(const ComponentInfo& ancestor) const;
    const ComponentEvent* FindEvent(std::string_view name) const;  // its own, or one of its bases
};

using ComponentTable = std::span<const ComponentInfo& (*const)()>;

class Component : public Owner {
public:
    static const ComponentInfo& Info();
    virtual const ComponentInfo& ActualInfo() const = 0;
    ~Component() override;

    SceneObject& Object() const { return *_object; }

    // Whether it takes part when its object is active. It keeps its routines while disabled.
    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    bool IsActiveAndEnabled() const { return _isRunning; }

    // Does nothing, and gives an empty id, while the object is inactive.
    RoutineId StartRoutine(Routine routine);
    void StopRoutine(RoutineId id);
    void StopAllRoutines();

    // Takes over what the original shows now; for copies of live objects.
    virtual void TakeState(const Component& original) { SetEnabled(original.IsEnabled()); }

    enum Hook : uint8_t { HasUpdate = 1, HasLateUpdate = 2, HasFixedUpdate = 4 };

protected:
    Component();

    // In this order. The first three run inside the call that activates or deactivates.
    virtual void OnCreate() {}  // once, when the object is active for the first time; collaborators are there
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    virtual void Start() {}        // once, before its first frame
    virtual void FixedUpdate() {}  // every 0.02 s of game time
    virtual void Update() {}       // every frame
    virtual void LateUpdate() {}   // every frame, after all updates, routines and animations
    virtual void OnDestroy() {}    // only if it was created; handles to it are empty already

private:
    friend class SceneObject;
    friend class Scenes;

    void Refresh();  // brings `_isRunning` in line with the object's state

    SceneObject* _object = nullptr;
    Inject<RoutineRunner> _routines;
    bool _isEnabled = true, _isCreated = false, _isStarted = false, _isRunning = false;
};

namespace Detail {

template <class T>
T* FindOn(SceneObject& object);  // in SceneObject.h

template <class T>
struct CustomField<Ref<T>> {
    static constexpr FieldType Describe() {
        return {.Kind = FieldKind::Reference, .Size = sizeof(Ref<T>), .Assign = [](void* field, SceneObject& target) {
                    T* found = FindOn<T>(target);
                    *static_cast<Ref<T>*>(field) = found;
                    return found != nullptr;
                }};
    }
};
template <class T>
struct CustomField<Optional<T>> {
    static constexpr FieldType Describe() {
        FieldType type = CustomField<Ref<T>>::Describe();
        type.IsOptional = true;
        return type;
    }
};

template <class Self>
constexpr auto ComponentMaker() -> std::unique_ptr<Component> (*)() {
    if constexpr (std::is_abstract_v<Self>)
        return nullptr;
    else
        return []() -> std::unique_ptr<Component> { return std::make_unique<Self>(); };
}

// Calls `operation` with the argument in the form that it takes; what it doesn't take is left out.
template <class Self, class Operation>
void CallEvent(Self& self, const EventArgument& argument, Operation operation) {
    constexpr bool takesNothing = std::invocable<Operation, Self&>;
    if constexpr (std::invocable<Operation, Self&, const std::string&>) {
        auto text = std::get_if<std::string>(&argument);
        if (text || !takesNothing) return operation(self, text ? *text : std::string());
    } else if constexpr (std::invocable<Operation, Self&, float>) {
        auto number = std::get_if<float>(&argument);
        if (number || !takesNothing) return operation(self, number ? *number : 0.f);
    } else if constexpr (std::invocable<Operation, Self&, const Ref<SceneObject>&>) {
        auto object = std::get_if<Ref<SceneObject>>(&argument);
        if (object || !takesNothing) return operation(self, object ? *object : Ref<SceneObject>());
    }
    if constexpr (takesNothing) operation(self);
}

}  // namespace Detail
}  // namespace Engine

#define COMPONENT(Self, BaseClass)                                                                                     \
public:                                                                                                                \
    using ComponentBase = BaseClass;                                                                                   \
    static const Engine::ComponentInfo& Info();                                                                        \
    const Engine::ComponentInfo& ActualInfo() const override { return Info(); }                                        \
                                                                                                                       \
private:

#define COMPONENT_FIELDS(...) FOR_EACH(RECORD_FIELD, This, __VA_ARGS__)
#define COMPONENT_EVENTS(...) FOR_EACH(COMPONENT_EVENT, This, __VA_ARGS__)
#define COMPONENT_EVENT(Self, Operation)                                                                               \
    {#Operation, [](Engine::Component& component, const Engine::EventArgument& argument) {                             \
         Engine::Detail::CallEvent(                                                                                    \
             static_cast<Self&>(component), argument,                                                                  \
             [](auto& self, auto&&... taken)                                                                           \
                 requires requires { self.Operation(taken...); }                                                       \
             { self.Operation(taken...); });                                                                           \
     }},

#define DEFINE_COMPONENT(Self, Fields, Events)                                                                         \
    const Engine::ComponentInfo& Self::Info() {                                                                        \
        using This [[maybe_unused]] = Self;                                                                            \
        using Plain = void (Engine::Component::*)();                                                                   \
        static constexpr Engine::FieldInfo fields[] = {COMPONENT_##Fields{}};                                          \
        static constexpr Engine::ComponentEvent events[] = {COMPONENT_##Events{}};                                     \
        static const Engine::ComponentInfo info{Engine::TypeIdOf<Self>(), #Self, &ComponentBase::Info(),               \
            {fields, std::size(fields) - 1}, {events, std::size(events) - 1}, Engine::Detail::ComponentMaker<Self>(),  \
            [](Engine::Component& component) -> void* { return static_cast<Self*>(&component); },                      \
            static_cast<uint8_t>((std::is_same_v<decltype(&Self::Update), Plain> ? 0 : HasUpdate) |                    \
                                 (std::is_same_v<decltype(&Self::LateUpdate), Plain> ? 0 : HasLateUpdate) |            \
                                 (std::is_same_v<decltype(&Self::FixedUpdate), Plain> ? 0 : HasFixedUpdate))};         \
        return info;                                                                                                   \
    }
