#pragma once

#include "engine/Routine.h"
#include "foundation/ShareSignals.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Graphics;
}  // namespace Engine
namespace QXT {
class ShareManager;
}

namespace ZVK {

struct IUiLayerSaverService;

namespace Sharing {

// Takes a picture of the screen for every `StartScreenshotSignal`, shares it, and tells when that is done. It takes one
// at a time.
class ShareManager : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Routine TakePicture(std::string buttonId, ShareCameraType cameraType);

    Inject<SignalManager> _signalManager;
    Inject<IUiLayerSaverService> _cameras;
    Inject<Graphics> _graphics;
    Inject<RoutineRunner> _routines;
    Inject<QXT::ShareManager> _share;
    bool _isTakingPicture = false;
};

}  // namespace Sharing

}  // namespace ZVK
