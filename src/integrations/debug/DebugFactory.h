#pragma once

#include "engine/Container.h"

#include <string>

namespace Engine {
class Component;
class Layouts;
class SceneObject;
class Scenes;
struct ComponentInfo;
}  // namespace Engine

namespace QXT {

using namespace Engine;

class DebugPanel;
class DebugProfiler;
struct AppConfig;

// Makes the developers' panel and its rows, each from the layout that is named like its class.
class DebugFactory : public Service {
public:
    // One that survives every scene. It lies over all that the game shows, but for what asks or tells the player
    // something in every scene: rows make such things come.
    SceneObject& CreateCanvas();
    Component* CreateDebugPrefab(const ComponentInfo& kind, SceneObject& parent);
    template <class T>
    T* CreateDebugPrefab(SceneObject& parent) {
        return static_cast<T*>(CreateDebugPrefab(T::Info(), parent));
    }
    DebugPanel* CreatePanel(SceneObject& parent);
    // It names the kind of build; the version isn't shown.
    DebugProfiler* CreateProfiler(SceneObject& parent, const std::string& version);

private:
    Inject<Layouts> _layouts;
    Inject<Scenes> _scenes;
    Inject<const AppConfig> _app;
};

}  // namespace QXT
