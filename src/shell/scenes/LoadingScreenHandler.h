#pragma once

#include "engine/Component.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Animator;
}

namespace ZVK {

// Lies over everything while the player has to wait: for the server, for assets, or for whoever says so by a signal.
// The title shows its own progress, so it stays away until the first tables are there. What is seen of it is up to its
// clips.
class LoadingScreenHandler : public Component {
    COMPONENT(LoadingScreenHandler, Component)
public:
    void AddLoading() { Count(1); }
    void RemoveLoading() { Count(-1); }
    void EnableLoadingScreen();

protected:
    void OnCreate() override;

private:
    void Count(int change);

    Ref<Animator> _animator;
    Inject<SignalManager> _signalManager;
    int _activeLoadingCount = 0;
    bool _canShowLoading = false;
};

}  // namespace ZVK
