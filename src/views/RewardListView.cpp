/*
 * Fills a row of cells from a list of rewards and, if asked, lets a tap on a cell fire the signal
 * for its tooltip.
 */
#include "views/RewardListView.h"

#include "foundation/PopupSignals.h"
#include "views/InventoryItemView.h"

namespace ZVK {

DEFINE_COMPONENT(RewardListView, FIELDS(_cells), EVENTS())

void RewardListView::Show(const RewardItems& rewards, bool areExplained) {
    _cells.Clear();
    Add(rewards, areExplained);
}

void RewardListView::Add(const RewardItems& rewards, bool areExplained) {
    for (const auto& reward : rewards) {
        // The reward is captured by copy, since the tap comes long after this loop.
        Callback<> explain = On([this, reward] { _signalManager->Fire(DisplayTooltipPopup(reward)); });
        _cells.Add([&](InventoryItemView& cell) { cell.Init(reward.get(), areExplained ? explain : Callback<>()); });
    }
}

void RewardListView::SetTaken(bool areTaken) {
    // Reaches the cells that exist at the moment, so call it after Show or Add.
    for (size_t i = 0; i < _cells.Count(); ++i) _cells[i].Overlay->SetActive(areTaken);
}

void RewardListView::Clear() { _cells.Clear(); }

}  // namespace ZVK
