#pragma once

#include "engine/DateTime.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Small rules about what the server tells, shared by several features. The server itself counts by them, too.

namespace ZVK {

using namespace Engine;

namespace Hero {
enum class FactionType;
enum class HeroClassType;
}  // namespace Hero
namespace Shared {
enum class CurrencyType;
enum class PlayerMudraPower;
struct ChronicleDataModel;
struct ChronicleHighlightDateAvailability;
struct DailyLoginDataModel;
struct ErrandPerformed;
struct ErrandRequirement;
struct FusionMaterial;
struct PlayerCampaign;
struct PlayerDataModel;
struct PlayerMudraModel;
struct RewardDataModel;
struct RewardItem;
struct SegmentDataModel;
struct SpecialOfferDataModel;
struct StoreItem;
}  // namespace Shared

// The first entry of a kind, or null: an offer's caption, the lore of a skin.
template <class T, class Base>
const T* GetInfo(const std::vector<std::shared_ptr<Base>>& infos) {
    for (const auto& info : infos)
        if (auto found = dynamic_cast<const T*>(info.get())) return found;
    return nullptr;
}

constexpr int ShardsOfAHero = 50;
constexpr float FullSpirit = 100;    // buys a summon; more isn't kept
constexpr int HeroesLentAtOnce = 3;  // and as many are borrowed at once
constexpr char AvatarDefault[] = "AVT0010";
constexpr int MostFriends = 30, MostSentFriendRequests = 15;

// In diamonds.
int CapacityPrice(int capacity);  // of room for five more heroes
inline int NameChangeCost(int changesBefore) { return changesBefore == 0 ? 0 : 200; }

// What a piece of equipment is forged of has this rarity. Special ones count below 0.
inline int MaterialRarity(int rarity) { return rarity + (rarity < 0 ? 1 : -1); }

// The passive income of a segment comes every five seconds.
constexpr int IncomesPerMinute = 12;
constexpr int IncomeHours = 8;  // after which the chest is full; some gifts bring more
int IncomePerMinute(const Shared::SegmentDataModel& segment, Shared::CurrencyType type);

// What the player gets for winning this segment, where he stands. The campaign's last one can be won again, all day
// long; then it brings a tenth of the gold and the experience, and no more things.
Shared::RewardDataModel ClearRewardOf(const Shared::SegmentDataModel& segment, const Shared::PlayerCampaign& campaign);

// Whether the player has that many times the price. False without one.
bool CouldAfford(const Shared::PlayerDataModel& player, const Shared::RewardItem* cost, int quantity = 1);

// Never reaches the platform's store.
inline bool IsFreeProduct(std::string_view productId) { return productId.starts_with("free"); }

// What something in a store costs after its discount. Halves go to the even number.
int FinalPrice(const Shared::StoreItem& offer);

// Special offers. Those of a group are shown one after the other.
bool OnTheSameGroup(const Shared::SpecialOfferDataModel& offer, std::string_view groupId);
int GetGroupOrder(const Shared::SpecialOfferDataModel& offer);  // -1 without a group
int GetCooldown(const Shared::SpecialOfferDataModel& offer);    // of its popup, in minutes
bool IsGateway(const Shared::SpecialOfferDataModel& offer);
bool IsRepeat(const Shared::SpecialOfferDataModel& offer, int day);  // shown again with so many days left

// Errands. What they brought waits for a day. Prices are in diamonds.
DateTime GetEndTime(const Shared::ErrandPerformed& errand);
DateTime GetExpireTime(const Shared::ErrandPerformed& errand);
bool IsExpired(const Shared::ErrandPerformed& errand, DateTime now);
int SpeedupCost(TimeSpan timeLeft);  // to have the heroes back at once
inline int ErrandResetCost(int resetsToday) { return resetsToday == 0 ? 0 : 50; }
bool Meets(
    Hero::HeroClassType type, Hero::FactionType faction, int rarity, const Shared::ErrandRequirement& requirement);

// Whether such a hero can go into a fusion as this material.
bool Fits(const Shared::FusionMaterial& material, std::string_view heroId, int rarity, Hero::FactionType faction);

// Of a chronicle: what the server calls it, also where the player reads another language; and the dates of its last
// highlight, or null.
std::string GetOriginalName(const Shared::ChronicleDataModel& chronicle);
const Shared::ChronicleHighlightDateAvailability* GetChronicleDate(const Shared::ChronicleDataModel& chronicle);
int ChroniclePrice(const Shared::ChronicleDataModel& chronicle, int completed);  // of what is still unread of it

// What the daily bonus brings on a day: that of the weekday, counted from day 1, where the day has none of its own.
// Null for nothing.
const Shared::DailyLoginDataModel* GetDailyLogin(
    const std::vector<std::shared_ptr<Shared::DailyLoginDataModel>>& table, int day);

// Both 0 for a hero without a mudra.
int GetRank(const Shared::PlayerMudraModel* mudra);
Shared::PlayerMudraPower GetPower(const Shared::PlayerMudraModel* mudra);

// Shards have no entry in the table of items: "SHA" anywhere in an id makes it one.
namespace Item {
inline bool IsShard(std::string_view itemId) { return itemId.find("SHA") != std::string_view::npos; }
}  // namespace Item

// What a shard's id says it is of: a hero ("SHA0" and its id), or anybody of a rarity and a faction ("SHA1", then a
// digit for each). Shards of other kinds have no name, but are shown and used like these.
struct Shard {
    enum class Kind { None, Hero, Generic };
    Kind Of = Kind::None;
    std::string HeroId;
    int Rarity = 0;
    Hero::FactionType Faction{};

    explicit Shard(std::string_view itemId);
};

}  // namespace ZVK
