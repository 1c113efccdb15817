#pragma once

#include "foundation/PopupSignals.h"
#include "views/popups/InfoPopups.h"

#include <deque>
#include <vector>

namespace Engine {
class Grid;
class Layouts;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;

// Lists what the player gets: `DisplayRewardPopupSignal` shows it. Rewards that come meanwhile wait for their turn.
class GenericRewardPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(GenericRewardPopupUiHandler, BasePopupUiHandler)
public:
    void ShowGenericRewardPopup(const DisplayRewardPopupSignal& rewards);
    void Hide() override;
    void FadeOut() override;
    void Cancel() override { Collect(); }

protected:
    void OnCreate() override;

private:
    void ShowNext();
    void Collect();

    Ref<LocalizationObject> _title;
    Ref<SceneObject> _window;  // as high as the cells in it, up to a point; then they scroll
    float _windowHeight = 0;   // at most
    Ref<Grid> _itemParent;
    Ref<InventoryItemView> _slot;  // the template
    Ref<Button> _collectButton;
    std::vector<Ref<InventoryItemView>> _itemViewList;  // all that were made
    std::deque<DisplayRewardPopupSignal> _waiting;      // the first is shown
    bool _isCollected = false;
    Inject<Layouts> _layouts;
};

// A reward in a special offer: its cell, with the amount below.
class SituationalDealsPopupRewardSlotView : public Component {
    COMPONENT(SituationalDealsPopupRewardSlotView, Component)
public:
    void Init(const Shared::RewardItem& reward, Callback<> rewardOnClick);

private:
    Ref<InventoryItemView> _inventoryItemView;
    Ref<Text> _amountText;
};

}  // namespace ZVK
