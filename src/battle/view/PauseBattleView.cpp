#include "battle/view/PauseBattleView.h"

#include "foundation/UiLayerSaverService.h"
#include "foundation/UiSignals.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(PauseBattleView, FIELDS(), EVENTS())

void PauseBattleView::Show() {
    BaseUiHandler::Show();
    if (UiBackgroundHandler()) _signalManager->Fire(SetUiLayerSignal(UiBackgroundHandler()->UiLayer(), this));
}

void PauseBattleView::Hide() {
    if (UiBackgroundHandler()) _signalManager->Fire(SetLastUiLayerSignal(this));
    BaseUiHandler::Hide();
}

}  // namespace ZVK::Battle
