#pragma once

#include "engine/Component.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class IconManager;
class InventoryItemView;
class ShardHelper;

namespace Shared {
struct StoreItem;
}

// An offer on the counter of the general store. The whole of it is the button that buys.
class GeneralStoreItemView : public Component {
    COMPONENT(GeneralStoreItemView, Component)
public:
    void Display(const Shared::StoreItem& offer, bool isSoldOut);
    Button& BuyItem() const { return *_buyItem; }

private:
    Ref<Text> _name;
    Ref<InventoryItemView> _inventoryItemView;
    Ref<SceneObject> _priceContainer, _soldOutContainer, _discountContainer;
    Ref<Image> _priceIcon;
    Ref<Text> _priceDisplay, _discountDisplay;
    Ref<Button> _buyItem;
    Inject<IconManager> _iconManager;
    Inject<ShardHelper> _shardHelper;
};

// What an offer is called, and its cell.
std::string GetName(const Shared::StoreItem& offer, const ShardHelper& shards);
void ShowIn(InventoryItemView& view, const Shared::StoreItem& offer);

}  // namespace ZVK
