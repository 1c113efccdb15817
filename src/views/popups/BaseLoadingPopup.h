#pragma once

#include "foundation/BaseUiHandler.h"

namespace ZVK {

// Base of the popups that are there while something is on its way. They close themselves when it is done, but not
// before they have fully appeared.
class BaseLoadingPopup : public BasePopupUiHandler {
    COMPONENT(BaseLoadingPopup, BasePopupUiHandler)
public:
    void FadeInFinished() { FadeInComplete = true; }  // called by its clip
    void OnBackButtonPressed() override {}

protected:
    void Update() override;
    bool FadeInComplete = false, ProcessComplete = false;
};

}  // namespace ZVK
