#include "social/sharing/ScreenshotSharing.h"

#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Log.h"
#include "foundation/LocalizationManager.h"
#include "foundation/UiLayerSaverService.h"
#include "integrations/share/ShareManager.h"

namespace ZVK {

void Sharing::ShareManager::Initialize() {
    _signalManager->Subscribe<StartScreenshotSignal>(this, [this](const StartScreenshotSignal& start) {
        if (start.ButtonID.empty() || std::exchange(_isTakingPicture, true))
            return Log::Warning("CAN'T SCREENSHOT BUTTON_ID : {}", start.ButtonID);
        _routines->Start(this, TakePicture(start.ButtonID, start.ShareCameraType));
    });
}

Routine Sharing::ShareManager::TakePicture(std::string buttonId, ShareCameraType cameraType) {
    co_await NextFrame();  // the button has left by then
    co_await EndOfFrame();
    auto camera =
        cameraType == ShareCameraType::UiCamera ? _cameras->GetUiCameraHandler() : _cameras->GetMainCameraHandler();
    if (camera)
        _share->ShareImage(
            _graphics->Capture(camera->Camera().TakePicture()), Localize("MAIN_SCREEN_SHARE", buttonId, ""));
    _isTakingPicture = false;
    _signalManager->Fire(FinishScreenshotSignal(buttonId));
}

}  // namespace ZVK
