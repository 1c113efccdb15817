#pragma once

#include "engine/Component.h"

namespace ZVK {

using namespace Engine;

class AssetBundleLoader;
class AssetBundleManager;
class SceneLoaderService;

// Between two scenes: lets go of what was loaded for the old one, then loads the new one.
class EmptySceneHandler : public Component {
    COMPONENT(EmptySceneHandler, Component)
protected:
    void Start() override;

private:
    Inject<AssetBundleManager> _bundles;
    Inject<AssetBundleLoader> _assets;
    Inject<SceneLoaderService> _sceneLoader;
};

}  // namespace ZVK
