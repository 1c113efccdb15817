#include "views/popups/InfoPopups.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemCollectionService.h"
#include "data/items/ItemExtensions.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"

namespace ZVK {

// ---- Bases

DEFINE_COMPONENT(InfoPopupUiHandler, FIELDS(_close, _closePopupFull), EVENTS())

void InfoPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    auto closeWith = [this](const Ref<Button>& button, std::string_view sound) {
        if (button) button->Clicked.Add(On([this, sound] { Close(sound, {}); }));
    };
    closeWith(_close, "SFX_ButtonAccept");
    closeWith(_closePopupFull, "SFX_ButtonCancel");
}

// ---- The tooltip

DEFINE_COMPONENT(
    GenericInfoPopupUIHandler, FIELDS(_itemName, _type, _descriptionText, _itemView, _backButton), EVENTS())

namespace {

std::string KindText(const char* id, const char* fallback) { return Localize("SYSTEM_ITEM_TYPE", id, fallback); }

// For what nobody has described: what it is, and how much of it.
std::string DescriptionOr(const std::string& description, const std::string& name, int amount) {
    if (!description.empty() && description != ItemCollectionService::Missing) return description;
    return Format("<color=#FFB140>{0}</color> x{1}", name, amount);
}

}  // namespace

void GenericInfoPopupUIHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] { Hide(); }));
}

void GenericInfoPopupUIHandler::ShowFor(const DisplayTooltipPopup& signal) {
    if (signal.Item) {
        _itemView->Init(signal.Item.get());
        if (signal.Item->Amount == 0) _itemView->HideAmount();  // it is only spoken of
        Init(*signal.Item);
    } else {
        _itemView->SetItemId(signal.IconId);
        Say(signal.Name, signal.Type, signal.Description);
    }
    Show();
}

void GenericInfoPopupUIHandler::Init(const Shared::RewardItem& reward) {
    using namespace Shared;
    if (auto item = dynamic_cast<const GameItemRewardItem*>(&reward)) return InitItem(item->ItemId, reward.Amount);
    if (auto currency = dynamic_cast<const CurrencyRewardItem*>(&reward))
        return InitCurrency(currency->Type, reward.Amount);
    if (dynamic_cast<const ExpRewardItem*>(&reward)) return InitCurrency(CurrencyType::PlayerXP, reward.Amount);
    if (dynamic_cast<const ArenaTokenRewardItem*>(&reward)) return InitItem("ART", reward.Amount);
    if (auto hero = dynamic_cast<const HeroRewardItem*>(&reward); hero && hero->Hero) return InitHero(*hero->Hero);
    if (dynamic_cast<const FightClubLadderRewardItem*>(&reward))
        Say(_itemCollectionService->GetGeneralName("FCP"), KindText("CURRENCY", "Currency"),
            _itemCollectionService->GetGeneralDescription("FCP"));
}

void GenericInfoPopupUIHandler::InitItem(const std::string& itemId, int amount) {
    const Shared::ItemDataModel* item = _itemDataLibrary->GetItemData(itemId);
    std::string name = _shardHelper->GetItemName(itemId);
    if (name.empty()) name = itemId;
    std::string description = item ? GetDescription(*item) : "";
    if (description.empty()) description = _itemCollectionService->GetGeneralDescription(itemId);
    Say(name, Item::GetItemType(item), DescriptionOr(description, name, amount));
}

void GenericInfoPopupUIHandler::InitCurrency(Shared::CurrencyType type, int amount) {
    std::string description = _itemCollectionService->GetCurrencyDescription(type);
    bool isExperience = type == Shared::CurrencyType::PlayerXP;
    Say(ToGameTerm(type), isExperience ? "" : KindText("CURRENCY", "Currency"),
        DescriptionOr(description, std::string(NameOf(type)), amount));
}

void GenericInfoPopupUIHandler::InitHero(const Shared::HeroRosterData& hero) {
    const Hero::HeroFrontData* data = _heroDataLibrary->TryGetHeroFrontData(hero.HeroId);
    if (!data) return Say(hero.HeroId, KindText("ZIVI", "Zivi"), "N/A");
    // The lore of what it wears, or else of its usual skin.
    auto owned = _playerHeroes->HeroFrontDetails.Find(hero.RosterId);
    auto visual = owned ? _heroDataLibrary->GetHeroVisualData((*owned)->GetAssetIdWithPriority(true), false) : nullptr;
    if (!visual) visual = _heroDataLibrary->GetHeroVisualData(data->DefaultSkinAssetId, false);
    Say(DisplayName(*data), KindText("ZIVI", "Zivi"), visual ? GetLore(*visual) : "N/A");
}

void GenericInfoPopupUIHandler::Say(const std::string& name, const std::string& type, const std::string& description) {
    _itemName->SetValue(name);
    _type->SetValue(type);
    _descriptionText->SetValue(description);
}

}  // namespace ZVK
