#include "foundation/GlobalFadeController.h"

#include "engine/Animator.h"
#include "engine/Clock.h"
#include "engine/Scenes.h"
#include "foundation/ActivitySignals.h"
#include "foundation/GameState.h"
#include "foundation/StartupSignals.h"
#include "foundation/TapAnimHandler.h"

namespace ZVK {

DEFINE_COMPONENT(GlobalFadeController, FIELDS(), EVENTS(OnFadeIn))

void GlobalFadeController::OnCreate() {
    _scenes->Loaded.Add(On([this](Scene& scene) {
        if (scene.Name() != "Empty") OnSceneLoaded();  // that one is on the way to another
    }));
    if (_campaignPlayer)
        _campaignPlayer->OnVNStartsPlaying.Add(On([this] {
            if (_state < State::Opening) FadeIn();
        }));
    _signalManager->Subscribe<GlobalFadeOutSignal>(this, &GlobalFadeController::Close);
    _signalManager->Subscribe<GlobalFadeInSignal>(this, [this](const GlobalFadeInSignal& signal) {
        if (_isFadeInBlocked && !signal.ForceFadeIn) return signal.OnHideCallback();
        After(signal.Delay, On([this, onStart = signal.OnHideCallback] {
            onStart();
            FadeIn();
        }));
    });
    _signalManager->Subscribe<GlobalBlackOutSignal>(this, [this](const GlobalBlackOutSignal& signal) {
        After(signal.Delay, On([this, block = signal.BlockFadeIn, onStart = signal.OnHideCallback] {
            _isFadeInBlocked = block;
            Cover("Black Out");
            onStart();
        }));
    });
    _signalManager->Subscribe<SetGlobalFadeInCallbackSignal>(this, [this](const SetGlobalFadeInCallbackSignal& signal) {
        StartRoutine(CallWhenOpen(signal.Callback, signal.Delay));
    });
}

// ---- Opening

void GlobalFadeController::FadeIn() {
    // Whoever waits for the curtain to close changes what is behind it.
    if (!_onClosed.empty()) {
        _isOpeningNext = true;
        return;
    }
    _state = State::Opening;
    _isFadeInBlocked = false;
    _closingSince.reset();
    if (_tapAnimHandler) _tapAnimHandler->SetTapAnimationAllowance(true);
    BaseUiHandler::FadeIn();
}

void GlobalFadeController::OnFadeIn() {
    if (_state != State::Opening) return;
    _state = State::Open;
    // For lessons that begin when the player sees the field.
    if (_scenes->Active() && _scenes->Active()->Name() == "Battle")
        StartRoutine(Delay(0.55f, On([this] { _signalManager->Fire(BattleFormationReadySignal()); })));
}

void GlobalFadeController::OnSceneLoaded() {
    if (_closingSince && _clock->Seconds() - *_closingSince >= 6) _signalManager->Fire(AnrSlowLoadingSignal());
    FadeIn();
}

Routine GlobalFadeController::CallWhenOpen(Callback<> callback, float delay) {
    co_await Until([this] { return _state == State::Open; });
    co_await EndOfFrame();
    co_await RealSeconds(delay);
    callback();
}

// ---- Closing

void GlobalFadeController::Close(const GlobalFadeOutSignal& signal) {
    _onClosed.push_back(signal.OnHideAction);
    _closingSince = _clock->Seconds();
    if (_tapAnimHandler) _tapAnimHandler->SetTapAnimationAllowance(false);
    Cover("Fade Out");
}

void GlobalFadeController::Cover(AnimationName clip) {
    _state = State::Closing;
    Animator* animator = Object().Get<Animator>();
    if (animator) animator->ResetTrigger("Fade In");  // of this very frame
    if (!Animator::Trigger(animator, clip)) Hide();
}

void GlobalFadeController::Hide() {
    if (_state != State::Closing) return;
    _state = State::Closed;
    for (const Callback<>& action : std::exchange(_onClosed, {})) action();
    if (std::exchange(_isOpeningNext, false)) FadeIn();
}

// ---- Delays

void GlobalFadeController::After(float delay, Callback<> step) {
    if (delay <= 0) return step();
    StopRoutine(_delayed);
    _delayed = StartRoutine(Delay(delay, std::move(step)));
}

Routine GlobalFadeController::Delay(float seconds, Callback<> step) {
    co_await Seconds(seconds);
    step();
}

}  // namespace ZVK
