#pragma once

#include "foundation/SignalManager.h"

#include <vector>

namespace ZVK {

struct CostRequestManager;

struct LvlCostLoadedSignal : ISignal {};

struct LevelUpCostData {
    float GoldCost = 0, XpCost = 0;  // of the heroes' experience
};
struct RankUpCostData {
    int LevelLimit = 0;  // the highest level at this rank
    float GoldCost = 0, SoulCost = 0, XpCost = 0;
};

// What raising heroes costs. Both tables have a row for whatever level and rank a hero can have.
class LevelUpDataManager : public Service, public IInitializable {
public:
    void Initialize() override;

    const std::vector<LevelUpCostData>& LevelUpCost() const { return _levelUpCost; }  // by the level that is left
    const std::vector<RankUpCostData>& RankUpCost() const { return _rankUpCost; }     // by rank
    // The highest level at a rank.
    int LevelLimit(int rank) const { return _rankUpCost.at(static_cast<size_t>(rank)).LevelLimit; }

private:
    Inject<CostRequestManager> _requestManager;
    Inject<SignalManager> _signalManager;
    std::vector<LevelUpCostData> _levelUpCost;
    std::vector<RankUpCostData> _rankUpCost;
};

}  // namespace ZVK
