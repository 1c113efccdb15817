#pragma once

#include "engine/Scenes.h"
#include "foundation/ISceneLoaderService.h"

namespace ZVK {

class SceneLoaderService : public Engine::Service, public ISceneLoaderService {
public:
    void LoadSceneAsync(const std::string& name) override { _scenes->Load(name); }

private:
    Engine::Inject<Engine::Scenes> _scenes;
};

}  // namespace ZVK
