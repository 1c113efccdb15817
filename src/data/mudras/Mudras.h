#pragma once

#include "foundation/RecordRules.h"
#include "foundation/SignalManager.h"
#include "records/Mudras.h"
#include "records/Stats.h"

namespace ZVK {

struct MudraRequestManager;

struct MudraDataLoadedSignal : ISignal {};

}  // namespace ZVK

namespace ZVK::Item {

// The kinds of mudras, with what raising them costs.
class MudraLibrary : public Service, public IInitializable {
public:
    void Initialize() override;

    // Null for an unknown id.
    const Shared::MudraDataModel* GetMudra(std::string_view mudraId) const;
    // Null, with a line in the log, where the table has no entry.
    const Shared::RewardDataModel* GetLevelupCost(std::string_view mudraId, int level) const;
    const Shared::RewardDataModel* GetKeepStatusCost(std::string_view mudraId, int level) const;
    const Shared::RewardDataModel* GetRankupCost(std::string_view mudraId, int rank) const;
    const Shared::RewardDataModel* GetRerollCost(std::string_view mudraId, int level) const;

private:
    template <class Costs>
    const Shared::RewardDataModel* GetCost(std::string_view mudraId, int number) const;

    Inject<MudraRequestManager> _requestManager;
    Inject<SignalManager> _signalManager;
    Dictionary<std::string, std::shared_ptr<Shared::MudraDataModel>> _mudras;
};

int GetSlotAtRank(const Shared::MudraDataModel& mudra, int rank);
int GetMaxLevelAtRank(const Shared::MudraDataModel& mudra, int rank);

// The first state of a kind; null when the mudra has none.
template <class State>
const State* GetState(const Shared::PlayerMudraModel& mudra) {
    return GetInfo<State>(mudra.States);
}
int GetLevel(const Shared::PlayerMudraModel& mudra);
int GetLevelMax(const Shared::PlayerMudraModel& mudra);
int GetRankMax(const Shared::PlayerMudraModel& mudra);  // its rank and power: see RecordRules.h

// What the mudra would be one level or rank higher.
std::shared_ptr<Shared::PlayerMudraModel> LevelUpMudra(const Shared::PlayerMudraModel& mudra);
std::shared_ptr<Shared::PlayerMudraModel> RankUpMudra(const Shared::PlayerMudraModel& mudra);

// A stat as screens list it. In percent, 0.05 is 5 %.
struct StatViewData {
    Hero::StatusModifierType StatType;
    float Value;
    bool IsPercent;
    std::string GetValueAsString() const;  // "+12", "+4.5%"
};
// A row for each slot, as it is now or some levels higher.
std::vector<StatViewData> ToBattleStatsList(const Shared::PlayerMudraModel& mudra, int addedLevel = 0);

// Nothing for a slot that changes no stat.
std::optional<Hero::StatusModifierType> GetStatusModifierType(const Shared::MudraStatusSlot& slot);
// What it gives its hero. Of several slots for one stat the first counts.
Dictionary<Hero::StatusModifierType, float> ToMudraBattleStats(const Shared::PlayerMudraModel& mudra);
Dictionary<Hero::StatusModifierType, float> ToMudraBattleStats(
    const std::vector<std::shared_ptr<Shared::MudraStatusSlot>>& slots, int level);

}  // namespace ZVK::Item
