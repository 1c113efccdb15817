#include "heroes/equipment/SkinDetailPopupUiHandler.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/items/ItemDataLibrary.h"
#include "data/items/ItemExtensions.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/RecordTexts.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "heroes/ZiviEquipHandler.h"
#include "heroes/equipment/EquippableMenuUiHandler.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(SkinDetailPopupUiHandler,
    FIELDS(_equippableName, _skinDescText, _skinLoreText, _compatibleSkinText, _titleText, _elementImage, _typeImage,
        _equippableItemView, _skinPreviewImage, _changeEquippableButton, _removeEquippableButton, _buyEquippableButton),
    EVENTS())

static std::string WriteList(const std::vector<const Hero::HeroFrontData*>& heroes) {
    std::string list;
    for (const auto* hero : heroes)
        list += Format("{}{} {}<sprite={}>", list.empty() ? "" : "\n", DisplayName(*hero), hero->HeroData.Star,
            hero->HeroData.Star < 6 ? "star" : "star-rose");
    return list;
}

void SkinDetailPopupUiHandler::OnCreate() {
    InfoPopupUiHandler::OnCreate();
    _previewPlace = _skinPreviewImage->Object().Position();
    _changeEquippableButton->Clicked.Add(On(&SkinDetailPopupUiHandler::Change));
    _removeEquippableButton->Clicked.Add(On(&SkinDetailPopupUiHandler::Remove));
    _buyEquippableButton->Clicked.Add(On([this] {
        FadeOut();
        _screen->BuySkin(_skinId);
    }));
}

void SkinDetailPopupUiHandler::ShowEquippableActionDetail(
    const std::string& skinId, bool canChange, bool canRemove, bool canBuy) {
    const Shared::ItemSkin* skin = _itemDataLibrary->GetItemSkinData(skinId);
    if (!skin) return;
    _skinId = skinId;
    Show();
    _equippableName->SetValue(GetName(*skin));
    _equippableItemView->Init(*skin, 0);
    _skinDescText->SetValue(GetDescription(*skin));
    _compatibleSkinText->SetValue(BuildCompatibleSkinListString(*skin));
    ShowWearer(*skin);
    SetSkinPreviewImage(*skin);
    _removeEquippableButton->SetInteractable(true);
    _changeEquippableButton->Object().SetActive(canChange);
    _removeEquippableButton->Object().SetActive(canRemove);
    _buyEquippableButton->Object().SetActive(canBuy);
}

void SkinDetailPopupUiHandler::DisplayZivi(const Shared::ItemSkin& skin) {
    constexpr std::string_view kind = "Skin :";  // some names begin with it
    ShowEquippableActionDetail(skin.ItemId, false, false, false);
    std::string name = GetName(skin);
    if (skin.Name.find(kind) != std::string::npos) name.erase(0, kind.size());
    _equippableName->SetValue(name);
    auto heroes = HeroesOf(skin);
    std::ranges::reverse(heroes);
    _compatibleSkinText->SetValue(WriteList(heroes));
}

std::vector<const Hero::HeroFrontData*> SkinDetailPopupUiHandler::HeroesOf(const Shared::ItemSkin& skin) const {
    std::vector<const Hero::HeroFrontData*> heroes;
    for (const std::string& id : skin.EquipableFor)
        if (auto hero = _heroDataLibrary->TryGetHeroFrontData(id)) heroes.push_back(hero);
    return heroes;
}

std::string SkinDetailPopupUiHandler::BuildCompatibleSkinListString(const Shared::ItemSkin& skin) const {
    auto heroes = HeroesOf(skin);
    std::ranges::stable_sort(heroes, {}, [](const auto* hero) { return hero->HeroData.Star; });
    return WriteList(heroes);
}

// The last of those whom it fits is the one that it was made for.
void SkinDetailPopupUiHandler::ShowWearer(const Shared::ItemSkin& skin) {
    auto hero = skin.EquipableFor.empty() ? nullptr : _heroDataLibrary->TryGetHeroFrontData(skin.EquipableFor.back());
    _titleText->Object().Parent()->SetActive(hero != nullptr);
    const Shared::HeroVisualDataModel* visual =
        hero ? _heroDataLibrary->GetHeroVisualData(Item::GetVisualAssetId(skin, *hero), false) : nullptr;
    std::string lore = visual ? GetLore(*visual) : "";
    _skinLoreText->SetValue(lore);
    _skinLoreText->Object().SetActive(!lore.empty());
    if (!hero) return;
    auto text = [](const char* type, auto id) { return Localize(type, std::to_string(static_cast<int>(id))); };
    _titleText->SetTagValue("[faction]", text("SYSTEM_ZIVI_FACTION", hero->HeroData.Faction));
    _titleText->SetTagValue("[class]", text("SYSTEM_ZIVI_CLASS", hero->HeroData.Class));
    _elementImage->Shown = _iconManager->GetFactionIcon(hero->HeroData.Faction);
    _typeImage->Shown = _iconManager->GetClassIcon(hero->HeroData.Class);
}

void SkinDetailPopupUiHandler::SetSkinPreviewImage(const Shared::ItemSkin& skin) {
    _skinPreviewImage->SetEnabled(false);
    auto hero = skin.EquipableFor.empty() ? nullptr : _heroDataLibrary->TryGetHeroFrontData(skin.EquipableFor.back());
    std::string assetId = Item::GetVisualAssetId(skin, hero ? *hero : Hero::HeroFrontData());
    if (assetId.empty()) return;
    auto preset = _heroDataLibrary->GetHeroSkinData(assetId);
    AppearanceInfo look = preset ? preset->Appearance : AppearanceInfo();
    _heroSpriteManager->LoadGachaLSprite(assetId, On([this, look, skinId = skin.ItemId](Sprite preview) {
        if (skinId != _skinId) return;
        _skinPreviewImage->SetEnabled(true);
        _skinPreviewImage->Shown = std::move(preview);
        Vector2 offset = look.SkinDetailPositionOffset;
        _skinPreviewImage->Object().SetPosition(_previewPlace + Vector3{offset.X, offset.Y, 0});
        _skinPreviewImage->Object().SetScale(look.SkinDetailScale);
    }));
}

void SkinDetailPopupUiHandler::Change() {
    FadeOut(On([this] { _equippableMenuUiHandler->ShowEquippableSkinMenu(_screen->Hero()->RosterId); }));
}

void SkinDetailPopupUiHandler::Remove() {
    std::string rosterId = _screen->Hero()->RosterId;
    if (_playerHeroes->TemporarySkinRosterIdDictionary.Contains(rosterId))
        return _ziviEquipHandler->UnequipTemporarySkin(rosterId, On([this, rosterId] { ShowRemoved(rosterId); }));
    _removeEquippableButton->SetInteractable(false);
    _ziviEquipHandler->UnequipSkin(rosterId, On([this, rosterId](auto reply) {
        _removeEquippableButton->SetInteractable(true);
        if (reply->IsSuccess) ShowRemoved(rosterId);
    }));
}

void SkinDetailPopupUiHandler::ShowRemoved(const std::string& rosterId) {
    if (IsActiveAndEnabled()) FadeOut();
    if (_equippableMenuUiHandler->IsActiveAndEnabled()) _equippableMenuUiHandler->ShowEquippableSkinMenu(rosterId);
    _screen->PlayEquipSkinAnimation();
}

}  // namespace ZVK
