#include "heroes/SkinRedirectPopUpUiHandler.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "hub/HubFeatures.h"
#include "views/IconManager.h"

namespace ZVK {

DEFINE_COMPONENT(SkinRedirectPopUpUiHandler, FIELDS(_banner, _buyButton, _closeButton), EVENTS())

void SkinRedirectPopUpUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _buyButton->Clicked.Add(On([this] {
        _onClose = {};
        FadeOut(On([this] { _features->Open(HubFeature::PremiumShop, SkinShelf); }));
    }));
    _closeButton->Clicked.Add(On(&SkinRedirectPopUpUiHandler::GoOn));
}

void SkinRedirectPopUpUiHandler::Display(const std::string& productId, Callback<> onClose) {
    _onClose = std::move(onClose);
    _banner->SetEnabled(false);
    Callback<> show = On([this] { _banner->SetEnabled(true); });
    _iconManager->LoadDealsBanner(productId, "skins", _iconManager->Into(*_banner, show));
    FadeIn();
}

void SkinRedirectPopUpUiHandler::GoOn() {
    FadeOut();
    _onClose.RunOnce();
}

}  // namespace ZVK
