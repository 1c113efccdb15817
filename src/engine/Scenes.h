#pragma once

#include "engine/SceneObject.h"

#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Layouts;
class Scenes;

// A loaded scene: the objects of its layout file, and the container that fills them. The container lives as long as any
// of its objects, also of those that moved on to the next scene.
class Scene : public Owner {
public:
    const std::string& Name() const { return _name; }
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return _roots; }
    const std::shared_ptr<Container>& GetContainer() const { return _container; }
    Scenes& GetScenes() const { return _scenes; }

    SceneObject& AddRoot(std::string name, bool isWidget = false);
    SceneObject* Find(std::string_view path) const;
    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> found;
        for (const auto& root : _roots)
            for (T* match : root->template GetAllBelow<T>()) found.push_back(match);
        return found;
    }

private:
    friend class Scenes;
    friend class SceneObject;
    Scene(Scenes& scenes, std::string name, std::shared_ptr<Container> container);

    Scenes& _scenes;
    std::string _name;
    std::shared_ptr<Container> _container;
    std::vector<std::unique_ptr<SceneObject>> _roots;
    bool _isActivated = false;
};

// A scene on its way. Its objects appear when it is ready and `MayActivate`; until then `Progress` stops at 0.9.
class SceneLoad : public Owner {
public:
    std::string Name;
    bool IsAdded = false;
    float Progress = 0;
    bool MayActivate = true;
    Event<> Done;  // after the scene's first-frame hooks; the load ends with it
};

// The scenes of the application, and everything that happens to their objects each frame.
//
// A scene starts in this order: the old one's objects and container end, then `Unloaded`; its objects are made; its
// installers run; collaborators are checked; creation and enabled hooks; `Loaded`; initialise hooks; first-frame hooks.
class Scenes : public Service {
public:
    Scenes();
    ~Scenes() override;

    // Replaces the present scenes at the start of a coming frame, or adds one to them. Loads activate in the order
    // asked.
    Ref<SceneLoad> Load(std::string name, bool isAdded = false);
    void Unload(Scene& scene);

    Scene* Active() const { return _active; }
    std::vector<Scene*> All() const;
    // The scene of what survives every load.
    Scene& Lasting() const { return *_lasting; }
    void KeepForever(SceneObject& root);

    Event<Scene&> Loaded, Unloaded;

    // The steps of a frame, called by the application.
    void RunLoads();
    void RunFixedUpdates();
    void RunTicks();
    void RunUpdates();
    void RunLateUpdates();
    void RunLateTicks();
    void RunDestroy();
    void EndAll();  // when the application ends

private:
    friend class Component;
    friend class SceneObject;

    // Components that want a hook each frame. Those that leave are struck out, so that a walk isn't disturbed.
    struct Walk {
        std::vector<Component*> Items;
        void Add(Component& component) { Items.push_back(&component); }
        void Remove(Component& component);
        template <class F>
        void Run(std::string_view name, F hook);
    };
    struct Doomed {
        Ref<SceneObject> Object;
        double At;
    };

    void Activate(const SceneLoad& load);
    void StartNew();
    void DestroyLater(SceneObject& object, float seconds);

    Inject<Layouts> _layouts;
    Inject<Time> _time;
    Container* _application = Container::Current();
    std::vector<std::unique_ptr<Scene>> _scenes;
    std::unique_ptr<Scene> _lasting;
    Scene* _active = nullptr;
    std::deque<std::unique_ptr<SceneLoad>> _loads;
    Walk _starting, _fixedUpdating, _updating, _lateUpdating;
    std::vector<SceneObject*> _destroyed;
    std::vector<Doomed> _doomed;
};

}  // namespace Engine
