#include "heroes/LevelUpDataManager.h"

#include "data/requests/SystemRequests.h"
#include "foundation/StartupSignals.h"

namespace ZVK {

using Shared::CurrencyType;

void LevelUpDataManager::Initialize() {
    auto take = [this](std::shared_ptr<GetCostResponse> reply) {
        if (!reply->IsSuccess) return;
        for (const auto& row : reply->Costs) {
            auto price = [&row](CurrencyType type) { return static_cast<float>(row->Price.ValueOr(type, 0)); };
            float gold = price(CurrencyType::Gold), experience = price(CurrencyType::XP);
            if (dynamic_cast<const Shared::RankUpCostDataModel*>(row.get()))
                _rankUpCost.push_back({row->Level, gold, price(CurrencyType::Soul), experience});
            else if (dynamic_cast<const Shared::LevelUpCostDataModel*>(row.get()))
                _levelUpCost.push_back({gold, experience});
        }
        _signalManager->Fire(LvlCostLoadedSignal());
    };
    _signalManager->SubscribeOnce<InitialLoadDoneSignal>(
        this, [this, take] { _requestManager->GetCost(On(take)); }, Retroactive);
}

}  // namespace ZVK
