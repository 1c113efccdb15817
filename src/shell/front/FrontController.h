#pragma once

#include "foundation/SignalManager.h"

namespace ZVK {

class SystemMonitor;

// Turns what arrives during the start into its first two milestones: the server knows the player; the first tables are
// there. Each title passes them anew; the first one begins the start.
class FrontController : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Inject<SignalManager> _signalManager;
    Inject<SystemMonitor> _systemMonitor;
};

}  // namespace ZVK
