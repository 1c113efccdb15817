#pragma once

#include "views/popups/InfoPopups.h"

namespace Engine {
class Image;
}

namespace ZVK {

class EquippableMenuUiHandler;
class HeroSpriteManager;
class IconManager;
class LocalizationObject;
class PlayerHeroes;
class ZiviDetailUiHandler;
class ZiviEquipHandler;

namespace Hero {
struct HeroFrontData;
}
namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct ItemSkin;
}

// All about a skin: how it looks, what is told of it, and whom it fits. From the fitting room, where the hero that
// wears it can take it off or choose another, and where it leads to the shop.
class SkinDetailPopupUiHandler : public InfoPopupUiHandler {
    COMPONENT(SkinDetailPopupUiHandler, InfoPopupUiHandler)
public:
    void ShowEquippableActionDetail(const std::string& skinId, bool canChange, bool canRemove, bool canBuy);
    // For the shop: only to look at, and the last of those whom it fits comes first.
    void DisplayZivi(const Shared::ItemSkin& skin);

    // The rarest last, one to a line.
    std::string BuildCompatibleSkinListString(const Shared::ItemSkin& skin) const;

protected:
    void OnCreate() override;

private:
    std::vector<const Hero::HeroFrontData*> HeroesOf(const Shared::ItemSkin& skin) const;
    void ShowWearer(const Shared::ItemSkin& skin);
    void SetSkinPreviewImage(const Shared::ItemSkin& skin);
    void Change();
    void Remove();
    void ShowRemoved(const std::string& rosterId);

    Ref<Text> _equippableName, _skinDescText, _skinLoreText, _compatibleSkinText;
    Ref<LocalizationObject> _titleText;  // with the tags "[faction]" and "[class]"
    Ref<Image> _elementImage, _typeImage;
    Ref<InventoryItemView> _equippableItemView;
    Ref<Image> _skinPreviewImage;
    Ref<Button> _changeEquippableButton, _removeEquippableButton, _buyEquippableButton;

    Inject<ZiviDetailUiHandler> _screen;
    Inject<ZiviEquipHandler> _ziviEquipHandler;
    Inject<EquippableMenuUiHandler> _equippableMenuUiHandler;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<HeroSpriteManager> _heroSpriteManager;
    Inject<IconManager> _iconManager;
    Inject<Hero::HeroDataLibrary> _heroDataLibrary;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    std::string _skinId;    // shown now: the picture of another one may come late
    Vector3 _previewPlace;  // as the layout says
};

using SkinPreviewPopUpUiHandler = SkinDetailPopupUiHandler;  // as the shop calls it

}  // namespace ZVK
