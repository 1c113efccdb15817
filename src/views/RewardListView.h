#pragma once

#include "engine/widgets/Rows.h"
#include "integrations/analytics/Economy.h"

namespace ZVK {

class InventoryItemView;

// A row or grid of cells for rewards, as many as there are.
class RewardListView : public Component {
    COMPONENT(RewardListView, Component)
public:
    void Show(const RewardItems& rewards, bool areExplained);  // by a tap
    void Add(const RewardItems& rewards, bool areExplained);   // to those that are shown
    void SetTaken(bool areTaken);                              // the player has them already
    void Clear();

private:
    Rows<InventoryItemView> _cells;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
