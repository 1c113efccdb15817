#include "store/general/GeneralStorePurchases.h"

#include "data/player/PlayerDataManager.h"
#include "foundation/PopupSignals.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/Attachments.h"

namespace ZVK {

using namespace Shared;

void GeneralStorePurchases::Buy(const std::string& storeItemId, Callback<> onBought) {
    _requests->Buy({_player->PlayerId(), storeItemId}, On([this, onBought](std::shared_ptr<BuyStoreResponse> reply) {
        if (reply->IsSuccess) {
            UpdatePlayerData(*reply);
            onBought();
        } else {
            TellRefusal(*_signalManager, *reply, "popup.general_store_buy_failed");
        }
    }));
}

void GeneralStorePurchases::UpdatePlayerData(const BuyStoreResponse& reply) {
    if (reply.PlayerStore) _player->Player().Store = *reply.PlayerStore;
    _player->AddRewards(PaymentOf(reply));
    _player->AddRewards(RewardsOf(reply));
    for (const auto& paid : PaymentOf(reply))
        if (auto currency = dynamic_cast<const CurrencyRewardItem*>(paid.get()))
            _analytics->TrackEconomySpentOn_Item(currency->Type, currency->Amount);
    for (const auto& bought : RewardsOf(reply))
        if (auto currency = dynamic_cast<const CurrencyRewardItem*>(bought.get()))
            _analytics->TrackEconomyEarnedFrom_Store(currency->Type, currency->Amount);
        else if (auto item = dynamic_cast<const GameItemRewardItem*>(bought.get()))
            _analytics->TrackItemEarnedFrom_Store(item->ItemId, item->Amount);
}

void GeneralStorePurchases::ResetStore(int cost, const std::string& storeId, Callback<bool> done) {
    _requests->Reset({_player->PlayerId()}, On([this, cost, storeId, done](std::shared_ptr<ResetStoreResponse> reply) {
        if (reply->IsSuccess) {
            if (PaymentOf(*reply).empty()) _player->RemoveCurrencies(CurrencyType::Premium, cost);
            _player->AddRewards(PaymentOf(*reply));  // a new day has other prices; the purses follow it
            if (reply->Store) _player->Player().Store = *reply->Store;
            _analytics->TrackStoreReset(cost, storeId);
        } else {
            TellRefusal<ShowTimedPopupSignal>(*_signalManager, *reply, "popup.not_done");
        }
        done(reply->IsSuccess);
    }));
}

}  // namespace ZVK
