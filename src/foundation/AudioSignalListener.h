#pragma once

#include "foundation/SignalManager.h"

namespace ZVK {

struct IAudioManager;

// Plays the effect that a signal's class declares (`ISignal::SoundName`), whenever such a signal is fired.
class AudioSignalListener : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Inject<IAudioManager> _audioManager;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
