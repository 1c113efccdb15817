#include "shell/front/AssetBundleController.h"

#include "bundles/AssetBundleLoader.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "engine/Clock.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/widgets/ProgressBar.h"
#include "foundation/EitherPopupSignal.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "records/UrlPresets.h"

namespace ZVK {

DEFINE_COMPONENT(AssetBundleController, FIELDS(_progressSlider, _progressText), EVENTS())

void AssetBundleController::OnCreate() {
    _signalManager->SubscribeOnce<IdCheckSignal>(
        this, [this](const IdCheckSignal& check) { _showPopup = check.HasPlayerId; }, Retroactive);
    _signalManager->SubscribeOnce<GameValidationDoneSignal>(this, &AssetBundleController::Begin, Retroactive);
}

void AssetBundleController::Begin() {
    _assets->ClearCache();
    _assets->EnableCaching = true;
    // Whoever is still in the first chapter is asked when it ends.
    _bundles->BYPASS_UPDATE = !_playerProgress->HasCompletedChapter("0");
    _bundles->Initialize(_urls->AssetBundleUrl);
    _bundles->VERSION_CHECKER().OnSuccess = On(&AssetBundleController::PreparePreload);
    _bundles->VERSION_CHECKER().OnFailed = On([this] {
        _signalManager->Fire(ShowPopupSignal(
            "popup.assetbundle_version_checker", {}, On([this] { _bundles->VERSION_CHECKER().Retry(); })));
    });
}

void AssetBundleController::PreparePreload() {
    if (_bundles->IS_VERSION_UPTODATE()) {
        _progressText->SetStringID("LABEL_FINISH");
        _signalManager->Fire(InitialAssetBundleLoadedSignal());
        return;
    }
    _preloader = _bundles->PreloadAllBundle();
    uint64_t size = _preloader->CalculatedSizeTotal();
    if (size == 0 || _bundles->BYPASS_POPUP || !_showPopup) return StartPreload();
    Log::Warning("show asset update popup");
    ShowEitherPopupSignal question("popup.update_asset_bundle", {{"DownloadSize", std::to_string(size / 1000)}},
        On(&AssetBundleController::StartPreload), On([this] { _lifecycle->Quit(); }));
    question.OnBack = On(&AssetBundleController::PreparePreload);  // the No would end the game
    _signalManager->Fire(question);
}

void AssetBundleController::StartPreload() {
    _downloadStartTime = _clock->UtcNow();
    _preloader->OnDone = On(&AssetBundleController::Finish);
    _preloader->OnAborted = On([this] {
        const char* texts = _preloader->HasNoRoom() ? "popup.assetbundle_no_room" : "popup.assetbundle_preloader";
        _signalManager->Fire(ShowPopupSignal(texts, {}, On([this] { _preloader->Retry(); })));
    });
    _preloader->StartLoading();
    _progressSlider->Object().SetActive(_preloader->SizeTotal() > 0);
    _signalManager->Fire(AssetDownloadStartedSignal({{"id", _playerDataManager->PlayerId()}}));
    _bundles->BYPASS_POPUP = false;
    _isUpdatingAssetBundle = true;
}

void AssetBundleController::FixedUpdate() {
    if (!_isUpdatingAssetBundle || _preloader->IsFinished()) return;
    _preloader->Continue();
    if (_preloader->IsFinished() || _preloader->SizeTotal() == 0) return;
    auto kilobytes = [](uint64_t bytes) { return std::to_string(bytes / 1000); };
    _progressText->SetTagValue("[downloadSize]", kilobytes(_preloader->SizeDownloaded()));
    _progressText->SetTagValue("[totalSize]", kilobytes(_preloader->SizeTotal()));
    _progressText->SetStringID("LABEL_DOWNLOADING");
    _progressSlider->SetValue(_preloader->Progress());
}

void AssetBundleController::Finish() {
    _progressSlider->Object().SetActive(false);
    _progressText->SetStringID("LABEL_FINISH");
    _signalManager->Fire(InitialAssetBundleLoadedSignal());
    _signalManager->Fire(DownloadAssetBundleSignal("download_asset_bundle"));
    if (!_localSettings->IsFtueZeroFinished()) _signalManager->Fire(FtueStep("ftue00-04_LoadAssetBundle"));
    double duration = (_clock->UtcNow() - _downloadStartTime).TotalSeconds();
    _signalManager->Fire(
        AssetDownloadCompletedSignal({{"id", _playerDataManager->PlayerId()}, {"duration", duration}}));
}

}  // namespace ZVK
