#include "views/popups/RewardPopups.h"

#include "engine/Animator.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LayoutGroups.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationObject.h"
#include "records/Rewards.h"
#include "views/InventoryItemView.h"
#include "views/RewardListView.h"

namespace ZVK {

DEFINE_COMPONENT(GenericRewardPopupUiHandler,
    FIELDS(_title, _window, _windowHeight, _rewards, _collectButton, _loadingIcon), EVENTS())

void GenericRewardPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _collectButton->Clicked.Add(On(&GenericRewardPopupUiHandler::Collect));
}

void GenericRewardPopupUiHandler::ShowGenericRewardPopup(const DisplayRewardPopupSignal& rewards) {
    _waiting.push_back(rewards);
    if (_waiting.size() == 1) ShowNext();
}

void GenericRewardPopupUiHandler::ShowNext() {
    const auto& rewards = _waiting.front().RewardItems;
    _isCollected = false;
    ShowWaiting(false);
    _title->SetStringID(_waiting.front().Title);
    FadeIn();
    _rewards->Show(rewards, true);
    Vector2 size = _window->Size();
    float needed = _rewards->Object().Get<Grid>()->NeededSize(size.X).Y;
    _window->SetSize({size.X, std::min(needed, _windowHeight)});
}

void GenericRewardPopupUiHandler::ShowWaiting(bool isWaiting) {
    _collectButton->SetInteractable(!isWaiting);
    _loadingIcon->SetBool("IsLoading", isWaiting);
}

void GenericRewardPopupUiHandler::Collect() {
    if (std::exchange(_isCollected, true)) return;
    DisplayRewardPopupSignal shown = _waiting.front();
    shown.OnClickAction();
    if (shown.OnManualClose) {
        ShowWaiting(true);
        return shown.OnManualClose(On([this] { FadeOut(); }));
    }
    _signalManager->Fire(ButtonClickedSignal("generic_reward_claim_button"));
    FadeOut();
}

void GenericRewardPopupUiHandler::FadeOut() {
    if (_audioManager) _audioManager->PlaySfx("SFX_Reward");
    _waiting.size() > 1 ? GiveWay({}) : BasePopupUiHandler::FadeOut();
}

void GenericRewardPopupUiHandler::Hide() {
    BasePopupUiHandler::Hide();
    if (!_waiting.empty()) _waiting.pop_front();
    if (!_waiting.empty()) ShowNext();
}

// ---- Special offers

DEFINE_COMPONENT(SituationalDealsPopupRewardSlotView, FIELDS(_inventoryItemView, _amountText), EVENTS())

void SituationalDealsPopupRewardSlotView::Init(const Shared::RewardItem& reward, Callback<> rewardOnClick) {
    _amountText->SetValue(ToCurrency(reward.Amount));
    _inventoryItemView->Init(&reward, std::move(rewardOnClick));
    _inventoryItemView->HideAmount();
}

}  // namespace ZVK
