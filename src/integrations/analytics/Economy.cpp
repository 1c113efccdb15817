#include "integrations/analytics/Economy.h"

namespace ZVK {

namespace {

template <class Enum>
std::string NameOrNumber(Enum value) {
    std::string_view name = NameOf(value);
    return name.empty() ? std::to_string(static_cast<int>(value)) : std::string(name);
}

std::string NameForAnalytics(const Shared::RewardItem& reward) {
    using namespace Shared;
    if (auto currency = dynamic_cast<const CurrencyRewardItem*>(&reward)) return NameOrNumber(currency->Type);
    if (auto item = dynamic_cast<const GameItemRewardItem*>(&reward)) return item->ItemId;
    if (dynamic_cast<const ExpRewardItem*>(&reward)) return "EXP";
    if (dynamic_cast<const SpiritPointRewardItem*>(&reward)) return "SpiritPoint";
    if (auto progress = dynamic_cast<const ProgressionRewardItem*>(&reward)) return NameOrNumber(progress->Type);
    if (dynamic_cast<const ArenaTokenRewardItem*>(&reward)) return "ArenaToken";
    return "undefined";
}

}  // namespace

TrackAnalyticSignal BaseEconomyEarnedAnalyticSignal::ToEvent() const {
    return TrackAnalyticSignal(
        "Economy_Earned", {{"earned_from", std::string(EarnedFrom())}, {"amount", Amount}, {"currency", Currency}});
}
TrackAnalyticSignal BaseEconomyEarnedAnalyticWithSourceDetailSignal::ToEvent() const {
    return TrackAnalyticSignal(
        "Economy_Earned", {{"earned_from", std::string(EarnedFrom())}, {"source_detail", SourceDetail},
                              {"amount", Amount}, {"currency", Currency}});
}
TrackAnalyticSignal BaseEconomySpentAnalyticSignal::ToEvent() const {
    return TrackAnalyticSignal(
        "Economy_Spent", {{"spent_on", std::string(SpentOn())}, {"amount", Amount}, {"currency", Currency}});
}

void IterateRewardItems(const RewardItems& rewards, const std::function<void(int32_t, const std::string&)>& tell) {
    for (const auto& reward : rewards)
        if (reward->Amount > 0) tell(reward->Amount, NameForAnalytics(*reward));
}

}  // namespace ZVK
