#pragma once

#include "foundation/BaseUiHandler.h"

#include <optional>
#include <vector>

// The curtain that covers the screen while the game changes scene:
//
//     _signals->Fire(GlobalFadeOutSignal(On([this] { _scenes->Load("Battle"); })));   once it is closed
//
// It opens by itself when a scene has been loaded.

namespace Engine {
struct AnimationName;
class Clock;
class Scenes;
}  // namespace Engine

namespace ZVK {

class TapAnimHandler;
struct ICampaignState;

struct GlobalFadeSignal : ISignal {
    GlobalFadeSignal(float delay, Callback<> onHideCallback)
        : OnHideCallback(std::move(onHideCallback)), Delay(delay) {}
    Callback<> OnHideCallback;  // when the curtain begins to move
    float Delay;                // in seconds of game time; of several that wait, the last one counts
};
// Opens the curtain, unless a black-out has forbidden it.
struct GlobalFadeInSignal : GlobalFadeSignal {
    explicit GlobalFadeInSignal(bool forceFadeIn = false, float delay = 0, Callback<> onHideCallback = {})
        : GlobalFadeSignal(delay, std::move(onHideCallback)), ForceFadeIn(forceFadeIn) {}
    bool ForceFadeIn;
};
// Makes the screen black, and may forbid to open the curtain until somebody forces it, or a scene or story begins.
struct GlobalBlackOutSignal : GlobalFadeSignal {
    explicit GlobalBlackOutSignal(bool blockFadeIn, float delay = 0, Callback<> onHideCallback = {})
        : GlobalFadeSignal(delay, std::move(onHideCallback)), BlockFadeIn(blockFadeIn) {}
    bool BlockFadeIn;
};
// Closes the curtain.
struct GlobalFadeOutSignal : ISignal {
    explicit GlobalFadeOutSignal(Callback<> onHideAction = {}) : OnHideAction(std::move(onHideAction)) {}
    Callback<> OnHideAction;  // when nothing is to be seen any more
};
// Calls back once the curtain is fully open, and that many seconds later.
struct SetGlobalFadeInCallbackSignal : ISignal {
    explicit SetGlobalFadeInCallbackSignal(ZVK::Callback<> callback, float delay = 0)
        : Callback(std::move(callback)), Delay(delay) {}
    ZVK::Callback<> Callback;
    float Delay;
};

class GlobalFadeController : public BaseUiHandler {
    COMPONENT(GlobalFadeController, BaseUiHandler)
public:
    void FadeIn() override;  // opens
    // Called by clips: the curtain covers everything, or nothing any more.
    void Hide() override;
    void OnFadeIn();

protected:
    void OnCreate() override;

private:
    enum class State { Closing, Closed, Opening, Open };

    void Close(const GlobalFadeOutSignal& signal);
    void Cover(AnimationName clip);
    void OnSceneLoaded();
    void After(float delay, Callback<> step);
    Routine Delay(float seconds, Callback<> step);
    Routine CallWhenOpen(Callback<> callback, float delay);

    State _state = State::Closed;
    bool _isFadeInBlocked = false;
    bool _isOpeningNext = false;  // somebody asked for it while others still waited for the curtain to close
    std::vector<Callback<>> _onClosed;
    std::optional<double> _closingSince;  // by the clock, until it opens again
    RoutineId _delayed;
    Inject<SignalManager> _signalManager;
    Inject<TapAnimHandler, Maybe> _tapAnimHandler;
    Inject<ICampaignState, Maybe> _campaignPlayer;
    Inject<Scenes> _scenes;
    Inject<Clock> _clock;
};

}  // namespace ZVK
