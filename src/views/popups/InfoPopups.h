#pragma once

#include "foundation/BaseUiHandler.h"

#include <memory>

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

class InventoryItemView;
class ItemCollectionService;
class PlayerHeroes;
class ShardHelper;
struct DisplayTooltipPopup;
struct IItemCatalogue;

namespace Hero {
class HeroDataLibrary;
}  // namespace Hero
namespace Shared {
enum class CurrencyType;
struct HeroRosterData;
struct RewardItem;
}  // namespace Shared

// Base of the popups that tell all about one thing. They close with a button, or with a tap beside them.
class InfoPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(InfoPopupUiHandler, BasePopupUiHandler)
protected:
    void OnCreate() override;

private:
    Optional<Button> _close, _closePopupFull;
};

// Tells what a reward is, or whatever else somebody wants to explain: `DisplayTooltipPopup` shows it.
class GenericInfoPopupUIHandler : public BasePopupUiHandler {
    COMPONENT(GenericInfoPopupUIHandler, BasePopupUiHandler)
public:
    void ShowFor(const DisplayTooltipPopup& signal);

protected:
    void OnCreate() override;

private:
    void Init(const Shared::RewardItem& reward);
    void InitItem(const std::string& itemId, int amount);
    void InitCurrency(Shared::CurrencyType type, int amount);
    void InitHero(const Shared::HeroRosterData& hero);
    void Say(const std::string& name, const std::string& type, const std::string& description);

    Ref<Text> _itemName, _type, _descriptionText;
    Ref<InventoryItemView> _itemView;
    Ref<Button> _backButton;
    Inject<IItemCatalogue> _itemDataLibrary;
    Inject<ItemCollectionService> _itemCollectionService;
    Inject<ShardHelper> _shardHelper;
    Inject<Hero::HeroDataLibrary> _heroDataLibrary;
    Inject<PlayerHeroes> _playerHeroes;
};

}  // namespace ZVK
