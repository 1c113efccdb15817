#include "foundation/AudioSignalListener.h"

#include "foundation/IAudioManager.h"

namespace ZVK {

void AudioSignalListener::Initialize() {
    _signalManager->Subscribe<ISignal>(this, [this](const ISignal& signal) {
        std::string_view name = signal.SoundName();
        if (!name.empty()) _audioManager->PlaySfx(name);
    });
}

}  // namespace ZVK
