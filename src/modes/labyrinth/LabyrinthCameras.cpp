#include "modes/labyrinth/LabyrinthCameras.h"

#include "engine/Log.h"

namespace ZVK {

DEFINE_COMPONENT(LabyrinthCameraHandler, FIELDS(_mainCamera, _fxCamera), EVENTS())
DEFINE_COMPONENT(LabyrinthCameraAnimationHandler, FIELDS(_fadeAnimator), EVENTS(AnimationDone, FadeIn, FadeOut))

void LabyrinthCameraHandler::Start() {
    _signalManager->Fire(RegisterLabyrinthCameraSignal(_mainCamera.get(), _fxCamera.get()));
}

namespace {

// By the number of the door.
constexpr AnimationName advances[] = {"AdvanceLeft", "AdvanceMiddle", "AdvanceRight"};
constexpr AnimationName reverses[] = {"ReverseLeft", "ReverseMiddle", "ReverseRight"};

}  // namespace

void LabyrinthCameraAnimationHandler::OnCreate() { _cameraAnimator = Object().Get<Animator>(); }

void LabyrinthCameraAnimationHandler::SetCameraAnimationTrigger(
    bool isAdvance, int doorIndex, Callback<> onAnimationDone) {
    if (doorIndex < 0 || doorIndex > 2) {
        if (isAdvance)
            Log::Warning("Given Door Index ({}) is an Abnormal. Advance Left is Automatically Chosen", doorIndex);
        else
            Log::Warning("Given Door Index (Index {}) is an Abnormal. Reverse Left is Automatically Chosen", doorIndex);
        doorIndex = 0;
    }
    Move((isAdvance ? advances : reverses)[doorIndex], std::move(onAnimationDone));
}

void LabyrinthCameraAnimationHandler::SetCameraAnimationTrigger(bool isAdvance, Callback<> onAnimationDone) {
    Move(isAdvance ? "Advance" : "Reverse", std::move(onAnimationDone));
}

void LabyrinthCameraAnimationHandler::Move(AnimationName trigger, Callback<> onAnimationDone) {
    _onAnimationDone = std::move(onAnimationDone);
    if (!Animator::Trigger(_cameraAnimator, trigger)) AnimationDone();
}

void LabyrinthCameraAnimationHandler::ResetCameraDefault() {
    Animator::Trigger(_cameraAnimator, "LabyrinthCamDefault");
    Animator::Trigger(_fadeAnimator, "FadeDefault");
}

void LabyrinthCameraAnimationHandler::FadeIn() { Animator::Trigger(_fadeAnimator, "FadeIn"); }
void LabyrinthCameraAnimationHandler::FadeOut() { Animator::Trigger(_fadeAnimator, "FadeOut"); }

}  // namespace ZVK
