#include "shell/scenes/EmptySceneHandler.h"

#include "bundles/AssetBundleLoader.h"
#include "shell/scenes/SceneLoaderService.h"

namespace ZVK {

DEFINE_COMPONENT(EmptySceneHandler, FIELDS(), EVENTS())

void EmptySceneHandler::Start() {
    _bundles->UnloadAllAssetBundles();
    _assets->EndScene();
    _assets->ClearWorkerJob();
    _sceneLoader->LoadLastTargetSceneAsync();
}

}  // namespace ZVK
