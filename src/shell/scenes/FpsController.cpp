#include "shell/scenes/FpsController.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerMemory.h"
#include "engine/Display.h"
#include "engine/Scenes.h"
#include "engine/Time.h"
#include "foundation/StartupSignals.h"

namespace ZVK {

void FpsController::Initialize() {
    _display->WaitsForScreen = false;  // the cap alone decides
    _signalManager->Subscribe<SceneLoadedSignal>(this, [this](const SceneLoadedSignal& loaded) {
        if (loaded.Scene && loaded.Scene->Name() == "Battle") Unlock();
        if (loaded.Scene && loaded.Scene->Name() == "Main") Lock();
    });
    _signalManager->Subscribe<UpdateFPSSignal>(this, &FpsController::UpdateFPS);
    UpdateFPS();
}

void FpsController::SetUnlocked(bool isUnlocked) {
    _unlocked = isUnlocked;
    UpdateFPS();
}

void FpsController::UpdateFPS() {
    bool isSaving = _playerMemory->Setting.PowerSavingSetting;
    _display->FrameRate = isSaving ? PowerSavingFPS : _unlocked ? UnlockedFPS : GlobalFPS;
    _display->Sharpness = isSaving ? 0.5f : 1;
}

// A second with fewer than 20 frames is reported, once the player is there.
void FpsController::Tick() {
    ++_frames;
    double passed = _time->UnscaledNow - _countedSince;
    if (passed < 1) return;
    if (_frames < 20 * passed && _player->IsPlayerDataAvailable()) SendFPSDrop();
    _countedSince = _time->UnscaledNow;
    _frames = 0;
}

void FpsController::SendFPSDrop() {
    if (_anrSentCounter > 0) _signalManager->Fire(AnrFPSDropSignal());
    _anrSentCounter = std::max(_anrSentCounter - 1, 0);
}

}  // namespace ZVK
