#pragma once

#include "engine/Scenes.h"
#include "foundation/ActivitySignals.h"

// What nobody tells yet.

namespace ZVK {

namespace View {

// For lessons that wait for a scene. Everybody else hears the signal of the same name in StartupSignals.h.
struct SceneLoadedSignal : ActivitySignal {
    explicit SceneLoadedSignal(Ref<Engine::Scene> scene)
        : ActivitySignal(ActionType::SceneLoaded, scene ? scene->Name() : ""), LoadedScene(std::move(scene)) {}
    Ref<Engine::Scene> LoadedScene;
};

}  // namespace View

// Below which object popups are to open.
struct PopupParentSignal : ISignal {
    explicit PopupParentSignal(Ref<Engine::SceneObject> popupParent) : PopupParent(std::move(popupParent)) {}
    Ref<Engine::SceneObject> PopupParent;
};

}  // namespace ZVK
