#pragma once

#include "foundation/SignalManager.h"

namespace ZVK {

// Turns what arrives during the start into its three milestones: the server knows the player; the first tables are
// there; so is everything else.
class FrontController : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
