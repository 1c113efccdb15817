#include "data/player/KelvAnalyticDataManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerLevelUpManager.h"
#include "foundation/GameState.h"
#include "integrations/analytics/VendorSdk.h"
#include "integrations/kelv/KelvSDK.h"
#include "records/VersionSettings.h"

namespace ZVK {

void KelvAnalyticDataManager::Initialize() {
    if (!_vendors) return;  // no events are wanted
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, &KelvAnalyticDataManager::Launch);
    _signalManager->Subscribe<PlayerLevelUpSignal>(this, [this](const PlayerLevelUpSignal& reached) {
        if (_player->IsPlayerDataAvailable()) _kelv->SetPlayerLevel(reached.Level);
    });
    _signalManager->Subscribe<PlayerExpUpdateSignal>(this, &KelvAnalyticDataManager::SetKelvPlayerExp);
}

void KelvAnalyticDataManager::SetKelvPlayerExp() {
    if (_player->IsPlayerDataAvailable()) _kelv->SetPlayerXp(_levelUps->Experience());
}

// Again for each player who is loaded.
void KelvAnalyticDataManager::Launch() {
    using Shared::CurrencyType;
    const std::string& account = _login->AccountId();
    Kelv::EventBody body{{"extra_params", "{ }"}, {"login_type", account.empty() ? "guest" : "quarn_login"}};
    if (!account.empty()) body.AddParam("quarn_id", account);
    body.AddParam("gems", _player->GetCurrency(CurrencyType::Premium));
    body.AddParam("coins", _player->GetCurrency(CurrencyType::Gold));
    body.AddParam("soul", _player->GetCurrency(CurrencyType::Soul));
    body.AddParam("xp_currency", _player->GetCurrency(CurrencyType::XP));
    body.AddParam("appsflyer_id", _vendors->AttributionId());

    _kelv->SetPlayerId(_player->PlayerId());
    SetKelvPlayerExp();
    _kelv->SetPlayerLevel(_player->Player().Level);
    _kelv->SetGameVersion(_version->ClientVersionFull());
    _kelv->Launch(body);
}

}  // namespace ZVK
