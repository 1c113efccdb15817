#pragma once

#include "analytics/Economy.h"

namespace ZVK {

namespace Shared {
struct HeroRosterData;
}  // namespace Shared

// Who is to go
struct ErrandZiviSelectedSignal : ISignal {
    explicit ErrandZiviSelectedSignal(std::shared_ptr<Shared::HeroRosterData> hero) : Hero(std::move(hero)) {}
    std::shared_ptr<Shared::HeroRosterData> Hero;
};
struct ErrandZiviUnselectedSignal : ISignal {
    explicit ErrandZiviUnselectedSignal(std::shared_ptr<Shared::HeroRosterData> hero) : Hero(std::move(hero)) {}
    std::shared_ptr<Shared::HeroRosterData> Hero;
};
struct ErrandDeploySignal : ISignal {};
struct ErrandDetailBackSignal : ISignal {};

struct ErrandSpeedUpSuccessSignal : ISignal {
    explicit ErrandSpeedUpSuccessSignal(std::string errandId) : ErrandId(std::move(errandId)) {}
    std::string ErrandId;
};

// For analytics
struct ErrandClaimAnalyticSignal : BaseEconomyEarnedAnalyticSignal {
    using BaseEconomyEarnedAnalyticSignal::BaseEconomyEarnedAnalyticSignal;
    std::string_view EarnedFrom() const override { return "ErrandClaim"; }
};
struct ErrandRefreshAnalyticSignal : BaseEconomySpentAnalyticSignal {
    using BaseEconomySpentAnalyticSignal::BaseEconomySpentAnalyticSignal;
    std::string_view SpentOn() const override { return "ErrandRefresh"; }
};
struct ErrandSpeedUpAnalyticSignal : BaseEconomySpentAnalyticSignal {
    using BaseEconomySpentAnalyticSignal::BaseEconomySpentAnalyticSignal;
    std::string_view SpentOn() const override { return "ErrandSpeedUp"; }
};

}  // namespace ZVK
