#include "data/mudras/Mudras.h"

#include "data/requests/ItemRequests.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "foundation/DeviceCulture.h"
#include "foundation/StartupSignals.h"

#include <algorithm>

namespace ZVK::Item {

using namespace Shared;
using Hero::StatusModifierType;

void MudraLibrary::Initialize() {
    _signalManager->SubscribeOnce<GameValidationDoneSignal>(
        this,
        [this] {
            _requestManager->GetMudras(On([this](std::shared_ptr<GetMudrasResponse> reply) {
                if (!reply->IsSuccess) return;
                for (const auto& mudra : reply->Mudras) _mudras[mudra->MudraId] = mudra;
                _signalManager->Fire(MudraDataLoadedSignal());
            }));
        },
        Retroactive);
}

const MudraDataModel* MudraLibrary::GetMudra(std::string_view mudraId) const {
    const auto* mudra = _mudras.Find(mudraId);
    return mudra ? mudra->get() : nullptr;
}

template <class Costs>
const RewardDataModel* MudraLibrary::GetCost(std::string_view mudraId, int number) const {
    const MudraDataModel* mudra = GetMudra(mudraId);
    if (!mudra) {
        Log::Error("Mudra {} not found", mudraId);
        return nullptr;
    }
    auto table = GetInfo<Costs>(mudra->Costs);
    const RewardDataModel* cost = table ? table->CostLevelPairs.Find(number) : nullptr;
    if (!cost) Log::Warning("[{0}] Cost for level: {1} not found", Costs::Record().Name, number);
    return cost;
}

const RewardDataModel* MudraLibrary::GetLevelupCost(std::string_view mudraId, int level) const {
    return GetCost<LevelUpCostTable>(mudraId, level);
}
const RewardDataModel* MudraLibrary::GetKeepStatusCost(std::string_view mudraId, int level) const {
    return GetCost<KeepStatusCostTable>(mudraId, level);
}
const RewardDataModel* MudraLibrary::GetRankupCost(std::string_view mudraId, int rank) const {
    return GetCost<RankUpCostTable>(mudraId, rank);
}
const RewardDataModel* MudraLibrary::GetRerollCost(std::string_view mudraId, int level) const {
    return GetCost<RerollStatusCostTable>(mudraId, level);
}

int GetSlotAtRank(const MudraDataModel& mudra, int rank) {
    int slots = 1;
    for (const auto& milestone : mudra.MilestoneMudraUpdate)
        if (auto more = dynamic_cast<const RankUpMilestoneSlotIncrease*>(milestone.get()); more && more->Rank <= rank)
            slots += more->SlotInc;
    return slots;
}

int GetMaxLevelAtRank(const MudraDataModel& mudra, int rank) { return mudra.RankMaxLevels.ValueOr(rank, 0); }

// ---- The player's mudras

int GetLevel(const PlayerMudraModel& mudra) {
    auto level = GetState<PlayerMudraLevelState>(mudra);
    return level ? level->Current : 0;
}
int GetLevelMax(const PlayerMudraModel& mudra) {
    auto level = GetState<PlayerMudraLevelState>(mudra);
    return level ? level->Max : 0;
}
int GetRankMax(const PlayerMudraModel& mudra) {
    auto rank = GetState<PlayerMudraRankState>(mudra);
    return rank ? rank->Max : 0;
}

namespace {

template <class State>
std::shared_ptr<PlayerMudraModel> Raised(const PlayerMudraModel& mudra) {
    auto raised = std::make_shared<PlayerMudraModel>(mudra);
    for (auto& state : raised->States)
        if (auto old = std::dynamic_pointer_cast<State>(state)) {
            auto next = std::make_shared<State>(*old);
            next->Current = std::min(next->Current + 1, next->Max);
            state = next;
            break;
        }
    return raised;
}

}  // namespace

std::shared_ptr<PlayerMudraModel> LevelUpMudra(const PlayerMudraModel& mudra) {
    return Raised<PlayerMudraLevelState>(mudra);
}
std::shared_ptr<PlayerMudraModel> RankUpMudra(const PlayerMudraModel& mudra) {
    return Raised<PlayerMudraRankState>(mudra);
}

std::optional<StatusModifierType> GetStatusModifierType(const MudraStatusSlot& slot) {
    bool isPoints = dynamic_cast<const MudraStatusSlotAdd*>(&slot);
    if (!isPoints && !dynamic_cast<const MudraStatusSlotPercent*>(&slot)) return std::nullopt;
    switch (slot.Status) {
        case MudraStatus::HP: return isPoints ? StatusModifierType::HpPoint : StatusModifierType::HpPercent;
        case MudraStatus::ATK: return isPoints ? StatusModifierType::AtkPoint : StatusModifierType::AtkPercent;
        default: break;
    }
    if (isPoints) return std::nullopt;
    switch (slot.Status) {
        case MudraStatus::CRT: return StatusModifierType::CriticalRate;
        case MudraStatus::CRD: return StatusModifierType::CriticalDamage;
        case MudraStatus::BLK: return StatusModifierType::Block;
        case MudraStatus::AST: return StatusModifierType::Astral;
        default: return std::nullopt;
    }
}

std::string StatViewData::GetValueAsString() const {
    if (!IsPercent) return Format("+{}", Value);
    std::string number = Format("{:.3f}", Value * 100);  // at most three decimals, and no needless zero
    number.erase(number.find_last_not_of('0') + 1);
    if (number.ends_with('.')) number.pop_back();
    return "+" + InDeviceCulture(number.substr(number.starts_with('0'))) + "%";
}

std::vector<StatViewData> ToBattleStatsList(const PlayerMudraModel& mudra, int addedLevel) {
    std::vector<StatViewData> rows;
    auto rolled = GetState<PlayerMudraStatusSlotState>(mudra);
    if (!rolled) return rows;
    auto level = static_cast<float>(GetLevel(mudra) + addedLevel);
    for (const auto& slot : rolled->Slots)
        if (auto type = GetStatusModifierType(*slot))
            rows.push_back({*type, slot->Initial + slot->BonusPerLevel * level,
                dynamic_cast<const MudraStatusSlotPercent*>(slot.get()) != nullptr});
    return rows;
}

Dictionary<StatusModifierType, float> ToMudraBattleStats(const PlayerMudraModel& mudra) {
    auto rolled = GetState<PlayerMudraStatusSlotState>(mudra);
    if (!rolled) return {};
    return ToMudraBattleStats(rolled->Slots, GetLevel(mudra));
}

Dictionary<StatusModifierType, float> ToMudraBattleStats(
    const std::vector<std::shared_ptr<MudraStatusSlot>>& slots, int level) {
    Dictionary<StatusModifierType, float> stats;
    for (const auto& slot : slots) {
        auto type = GetStatusModifierType(*slot);
        if (!type || stats.Contains(*type)) continue;
        float value = slot->Initial + slot->BonusPerLevel * static_cast<float>(level);
        stats[*type] = dynamic_cast<const MudraStatusSlotPercent*>(slot.get()) ? value * 100 : value;
    }
    return stats;
}

}  // namespace ZVK::Item
