#include "views/RewardListView.h"

#include "engine/Layouts.h"
#include "foundation/PopupSignals.h"
#include "views/InventoryItemView.h"

namespace ZVK {

DEFINE_COMPONENT(RewardListView, FIELDS(_slot), EVENTS())

void RewardListView::Show(const RewardItems& rewards, bool areExplained) {
    Clear();
    Add(rewards, areExplained);
}

void RewardListView::Add(const RewardItems& rewards, bool areExplained) {
    for (const auto& reward : rewards) {
        if (_shown == _views.size()) _views.push_back(_layouts->Copy(*_slot, Object()));
        InventoryItemView& view = *_views[_shown++];
        view.Object().SetActive(true);
        Callback<> explain{this, [this, reward] { _signalManager->Fire(DisplayTooltipPopup(reward)); }};
        view.Init(reward.get(), areExplained ? explain : Callback<>());
    }
}

void RewardListView::SetTaken(bool areTaken) {
    for (size_t i = 0; i < _shown; ++i) _views[i]->Overlay->SetActive(areTaken);
}

void RewardListView::Clear() {
    for (const auto& view : _views) view->Object().SetActive(false);
    _shown = 0;
}

}  // namespace ZVK
