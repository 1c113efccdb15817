#pragma once

#include "engine/Component.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Animator;
class Pointer;
}  // namespace Engine

namespace ZVK {

// Lies over everything while the player has to wait: for the server, for assets, or for whoever says so by a signal.
// Who reads the terms at the title isn't waiting, so it stays away until he taps to start or all tables are there. What
// is seen of it is up to its clips. It doesn't come between a finger and what is pressed already: else that tap would
// be lost without a word.
class LoadingScreenHandler : public Component {
    COMPONENT(LoadingScreenHandler, Component)
public:
    void AddLoading() { Count(1); }
    void RemoveLoading() { Count(-1); }
    void EnableLoadingScreen();

protected:
    void OnCreate() override;
    void Update() override;

private:
    void Count(int change);

    Ref<Animator> _animator;
    Inject<SignalManager> _signalManager;
    Inject<Pointer> _pointer;
    int _activeLoadingCount = 0;
    bool _canShowLoading = false;
};

}  // namespace ZVK
