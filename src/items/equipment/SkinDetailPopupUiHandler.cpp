#include "items/equipment/SkinDetailPopupUiHandler.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/items/ItemDataLibrary.h"
#include "data/items/ItemExtensions.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/InventoryItemView.h"
#include "foundation/RecordTexts.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "heroes/ZiviEquipHandler.h"
#include "shell/hub/HubFeatures.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(SkinDetailPopupUiHandler,
                 FIELDS(_equippableName, _skinDescText, _compatibleSkinText, _equippableItemView, _skinPreviewImage,
                        _removeEquippableButton, _buyEquippableButton),
                 EVENTS())

void SkinDetailPopupUiHandler::OnCreate() {
    InfoPopupUiHandler::OnCreate();
    _previewPlace = _skinPreviewImage->Object().Position();
    _removeEquippableButton->Clicked.Add({this, &SkinDetailPopupUiHandler::Remove});
    _buyEquippableButton->Clicked.Add({this, [this] { _features->Open(HubFeature::PremiumShop); }});
}

void SkinDetailPopupUiHandler::ShowEquippableActionDetail(const std::string& skinId, bool canRemove, bool canBuy) {
    const Shared::ItemSkin* skin = _itemDataLibrary->GetItemSkinData(skinId);
    if (!skin) return;
    _skinId = skinId;
    Show();
    _equippableName->SetValue(GetName(*skin));
    _equippableItemView->Init(*skin, 0);
    _skinDescText->SetValue(GetDescription(*skin));
    _compatibleSkinText->SetValue(BuildCompatibleSkinListString(*skin));
    SetSkinPreviewImage(*skin);
    _removeEquippableButton->SetInteractable(true);
    _removeEquippableButton->Object().SetActive(canRemove);
    _buyEquippableButton->Object().SetActive(canBuy);
}

std::string SkinDetailPopupUiHandler::BuildCompatibleSkinListString(const Shared::ItemSkin& skin) const {
    std::vector<const Hero::HeroFrontData*> heroes;
    for (const std::string& id : skin.EquipableFor)
        if (auto hero = _heroDataLibrary->TryGetHeroFrontData(id)) heroes.push_back(hero);
    std::ranges::stable_sort(heroes, {}, [](const auto* hero) { return hero->HeroData.Star; });
    std::string list;
    for (const auto* hero : heroes)
        list += Format("{}{} {}<sprite=star>", list.empty() ? "" : "\n", DisplayName(*hero), hero->HeroData.Star);
    return list;
}

void SkinDetailPopupUiHandler::SetSkinPreviewImage(const Shared::ItemSkin& skin) {
    _skinPreviewImage->SetEnabled(false);
    auto hero = skin.EquipableFor.empty() ? nullptr : _heroDataLibrary->TryGetHeroFrontData(skin.EquipableFor.back());
    std::string assetId = Item::GetVisualAssetId(skin, hero ? *hero : Hero::HeroFrontData());
    if (assetId.empty()) return;
    auto preset = _heroDataLibrary->GetHeroSkinData(assetId);
    AppearanceInfo look = preset ? preset->Appearance : AppearanceInfo();
    _heroSpriteManager->LoadGachaLSprite(
        assetId, {this, [this, look, skinId = skin.ItemId](Sprite preview) {
                      if (skinId != _skinId) return;
                      _skinPreviewImage->SetEnabled(true);
                      _skinPreviewImage->Shown = std::move(preview);
                      Vector2 offset = look.SkinDetailPositionOffset;
                      _skinPreviewImage->Object().SetPosition(_previewPlace + Vector3{offset.X, offset.Y, 0});
                      _skinPreviewImage->Object().SetScale(look.SkinDetailScale);
                  }});
}

void SkinDetailPopupUiHandler::Remove() {
    _removeEquippableButton->SetInteractable(false);
    _ziviEquipHandler->UnequipSkin(_screen->Hero()->RosterId, {this, [this](auto reply) {
                                                                   _removeEquippableButton->SetInteractable(true);
                                                                   if (!reply->IsSuccess) return;
                                                                   FadeOut();
                                                                   _screen->PlayEquipSkinAnimation();
                                                                   _screen->RefillFittingRoom();
                                                               }});
}

}  // namespace ZVK
