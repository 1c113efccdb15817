#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Image;
}  // namespace Engine

namespace ZVK {

class HubFeatures;
class IconManager;

// Asks whoever leaves behind a skin that he only tried on, and that the shop sells. He goes on, or buys it.
class SkinRedirectPopUpUiHandler : public BasePopupUiHandler {
    COMPONENT(SkinRedirectPopUpUiHandler, BasePopupUiHandler)
public:
    // The banner is the product's own.
    void Display(const std::string& productId, Callback<> onClose);
    void OnBackButtonPressed() override { GoOn(); }

protected:
    void OnCreate() override;

private:
    void GoOn();

    Ref<Image> _banner;
    Ref<Button> _buyButton, _closeButton;

    Inject<IconManager> _iconManager;
    Inject<HubFeatures> _features;
    Callback<> _onClose;
};

}  // namespace ZVK
