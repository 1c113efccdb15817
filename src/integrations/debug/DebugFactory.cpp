#include "integrations/debug/DebugFactory.h"

#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "foundation/UiLayerSaverService.h"
#include "integrations/AppConfig.h"
#include "integrations/debug/DebugPanel.h"

namespace QXT {

SceneObject& DebugFactory::CreateCanvas() {
    SceneObject& canvas = _scenes->Lasting().AddRoot("Debug Canvas", true);
    canvas.SetActive(false);
    canvas.Layer = 23;  // which is always drawn
    canvas.Add<ScreenRoot>().Order = 94;
    canvas.Add<ZVK::CanvasCameraHandler>();
    canvas.SetActive(true);
    return canvas;
}

Component* DebugFactory::CreateDebugPrefab(const ComponentInfo& kind, SceneObject& parent) {
    SceneObject& object = *_layouts->Build("_Debug_/" + std::string(kind.Name), parent);
    object.Name = kind.Name;
    for (const auto& component : object.Components())
        if (&component->ActualInfo() == &kind) return component.get();
    return nullptr;
}

DebugPanel* DebugFactory::CreatePanel(SceneObject& parent) {
    auto panel = CreateDebugPrefab<DebugPanel>(parent);
    panel->Init();
    return panel;
}

DebugProfiler* DebugFactory::CreateProfiler(SceneObject& parent, const std::string&) {
    auto profiler = CreateDebugPrefab<DebugProfiler>(parent);
    profiler->SetVersion(Format("QXT.{0}", NameOf(_app->BUILD_MODE)));
    return profiler;
}

}  // namespace QXT
