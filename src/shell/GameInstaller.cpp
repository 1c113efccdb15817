#include "shell/GameInstaller.h"

#include "foundation/UiLayerSaverService.h"

namespace ZVK {

namespace {

void InstallHelperClasses(Container& container) {
    container.Bind<SignalManager>();
    container.Bind<UiLayerSaverService, IUiLayerSaverService>().Eager();
}

void SetExecutionOrder(Container& container) {
    container.SetPriority<SignalManager>(1000);  // delivers at the very end of a frame
}

}  // namespace

void InstallGame(Container& container) {
    InstallHelperClasses(container);
    SetExecutionOrder(container);
}

}  // namespace ZVK
