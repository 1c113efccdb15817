#include "shell/GameInstaller.h"

#include "engine/Content.h"
#include "foundation/AudioManager.h"
#include "foundation/AudioSignalListener.h"
#include "foundation/UiLayerSaverService.h"

namespace ZVK {

namespace {

void InstallHelperClasses(Container& container) {
    container.Bind<SignalManager>();
    container.Bind<UiLayerSaverService, IUiLayerSaverService>().Eager();
}

void InstallAudio(Container& container) {
    container.BindInstance(LoadAudioSettings(*container.Find<Content>())).IfNotBound();
    container.Bind<ContentClipLoader, IClipLoader>();
    container.Bind<AudioManager, IAudioManager>();
    container.Bind<AudioSignalListener>().Eager();
}

void SetExecutionOrder(Container& container) {
    container.SetPriority<SignalManager>(1000);  // delivers at the very end of a frame
}

}  // namespace

void InstallGame(Container& container) {
    InstallHelperClasses(container);
    InstallAudio(container);
    SetExecutionOrder(container);
}

}  // namespace ZVK
