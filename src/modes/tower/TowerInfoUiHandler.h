#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
}

namespace ZVK {

class PopupPanel;

// A few words on the tower, with an OK button. The information button opens the popup that all features share.
class TowerInfoUiHandler : public BaseUiHandler {
    COMPONENT(TowerInfoUiHandler, BaseUiHandler)
protected:
    void Start() override;

private:
    Ref<PopupPanel> _panel;
    Ref<Button> _okButton;
};

}  // namespace ZVK
