#include "integrations/analytics/AnalyticDataManager.h"

#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "foundation/GiftSignals.h"
#include "foundation/PlayerSignals.h"
#include "foundation/StartupSignals.h"
#include "foundation/StringExtensions.h"
#include "integrations/analytics/AnalyticRecords.h"
#include "integrations/analytics/KelvSignals.h"
#include "integrations/purchasing/PurchaseSuccessSignal.h"
#include "records/CampaignPlace.h"
#include "records/Player.h"

#include <algorithm>

namespace ZVK {

namespace {

// What Facebook wants of the events that come as signals, whatever the case of their letters.
constexpr std::string_view allowedByFacebook[] = {"battle_campaign_end", "zivi_level_up", "complete_quest",
    "meta_battle_arena", "economy_spent", "complete_daily_quest", "item_used", "zivi_equip_modify", "meta_battle_tower",
    "economy_earned", "monetization_purchase_slot_expansion", "store_purchase", "blacksmith_craftitem",
    "claim_outgame_trophy", "iap_gift_purchase", "iap_gift_claim", "game_arena_refilltoken", "game_arena_tierup",
    "ad_click", "ad_reward", "ad_view", "zivi_synth"};

EventPayload AboutBattle(EventPayload payload, AnalyticDataManager::Formation formation, const std::string& status) {
    for (size_t slot = 0; slot < formation.size(); ++slot)
        if (!formation[slot].empty()) payload.Add("formation_" + std::to_string(slot), formation[slot]);
    payload.Add("status", status);
    return payload;
}

}  // namespace

void AnalyticDataManager::Initialize() {
    _analytic->Init();
    _signalManager->Subscribe<AnalyticSignal>(
        this, [this](const AnalyticSignal& signal) { TrackAnalytic(signal.ToEvent()); });
    _signalManager->Subscribe<TrackAppsFlyerAnalyticSignal>(this,
        [this](const TrackAppsFlyerAnalyticSignal& event) { Send(Vendor::Appsflyer, event.PayloadID, event.Payload); });
    _signalManager->Subscribe<TrackKelvAnalyticSignal>(
        this, [this](const TrackKelvAnalyticSignal& event) { TrackKelvAnalytic(event.PayloadID, event.Payload); });
    _signalManager->Subscribe<SceneLoadedSignal>(this, [this](const SceneLoadedSignal& loaded) {
        if (!loaded.Scene) return;
        ScreenViewedSignal viewed({{"screen", loaded.Scene->Name()}});
        TrackKelvAnalytic(viewed.PayloadID, viewed.Payload);
    });
    _signalManager->Subscribe<PlayerGiftsUpdateSignal>(
        this, [this](const PlayerGiftsUpdateSignal& gifts) { SendProperty("gift_active", gifts.ActiveSubs); });
    _signalManager->Subscribe<PurchaseSuccessSignal>(this, [this](const PurchaseSuccessSignal& bought) {
        if (bought.PurchasingItem) SendAFPURCHASE(*bought.PurchasingItem);
    });
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, &AnalyticDataManager::TellWhoPlays);
}

void AnalyticDataManager::TellWhoPlays(const PlayerDataLoadedSignal& loaded) {
    if (loaded.Player) _analytic->SetPlayerId(_playerId = loaded.Player->PlayerId);
    if (std::string account = _settings->GetText("AccountId"); !account.empty()) SendProperty("quarn_id", account);
}

// ---- The way to the vendors

void AnalyticDataManager::TrackAnalytic(const TrackAnalyticSignal& event) {
    ToFirebase(event.PayloadID, event.Payload);
    if (std::ranges::count(allowedByFacebook, ToLower(event.PayloadID)))
        Send(Vendor::Facebook, event.PayloadID, event.Payload);
}

void AnalyticDataManager::Send(Vendor vendor, Text name, const EventPayload& payload) {
    if (name.empty()) return;
    EventPayload sent = payload;
    if ((vendor == Vendor::Firebase || vendor == Vendor::Appsflyer) && !_playerId.empty())
        sent.Add("player_id", _playerId);
    _analytic->TrackEvent(name, std::move(sent), vendor);
}

void AnalyticDataManager::SendUserPropertiesProgression(std::string_view chapter, std::string_view segment) {
    int first = ReadCampaignNumber(chapter).value_or(-1), second = ReadCampaignNumber(segment).value_or(-1);
    if (first >= 0 && second >= 0) SendProperty("campaign_progression", Format("{:03}-{:03}", first, second));
}

// ---- What features report

void AnalyticDataManager::Spent(const char* on, Shared::CurrencyType type, int amount) {
    ToBoth("economy_spent", {{"spent_on", on}, {"currency", std::string(NameOf(type))}, {"amount", amount}});
}
void AnalyticDataManager::Earned(const char* from, Shared::CurrencyType type, int amount) {
    ToBoth("economy_earned", {{"earned_from", from}, {"currency", std::string(NameOf(type))}, {"amount", amount}});
}
void AnalyticDataManager::Earned(const char* from, Text itemId, int amount) {
    ToFirebase("item_earned", {{"earned_from", from}, {"item_id", itemId}, {"amount", amount}});
}

void AnalyticDataManager::SendAFPURCHASE(const QXT::PurchasingItem& item) {
    Log::Info("Paid for {}", item.Definition.IapID);
    _analytic->SendDefaultEvent(
        QXT::DefaultParam::SendAFPurchase(Format("{}", item.Metadata.PriceValue), item.Metadata.Currency));
}

void AnalyticDataManager::TrackMetaBatte_Campaign(Text chapter, Text segment, Formation formation, Text status) {
    ToFirebase("meta_battle_campaign", AboutBattle({{"chapter", chapter}, {"segment", segment}}, formation, status));
}
void AnalyticDataManager::TrackMetaBatte_Labyrinth(Text chapter, Text segment, Formation formation, Text status) {
    ToFirebase("meta_battle_labyrinth", AboutBattle({{"chapter", chapter}, {"segment", segment}}, formation, status));
}
void AnalyticDataManager::TrackMetaBatte_Arena(Text chapter, Text segment, Formation formation, Text status) {
    ToBoth("meta_battle_arena", AboutBattle({{"chapter", chapter}, {"segment", segment}}, formation, status));
}
void AnalyticDataManager::TrackMetaBattle_Chronicle(Text chronicleId, Formation formation, Text status) {
    ToBoth("meta_battle_chronicle", AboutBattle({{"chronicle_id", chronicleId}}, formation, status));
}

void AnalyticDataManager::TrackMetaBatte_Tower(
    Text towerId, int floor, Formation formation, int totalRating, Text status) {
    ToBoth("meta_battle_tower",
        AboutBattle({{"tower_id", towerId}, {"floor", floor}, {"total_rating", totalRating}}, formation, status));
}

}  // namespace ZVK
