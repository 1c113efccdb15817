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
    _iconManager->LoadDealsBanner(productId, "skins", On([this](Sprite banner) {
        _banner->SetEnabled(banner != nullptr);
        _banner->Shown = std::move(banner);
    }));
    FadeIn();
}

void SkinRedirectPopUpUiHandler::GoOn() {
    FadeOut();
    _onClose.RunOnce();
}

}  // namespace ZVK
