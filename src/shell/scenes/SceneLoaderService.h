#pragma once

#include "foundation/ISceneLoaderService.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Scenes;
class Settings;
}  // namespace Engine

namespace ZVK {

// Every change between the scenes of the game leads through "Empty", where nothing of the old one is left when the new
// one is loaded. It also tells the bus of all scenes that come and go: `SceneLoadedSignal`, `SceneUnloadSignal`.
class SceneLoaderService : public Service, public ISceneLoaderService, public IInitializable {
public:
    void Initialize() override;

    // On the way to one scene, a call for another changes where it leads.
    void LoadSceneAsync(const std::string& name) override;
    void LoadLastTargetSceneAsync();

private:
    Inject<Scenes> _scenes;
    Inject<SignalManager> _signalManager;
    Inject<Settings> _settings;
    std::string _lastTargetScene;  // empty while no change is under way
};

}  // namespace ZVK
