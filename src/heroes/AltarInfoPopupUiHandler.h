#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"
#include "integrations/analytics/Economy.h"

namespace Engine {
class Button;
}  // namespace Engine

namespace ZVK {

class AltarDataManager;
class AnalyticDataManager;
class InventoryItemView;
class LocalizationObject;
class PlayerHeroes;
class ZiviListUiHandler;
class ZiviListView;

namespace Item {
class ItemDataLibrary;
}

// Shows the heroes picked in the list and what they yield, and retires them. As a feature of the base it leads to the
// list.
class AltarInfoPopupUiHandler : public BasePopupUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(AltarInfoPopupUiHandler, BasePopupUiHandler)
public:
    void Initialize() override;

    BaseUiHandler* Screen() override;
    void Open(const std::string&) override;

    void DisplayAltarResource();

protected:
    void OnCreate() override;
    void OnEnable() override { _isSelling = false; }

private:
    // Souls, experience and altar points: all that retiring yields.
    struct Gains {
        int Soul = 0, Experience = 0, AltarPoints = 0;
        RewardItems ToRewards() const;
    };
    Gains CalculateAltarResource() const;
    static Gains Merge(const RewardItems& rewards);
    void ShowHeroes();
    void SellBulkZivi();  // asks first when no full party would be left
    void LetGo();

    Ref<LocalizationObject> _count;     // with the tag "[count]"
    Ref<SceneObject> _heroes, _scroll;  // the room for the cards, as high as one row at first
    Rows<ZiviListView> _cards;
    std::vector<Ref<InventoryItemView>> _cells;  // in the order of the gains
    Ref<Button> _yes, _no, _closePopupFull;

    Inject<ZiviListUiHandler> _list;
    Inject<HubFeatures> _features;
    Inject<AltarDataManager> _altarData;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<Item::ItemDataLibrary> _items;
    Inject<AnalyticDataManager> _analytics;
    std::vector<std::string> _leaving;  // roster ids
    Vector2 _rowRoom, _rowSize;         // of `_heroes` and of `_scroll`
    bool _isSelling = false;
};

}  // namespace ZVK
