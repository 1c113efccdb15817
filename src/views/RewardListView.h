#pragma once

#include "engine/Component.h"
#include "integrations/analytics/Economy.h"

namespace Engine {
class Layouts;
}

namespace ZVK {

class InventoryItemView;

// A row or grid of cells for rewards, as many as there are. The cells are used again.
class RewardListView : public Component {
    COMPONENT(RewardListView, Component)
public:
    void Show(const RewardItems& rewards, bool areExplained);  // by a tap
    void Add(const RewardItems& rewards, bool areExplained);   // to those that are shown
    void SetTaken(bool areTaken);                              // the player has them already
    void Clear();

private:
    Ref<InventoryItemView> _slot;  // the template
    std::vector<Ref<InventoryItemView>> _views;
    size_t _shown = 0;
    Inject<Layouts> _layouts;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
