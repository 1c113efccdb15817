#pragma once

#include "foundation/SignalManager.h"

namespace Engine {
class Device;
}

namespace ZVK {

struct ExternalUrlPreset;

// The player wants to ask the community for help.
struct AskCommunitySignal : ISignal {};

// Leads him there, out of the game.
class CommunityLink : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Inject<SignalManager> _signalManager;
    Inject<Device> _device;
    Inject<const ExternalUrlPreset> _links;
};

}  // namespace ZVK
