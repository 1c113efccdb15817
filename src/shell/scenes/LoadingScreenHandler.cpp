#include "shell/scenes/LoadingScreenHandler.h"

#include "data/requests/Endpoint.h"
#include "engine/Animator.h"
#include "engine/Pointer.h"
#include "foundation/LoadingSignals.h"
#include "foundation/StartupSignals.h"
#include "shell/front/FrontScreenHandler.h"

namespace ZVK {

DEFINE_COMPONENT(LoadingScreenHandler, FIELDS(_animator), EVENTS())

void LoadingScreenHandler::OnCreate() {
    _signalManager->Subscribe<StartLoadingSignal>(this, &LoadingScreenHandler::AddLoading);
    _signalManager->Subscribe<LoadAssetStartSignal>(this, &LoadingScreenHandler::AddLoading);
    _signalManager->Subscribe<EndLoadingSignal>(this, &LoadingScreenHandler::RemoveLoading);
    _signalManager->Subscribe<LoadAssetEndSignal>(this, &LoadingScreenHandler::RemoveLoading);
    // A request that is sent again starts again.
    _signalManager->Subscribe<ConnectionStartSignal>(this, [this](const ConnectionStartSignal& started) {
        if (!started.Request->IsBackground()) AddLoading();
    });
    _signalManager->Subscribe<ConnectionEndSignal>(this, [this](const ConnectionEndSignal& ended) {
        if (!ended.Request->IsBackground()) RemoveLoading();
    });
    _signalManager->Subscribe<TappedToStartSignal>(this, &LoadingScreenHandler::EnableLoadingScreen);
    _signalManager->Subscribe<AllLoadDoneSignal>(this, &LoadingScreenHandler::EnableLoadingScreen);
}

void LoadingScreenHandler::EnableLoadingScreen() {
    _canShowLoading = true;
    Update();
}

// It doesn't wait for the next frame, in which a tap could still get through.
void LoadingScreenHandler::Count(int change) {
    _activeLoadingCount = std::max(_activeLoadingCount + change, 0);
    Update();
}

void LoadingScreenHandler::Update() {
    bool isLoading = _canShowLoading && _activeLoadingCount > 0;
    if (!isLoading || !_pointer->IsPressed()) _animator->SetBool("IsLoading", isLoading);
}

}  // namespace ZVK
