#pragma once

#include "integrations/analytics/AnalyticManager.h"
#include "records/Rewards.h"

namespace Engine {
class Settings;
}

namespace QXT {
struct PurchasingItem;
}

namespace ZVK {

struct PlayerDataLoadedSignal;

// What the game tells analytics, and whom of the vendors. Signals that are events (`AnalyticSignal`, and the ready ones
// in foundation/AnalyticSignals.h) are told by themselves; everything else has a call here:
//
//     _analytics->TrackHero_RankUp(name);
//
// Heroes are reported by name and rarity: "Ember5". Nothing that goes wrong here reaches the caller.
class AnalyticDataManager : public Service, public IInitializable {
public:
    using Text = const std::string&;

    void Initialize() override;

    // A ready event. Firebase gets all of them, Facebook those that it wants.
    void TrackAnalytic(const TrackAnalyticSignal& event);
    // By the game's own analytics service only.
    void TrackKelvAnalytic(Text payloadId, const EventPayload& payload) { Send(Vendor::Kelv, payloadId, payload); }

    // ---- What vendors know of the player
    void SendUserPropertiesProgression(std::string_view chapter, std::string_view segment);  // nothing but numbers
    void SendUserPropertiesDuration(int minutes) { SendProperty("total_session_duration", minutes); }
    void SendUserPropertiesPlayTimeCount(int count) { SendProperty("total_session_count", count); }

    // ---- The start, and the lessons
    void TrackSplashScreen() { ToFirebase("splash_screen"); }
    void TrackFingerPrintClick() { ToFirebase("fingerprint_click"); }
    void TrackNewFTUE(Text id, const EventPayload& payload) { ToFirebase(id, payload); }

    // ---- What was spent and earned
    void TrackEconomySpentOn_Item(Shared::CurrencyType type, int amount) { Spent("Item", type, amount); }
    void TrackEconomySpentOn_LevelUp(Shared::CurrencyType type, int amount) { Spent("LevelUp", type, amount); }
    void TrackEconomySpentOn_RankUp(Shared::CurrencyType type, int amount) { Spent("RankUp", type, amount); }
    void TrackEconomyEarnedFrom_Battle(Shared::CurrencyType type, int amount) { Earned("Battle", type, amount); }
    void TrackEconomyEarnedFrom_Item(Shared::CurrencyType type, int amount) { Earned("Item", type, amount); }
    void TrackEconomyEarnedFrom_Labyrinth(Shared::CurrencyType type, int amount) { Earned("Labyrinth", type, amount); }
    void TrackEconomyEarnedFrom_Quest(Shared::CurrencyType type, int amount) { Earned("Quest", type, amount); }
    void TrackEconomyEarnedFrom_PassiveIncome(Shared::CurrencyType type, int amount) {
        Earned("PassiveIncome", type, amount);
    }
    void TrackEconomyEarnedFrom_Store(Shared::CurrencyType type, int amount) { Earned("GeneralStore", type, amount); }
    void TrackEconomyEarnedFrom_Altar(Shared::CurrencyType type, int amount) { Earned("Altar", type, amount); }
    void TrackEconomyEarnedFrom_Errand(Shared::CurrencyType type, int amount) { Earned("Errand", type, amount); }
    void TrackItemEarnedFrom_Battle(Text itemId, int amount) { Earned("Battle", itemId, amount); }
    void TrackItemEarnedFrom_Labyrinth(Text itemId, int amount) { Earned("Labyrinth", itemId, amount); }
    void TrackItemEarnedFrom_Quest(Text itemId, int amount) { Earned("Quest", itemId, amount); }
    void TrackItemEarnedFrom_PassiveIncome(Text itemId, int amount) { Earned("PassiveIncome", itemId, amount); }
    void TrackItemEarnedFrom_Store(Text itemId, int amount) { Earned("GeneralStore", itemId, amount); }
    void TrackItemEarnedFrom_Errand(Text itemId, int amount) { Earned("Errand", itemId, amount); }
    void TrackItemUsed(Text itemId, int amount) { ToBoth("item_used", {{"item_id", itemId}, {"amount", amount}}); }

    // ---- Heroes
    void TrackGachaPurchase(Text bannerId, Text currency, int amount) {
        ToBoth("gacha_purchase", {{"banner_id", bannerId}, {"currency", currency + "_" + std::to_string(amount)}});
    }
    void TrackHero_LevelUp(Text hero, int times) {
        ToBoth("zivi_level_up", {{"zivi_name", hero}, {"level_up_times", times}});
    }
    void TrackHero_RankUp(Text hero) { ToFirebase("zivi_rank_up", {{"zivi_name", hero}}); }
    void TrackHero_RarityPossession(int rarity) { ToFirebase("zivi_rarity_possesion", {{"zivi_rarity", rarity}}); }
    void TrackHeroModify_Retire(Text hero) { Modified(hero, "Retire", "Retire"); }
    void TrackHeroModify_Shard(Text hero) { Modified(hero, "Get", "Shard"); }
    void TrackHeroModify_Gacha(Text hero) { Modified(hero, "Get", "Gacha"); }
    void TrackHeroModify_Fusion(Text hero) { Modified(hero, "Get", "Fusion"); }
    void TrackHeroModify_Equip(Text itemId) { ToFirebase("zivi_equip_modify", {{"equip_id", itemId}}); }
    void TrackHeroModify_EquipSetBonus(int count) { ToFirebase("zivi_equip_modify_set_bonus", {{"set_bonus", count}}); }
    void TrackMonetizationSlotExpansion(int slots) {
        ToBoth("monetization_purchase_slot_expansion", {{"slot", slots}});
    }

