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

// What raising heroes costs. A hero can't rise where a table has no row for it.
class LevelUpDataManager : public Service, public IInitializable {
public:
    void Initialize() override;

    const std::vector<LevelUpCostData>& LevelUpCost() const { return _levelUpCost; }  // by the level that is left
    const std::vector<RankUpCostData>& RankUpCost() const { return _rankUpCost; }     // by rank
    const LevelUpCostData* FindLevelUpCost(int level) const { return Find(_levelUpCost, level); }
    const RankUpCostData* FindRankUpCost(int rank) const { return Find(_rankUpCost, rank); }
    // The highest level at a rank; 0 when the table doesn't know it.
    int LevelLimit(int rank) const {
        const RankUpCostData* cost = FindRankUpCost(rank);
        return cost ? cost->LevelLimit : 0;
    }

private:
    template <class Row>
    static const Row* Find(const std::vector<Row>& table, int place) {
        return place >= 0 && static_cast<size_t>(place) < table.size() ? &table[static_cast<size_t>(place)] : nullptr;
    }

    Inject<CostRequestManager> _requestManager;
    Inject<SignalManager> _signalManager;
    std::vector<LevelUpCostData> _levelUpCost;
    std::vector<RankUpCostData> _rankUpCost;
};

}  // namespace ZVK
