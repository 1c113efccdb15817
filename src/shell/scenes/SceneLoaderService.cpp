#include "shell/scenes/SceneLoaderService.h"

#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "foundation/StartupSignals.h"

namespace ZVK {

void SceneLoaderService::Initialize() {
    _scenes->Loaded.Add(
        On([this](Scene& scene) { _signalManager->Fire(SceneLoadedSignal(&scene, _scenes->All().size() > 1)); }));
    _scenes->Unloaded.Add(On([this](Scene& scene) {
        _signalManager->Fire(SceneUnloadSignal(&scene));
        _settings->Flush();  // what it remembered outlives a crash in the next one
    }));
}

void SceneLoaderService::LoadSceneAsync(const std::string& name) {
    if (std::exchange(_lastTargetScene, name).empty()) _scenes->Load("Empty");
}

void SceneLoaderService::LoadLastTargetSceneAsync() {
    if (!_lastTargetScene.empty()) _scenes->Load(std::exchange(_lastTargetScene, {}));
}

}  // namespace ZVK