    // ---- Errands and quests
    void TrackErrand_Start(int tier, Text name) { Errand("errand_start", tier, name); }
    void TrackErrand_End(int tier, Text name) { Errand("errand_end", tier, name); }
    void TrackErrand_Skip(int tier, Text name) { Errand("errand_skip", tier, name); }
    void TrackQuest_Complete(Text questName) { ToBoth("complete_quest", {{"quest_name", questName}}); }
    void TrackDailyQuest_Complete(Text chestId) { ToBoth("complete_daily_quest", {{"chest_id", chestId}}); }
    void TrackWeeklyQuest_Complete(Text chestId) { ToFirebase("complete_weekly_quest", {{"chest_id", chestId}}); }
    void TrackMilestoneQuest(Text milestoneId) { ToFirebase("milestone_quest", {{"milestone_id", milestoneId}}); }

    // ---- Battles and stories. Parties are told by their slots, with empty texts for empty ones.
    using Formation = std::span<const std::string>;
    void TrackMetaBatte_Campaign(Text chapter, Text segment, Formation formation, Text status);
    void TrackMetaBatte_Labyrinth(Text chapter, Text segment, Formation formation, Text status);
    void TrackMetaBatte_Arena(Text chapter, Text segment, Formation formation, Text status);
    void TrackMetaBattle_Chronicle(Text chronicleId, Formation formation, Text status);
    void TrackMetaBatte_Tower(Text towerId, int floor, Formation formation, int totalRating, Text status);
    void TrackCampaignStart_Battle(Text chapter, Text segment) { Segment("battle_campaign_start", chapter, segment); }
    void TrackCampaignEnd_Battle(Text chapter, Text segment) { Segment("battle_campaign_end", chapter, segment); }
    void TrackCampaignStart_Story(Text chapter, Text segment) { Segment("story_campaign_start", chapter, segment); }
    void TrackCampaignEnd_Story(Text chapter, Text segment) { Segment("story_campaign_end", chapter, segment); }
    void TrackCampaignSkip_Story(Text chapter, Text segment) { Segment("story_campaign_skip", chapter, segment); }
    void TrackLabyrinth_Enter() { ToFirebase("game_labyrinth_enter"); }
    void TrackLabyrinth_Finish(int floor) { ToFirebase("game_labyrinth_finish", {{"floor", floor}}); }
    void TrackLabyrinth_Elixir(int floor, Text labyrinthId) {
        ToFirebase("game_labyrinth_elixir", {{"floor", floor}, {"labyrinth_id", labyrinthId}});
    }

    // ---- Shops and the smith
    void TrackStoreVisit() { ToFirebase("store_visit"); }
    void TrackStoreReset(int cost, Text storeId) {
        ToFirebase("store_refresh", {{"cost", cost}, {"store_refresh_id", storeId}});
    }
    void TrackStorePurchase(Text itemName) { ToBoth("store_purchase", {{"item_name", itemName}}); }
    void TrackBlacksmithVisit() { ToFirebase("blacksmith_visit"); }
    void TrackBlacksmith_CraftItemId(Text itemId, int amount) {
        ToBoth("blacksmith_craftitem", {{"item_id", itemId}, {"amount", amount}});
    }

    // By what the attribution service knows what its players are worth.
    void SendAFPURCHASE(const QXT::PurchasingItem& item);

private:
    using Vendor = QXT::Vendor;

    void Send(Vendor vendor, Text name, const EventPayload& payload);
    void ToFirebase(Text name, const EventPayload& payload = {}) { Send(Vendor::Firebase, name, payload); }
    void ToBoth(Text name, const EventPayload& payload) {
        Send(Vendor::Firebase, name, payload);
        Send(Vendor::Facebook, name, payload);
    }
    void SendProperty(const char* name, EventPayload::Value value) { _analytic->TrackUserProperties({{name, value}}); }
    void TellWhoPlays(const PlayerDataLoadedSignal& loaded);

    void Spent(const char* on, Shared::CurrencyType type, int amount);
    void Earned(const char* from, Shared::CurrencyType type, int amount);
    void Earned(const char* from, Text itemId, int amount);
    void Modified(Text hero, const char* status, const char* source) {
        ToBoth("zivi_modify", {{"zivi_name", hero}, {"zivi_status", status}, {"zivi_source", source}});
    }
    void Errand(const char* event, int tier, Text name) {
        ToFirebase(event, {{"errand_tier", tier}, {"errand_name", name}});
    }
    void Segment(const char* event, Text chapter, Text segment) {
        ToFirebase(event, {{"chapter", chapter}, {"segment", segment}});
    }

    Inject<QXT::AnalyticManager> _analytic;
    Inject<SignalManager> _signalManager;
    std::string _playerId;  // empty until a player is loaded
    Inject<Settings> _settings;
};

}  // namespace ZVK
