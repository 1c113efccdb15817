#include "modes/tower/TowerInfoUiHandler.h"

#include "engine/widgets/Button.h"
#include "views/popups/GenericPopup.h"

namespace ZVK {

DEFINE_COMPONENT(TowerInfoUiHandler, FIELDS(_panel, _okButton), EVENTS())

void TowerInfoUiHandler::Start() {
    _panel->Say({});
    _okButton->Clicked.Set(On([this] { FadeOut(); }));
}

}  // namespace ZVK
