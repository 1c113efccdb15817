#include "engine/Component.h"

#include "engine/Guard.h"
#include "engine/Scenes.h"

namespace Engine {

bool ComponentInfo::IsA(const ComponentInfo& ancestor) const {
    for (const ComponentInfo* info = this; info; info = info->Base)
        if (info == &ancestor) return true;
    return false;
}

const ComponentEvent* ComponentInfo::FindEvent(std::string_view name) const {
    for (const ComponentInfo* info = this; info; info = info->Base)
        for (const ComponentEvent& event : info->Events)
            if (event.Name == name) return &event;
    return nullptr;
}

const ComponentInfo& Component::Info() {
    static const ComponentInfo info{TypeIdOf<Component>(), "Component", nullptr, {}, {}, nullptr, nullptr, 0};
    return info;
}

Component::Component() = default;
Component::~Component() = default;

void Component::SetEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    Refresh();
}

RoutineId Component::StartRoutine(Routine routine) {
    if (!_object->IsActiveInHierarchy() || !GetLife()) return {};
    return _routines->Start(this, std::move(routine));
}
void Component::StopRoutine(RoutineId id) { _routines->Stop(id); }
void Component::StopAllRoutines() { _routines->StopAll(this); }

void Component::Refresh() {
    if (_object->_isActiveInHierarchy && !_isCreated) {
        _isCreated = true;
        Guard(ActualInfo().Name, "OnCreate", [this] { OnCreate(); });
    }
    bool isRunning = _object->_isActiveInHierarchy && _isEnabled && _isCreated;
    if (isRunning == _isRunning) return;
    _isRunning = isRunning;
    Scenes& scenes = _object->GetScene().GetScenes();
    uint8_t hooks = ActualInfo().Hooks;
    if (isRunning) {
        if (!_isStarted) scenes._starting.Add(*this);
        if (hooks & HasFixedUpdate) scenes._fixedUpdating.Add(*this);
        if (hooks & HasUpdate) scenes._updating.Add(*this);
        if (hooks & HasLateUpdate) scenes._lateUpdating.Add(*this);
        Guard(ActualInfo().Name, "OnEnable", [this] { OnEnable(); });
    } else {
        if (!_isStarted) scenes._starting.Remove(*this);
        if (hooks & HasFixedUpdate) scenes._fixedUpdating.Remove(*this);
        if (hooks & HasUpdate) scenes._updating.Remove(*this);
        if (hooks & HasLateUpdate) scenes._lateUpdating.Remove(*this);
        Guard(ActualInfo().Name, "OnDisable", [this] { OnDisable(); });
    }
}

}  // namespace Engine
