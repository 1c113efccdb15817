#pragma once

#include "integrations/analytics/Economy.h"

namespace ZVK {

namespace Shared {
struct HeroRosterData;
}  // namespace Shared

// Who is to go
struct ErrandZiviSelectedSignal : ISignal {
    explicit ErrandZiviSelectedSignal(std::shared_ptr<Shared::HeroRosterData> hero) : Hero(std::move(hero)) {}
    std::shared_ptr<Shared::HeroRosterData> Hero;
    std::string_view SoundName() const override { return "SFX_ItemEquip"; }
};
struct ErrandZiviUnselectedSignal : ISignal {
    explicit ErrandZiviUnselectedSignal(std::shared_ptr<Shared::HeroRosterData> hero) : Hero(std::move(hero)) {}
    std::shared_ptr<Shared::HeroRosterData> Hero;
    std::string_view SoundName() const override { return "SFX_ItemUnequip"; }
};
struct ErrandDeploySignal : ISignal {
    std::string_view SoundName() const override { return "SFX_ZiviSelect"; }
};
struct ErrandDetailBackSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_ScreenBack"; }
};

struct ErrandSpeedUpSuccessSignal : ISignal {
    explicit ErrandSpeedUpSuccessSignal(std::string errandId) : ErrandId(std::move(errandId)) {}
    std::string ErrandId;
    std::string_view SoundName() const override { return "SFX_StorePurchaseIap"; }
};

// For analytics
EARNED_SIGNAL(ErrandClaimAnalyticSignal, "ErrandClaim");
SPENT_SIGNAL(ErrandRefreshAnalyticSignal, "ErrandRefresh");
SPENT_SIGNAL(ErrandSpeedUpAnalyticSignal, "ErrandSpeedUp");

}  // namespace ZVK
