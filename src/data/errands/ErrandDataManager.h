#pragma once

#include "engine/Event.h"
#include "foundation/SignalManager.h"
#include "records/Errands.h"

namespace ZVK {

class GameClock;
struct ErrandRequestManager;
class PlayerDataManager;
namespace Shared {
struct ErrandPerformed;
}

struct ErrandAvailabilityLoadedSignal : ISignal {};
struct ErrandLevelCostLoadedSignal : ISignal {};

// The errands on offer today, and what leads to more of them. Those under way belong to the player's state.
class ErrandDataManager : public Service, public IInitializable {
public:
    static constexpr auto ErrandSpendingCurrency = Shared::CurrencyType::Premium;
    static constexpr TimeSpan ResetTime = TimeSpan::FromHours(4);  // of the day, where the game is at home

    void Initialize() override;
    void ReloadData();
    void RequestNewErrandUpdate();
    bool IsOutdated() const;  // whether the game's next day has begun since they came
    Event<> OnNewErrandUpdateSuccess, OnNewErrandUpdateFailed;

    const std::vector<std::shared_ptr<Shared::ErrandDataModel>>& AvailableErrands() const { return _availableErrands; }
    const std::vector<Shared::ErrandAvailability>& ErrandAvailabilityList() const { return _availabilities; }
    // New errands take the places of those that nobody has started.
    void ReplaceUnstarted(const std::vector<std::shared_ptr<Shared::ErrandDataModel>>& fresh);

    // Null when there is none.
    std::shared_ptr<Shared::ErrandPerformed> GetErrandPerformed(std::string_view errandId) const;
    std::shared_ptr<Shared::ErrandDataModel> GetAvailableErrand(std::string_view errandId) const;
    // What leads to a level; above the highest one, what led to that.
    const Shared::ErrandLevelUpRequirement* GetErrandLevelupRequirement(int level) const;

    std::vector<std::shared_ptr<Shared::ErrandDataModel>> GetClaimAbleErrands() const;
    int GetOnGoingErrands() const;  // started ones, whatever became of them

private:
    void Init();

    Inject<SignalManager> _signalManager;
    Inject<ErrandRequestManager> _requestManager;
    Inject<PlayerDataManager> _player;
    Inject<GameClock> _clock;
    std::vector<std::shared_ptr<Shared::ErrandDataModel>> _availableErrands;
    DateTime _cameAt;
    std::vector<Shared::ErrandLevelUpRequirement> _levelUpRequirements;
    std::vector<Shared::ErrandAvailability> _availabilities;
};

}  // namespace ZVK
