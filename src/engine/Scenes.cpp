#include "engine/Scenes.h"

#include "engine/Guard.h"
#include "engine/Layouts.h"
#include "engine/Time.h"

#include <algorithm>

namespace Engine {

// ---- Scene

Scene::Scene(Scenes& scenes, std::string name, std::shared_ptr<Container> container)
    : _scenes(scenes), _name(std::move(name)), _container(std::move(container)) {}

SceneObject& Scene::AddRoot(std::string name, bool isWidget) {
    _roots.emplace_back(new SceneObject(*this, nullptr, std::move(name), isWidget));
    _roots.back()->RefreshActivity();
    return *_roots.back();
}

SceneObject* Scene::Find(std::string_view path) const {
    size_t slash = path.find('/');
    for (auto& root : _roots)
        if (root->Name == path.substr(0, slash) && root->GetLife())
            if (SceneObject* found = root->Find(slash == path.npos ? "" : path.substr(slash + 1))) return found;
    return nullptr;
}

// ---- Lists of hooks

void Scenes::Walk::Remove(Component& component) {
    std::replace(Items.begin(), Items.end(), &component, static_cast<Component*>(nullptr));
}

template <class F>
void Scenes::Walk::Run(std::string_view name, F hook) {
    // What joins during the walk waits for the next one.
    size_t count = Items.size();
    for (size_t i = 0; i < count; ++i) {
        Component* component = Items[i];
        if (component && component->GetLife()) Guard(component->ActualInfo().Name, name, [&] { hook(*component); });
    }
    std::erase(Items, nullptr);
}

void Scenes::StartNew() {
    // An object made by a first-frame hook has its own in the same turn.
    while (!_starting.Items.empty()) {
        Walk starting;
        std::swap(starting.Items, _starting.Items);
        for (Component* component : starting.Items)
            if (component) component->_isStarted = true;
        starting.Run("Start", [](Component& component) { component.Start(); });
    }
}

void Scenes::RunTicks() {
    _application->RunTick();
    for (size_t i = 0; i < _scenes.size(); ++i) _scenes[i]->_container->RunTick();
}
void Scenes::RunLateTicks() {
    for (size_t i = 0; i < _scenes.size(); ++i) _scenes[i]->_container->RunLateTick();
    _application->RunLateTick();
}
void Scenes::RunFixedUpdates() {
    _fixedUpdating.Run("FixedUpdate", [](Component& component) { component.FixedUpdate(); });
}
void Scenes::RunUpdates() {
    StartNew();
    _updating.Run("Update", [](Component& component) { component.Update(); });
}
void Scenes::RunLateUpdates() {
    _lateUpdating.Run("LateUpdate", [](Component& component) { component.LateUpdate(); });
}

// ---- Loading

Scenes::Scenes() {
    _lasting.reset(new Scene(*this, "Lasting", _application->shared_from_this()));
    _lasting->_isActivated = true;
}

Scenes::~Scenes() = default;

void Scenes::EndAll() {
    _loads.clear();
    while (!_scenes.empty()) Unload(*_scenes.back());
    for (auto& root : _lasting->_roots) root->Destroy();
    RunDestroy();
    _application->RunDispose();
    _lasting.reset();  // it holds the container that holds this
}

Ref<SceneLoad> Scenes::Load(std::string name, bool isAdded) {
    auto load = std::make_unique<SceneLoad>();
    load->Name = std::move(name);
    load->IsAdded = isAdded;
    _loads.push_back(std::move(load));
    return _loads.back().get();
}

std::vector<Scene*> Scenes::All() const {
    std::vector<Scene*> all;
    for (auto& scene : _scenes) all.push_back(scene.get());
    return all;
}

void Scenes::KeepForever(SceneObject& root) {
    _lasting->_roots.push_back(root.TakeOut());
    root._parent = nullptr;
    root.SetScene(*_lasting);
    root.MarkMoved();
    root.RefreshActivity();
}

void Scenes::RunLoads() {
    for (auto& load : _loads) load->Progress = 0.9f;
    while (!_loads.empty() && _loads.front()->MayActivate) {
        std::unique_ptr<SceneLoad> load = std::move(_loads.front());
        _loads.pop_front();
        Activate(*load);
        load->Progress = 1;
        load->Done();
    }
}

void Scenes::Activate(const SceneLoad& load) {
    if (!load.IsAdded)
        while (!_scenes.empty()) Unload(*_scenes.back());

    auto container = std::make_shared<Container>(_application->shared_from_this());
    _scenes.emplace_back(new Scene(*this, load.Name, container));
    Scene& scene = *_scenes.back();
    Container::Scope scope(container.get());
    _layouts->BuildScene(scene);
    container->CreateServices();
    scene._isActivated = true;
    for (size_t i = 0; i < scene._roots.size(); ++i) scene._roots[i]->RefreshActivity();
    if (!load.IsAdded || !_active) _active = &scene;
    Loaded(scene);
    container->RunInitialize();
    StartNew();
}

void Scenes::Unload(Scene& scene) {
    auto here = std::find_if(_scenes.begin(), _scenes.end(), [&scene](auto& other) { return other.get() == &scene; });
    if (here == _scenes.end()) return;
    std::unique_ptr<Scene> ending = std::move(*here);
    _scenes.erase(here);
    if (_active == &scene) _active = _scenes.empty() ? nullptr : _scenes.back().get();
    for (auto& root : ending->_roots) root->Destroy();
    RunDestroy();
    ending->_container->RunDispose();
    Unloaded(*ending);
}

// ---- Destroying

void Scenes::DestroyLater(SceneObject& object, float seconds) { _doomed.push_back({&object, _time->Now + seconds}); }

void Scenes::RunDestroy() {
    for (size_t i = 0; i < _doomed.size(); ++i)
        if (_doomed[i].Object && _doomed[i].At <= _time->Now) _doomed[i].Object->Destroy();
    std::erase_if(_doomed, [](const Doomed& doomed) { return !doomed.Object; });

    // The hooks of one may destroy others.
    while (!_destroyed.empty()) {
        SceneObject* object = _destroyed.front();
        _destroyed.erase(_destroyed.begin());
        object->RunEnd();
        std::unique_ptr<SceneObject> ended = object->TakeOut();
        // Whatever below it was destroyed by itself goes with it.
        std::erase_if(_destroyed, [object](const SceneObject* other) { return other->IsBelow(*object); });
    }
}

}  // namespace Engine
