#pragma once

#include "foundation/AnalyticSignals.h"
#include "records/Rewards.h"

#include <functional>

// What players earn and spend, for analytics. A feature has a signal of its own, which says where it came from:
//
//     EARNED_SIGNAL(DailyLoginRewardAnalyticSignal, "DailyLogin");
//     TrackRewardAnalytic<DailyLoginRewardAnalyticSignal>(*_signals, rewards);   after a claim

namespace ZVK {

struct BaseEconomyAnalyticSignal : AnalyticSignal {
    BaseEconomyAnalyticSignal(int32_t amount, std::string currency) : Amount(amount), Currency(std::move(currency)) {}
    int32_t Amount;
    std::string Currency;  // or an item's id
};

struct BaseEconomyEarnedAnalyticSignal : BaseEconomyAnalyticSignal {
    using BaseEconomyAnalyticSignal::BaseEconomyAnalyticSignal;
    virtual std::string_view EarnedFrom() const = 0;
    TrackAnalyticSignal ToEvent() const override;
};
struct BaseEconomyEarnedAnalyticWithSourceDetailSignal : BaseEconomyEarnedAnalyticSignal {
    BaseEconomyEarnedAnalyticWithSourceDetailSignal(int32_t amount, std::string currency, std::string sourceDetail)
        : BaseEconomyEarnedAnalyticSignal(amount, std::move(currency)), SourceDetail(std::move(sourceDetail)) {}
    TrackAnalyticSignal ToEvent() const override;
    std::string SourceDetail;
};

struct BaseEconomySpentAnalyticSignal : BaseEconomyAnalyticSignal {
    using BaseEconomyAnalyticSignal::BaseEconomyAnalyticSignal;
    virtual std::string_view SpentOn() const = 0;
    TrackAnalyticSignal ToEvent() const override;
};

#define EARNED_SIGNAL(Signal, Source) ECONOMY_SIGNAL(Signal, BaseEconomyEarnedAnalyticSignal, EarnedFrom, Source)
#define SPENT_SIGNAL(Signal, Purpose) ECONOMY_SIGNAL(Signal, BaseEconomySpentAnalyticSignal, SpentOn, Purpose)
#define ECONOMY_SIGNAL(Signal, BaseSignal, Question, Answer)                                                           \
    struct Signal : BaseSignal {                                                                                       \
        using BaseSignal::BaseSignal;                                                                                  \
        std::string_view Question() const override { return Answer; }                                                  \
    }

using RewardItems = std::vector<std::shared_ptr<Shared::RewardItem>>;

// Calls back with the amount and the name of each reward above 0.
void IterateRewardItems(const RewardItems& rewards, const std::function<void(int32_t, const std::string&)>& tell);

template <class Signal>
void TrackRewardAnalytic(SignalManager& signals, const RewardItems& rewards) {
    IterateRewardItems(rewards, [&](int32_t amount, const std::string& name) { signals.Fire(Signal(amount, name)); });
}

}  // namespace ZVK
