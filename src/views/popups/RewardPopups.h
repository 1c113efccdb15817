#pragma once

#include "foundation/PopupSignals.h"
#include "views/popups/InfoPopups.h"

#include <deque>
#include <vector>

namespace Engine {
class Animator;
}

namespace ZVK {

class LocalizationObject;
class RewardListView;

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
    void ShowWaiting(bool isWaiting);  // for the server

    Ref<LocalizationObject> _title;
    Ref<SceneObject> _window;  // as high as the cells in it, up to a point; then they scroll
    float _windowHeight = 0;   // at most
    Ref<RewardListView> _rewards;
    Ref<Button> _collectButton;
    Ref<Animator> _loadingIcon;                     // on the button
    std::deque<DisplayRewardPopupSignal> _waiting;  // the first is shown
    bool _isCollected = false;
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
