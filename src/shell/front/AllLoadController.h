#pragma once

#include "foundation/SignalManager.h"

namespace ZVK {

// Tells when all that the game needs is there. New players have left the title for the story by then, so it belongs to
// the application.
class AllLoadController : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
