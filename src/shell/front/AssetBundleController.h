#pragma once

#include "bundles/AssetBundleBatchLoader.h"
#include "engine/Component.h"
#include "engine/DateTime.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Lifecycle;
class ProgressBar;
}  // namespace Engine

namespace ZVK {

class AssetBundleLoader;
class LocalizationObject;
class LocalSettingsUtility;
class PlayerDataManager;
class PlayerProgress;
struct ServerUrlPreset;

// Brings the bundles up to date while the title is shown. It asks the player before a download, and after each failure
// whether to try again. `InitialAssetBundleLoadedSignal` tells that all is there.
class AssetBundleController : public Component {
    COMPONENT(AssetBundleController, Component)
protected:
    void OnCreate() override;
    void FixedUpdate() override;

private:
    void Begin();
    void PreparePreload();
    void StartPreload();
    void Finish();

    Ref<ProgressBar> _progressSlider;
    Ref<LocalizationObject> _progressText;
    std::unique_ptr<AssetBundleBatchLoader> _preloader;
    DateTime _downloadStartTime;
    bool _showPopup = false;              // the device has a player already
    bool _isUpdatingAssetBundle = false;  // a download has begun

    Inject<AssetBundleManager> _bundles;
    Inject<AssetBundleLoader> _assets;
    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<PlayerProgress> _playerProgress;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<const ServerUrlPreset> _urls;
    Inject<Clock> _clock;
    Inject<Lifecycle> _lifecycle;
};

}  // namespace ZVK
