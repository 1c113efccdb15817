#pragma once

#include "engine/DateTime.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Small rules about what the server tells, shared by several features.

namespace ZVK {

using namespace Engine;

namespace Hero {
enum class FactionType;
}  // namespace Hero
namespace Shared {
enum class PlayerMudraPower;
struct ChronicleDataModel;
struct ChronicleHighlightDateAvailability;
struct ErrandPerformed;
struct PlayerDataModel;
struct PlayerMudraModel;
struct RewardItem;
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

// Whether the player has that many times the price. False without one.
bool CouldAfford(const Shared::PlayerDataModel& player, const Shared::RewardItem* cost, int quantity = 1);

// What something in a store costs after its discount. Halves go to the even number.
int FinalPrice(const Shared::StoreItem& offer);

// Special offers. Those of a group are shown one after the other.
bool OnTheSameGroup(const Shared::SpecialOfferDataModel& offer, std::string_view groupId);
int GetGroupOrder(const Shared::SpecialOfferDataModel& offer);  // -1 without a group
int GetCooldown(const Shared::SpecialOfferDataModel& offer);    // of its popup, in minutes
bool IsGateway(const Shared::SpecialOfferDataModel& offer);
bool IsRepeat(const Shared::SpecialOfferDataModel& offer, int day);  // shown again with so many days left

// A finished errand waits for a day.
DateTime GetExpireTime(const Shared::ErrandPerformed& errand);
inline bool IsExpired(DateTime expireTime, DateTime now) { return expireTime <= now; }

// Of a chronicle: what the server calls it, also where the player reads another language; and the dates of its last
// highlight, or null.
std::string GetOriginalName(const Shared::ChronicleDataModel& chronicle);
const Shared::ChronicleHighlightDateAvailability* GetChronicleDate(const Shared::ChronicleDataModel& chronicle);

// Both 0 for a hero without a mudra.
int GetRank(const Shared::PlayerMudraModel* mudra);
Shared::PlayerMudraPower GetPower(const Shared::PlayerMudraModel* mudra);

// Shards are items whose id contains "SHA", and then says what they are of: a hero ("SHA0" and its id), or anybody of a
// rarity and a faction ("SHA1", then a digit for each). Shards of other kinds have no name, but are shown like these.
struct Shard {
    enum class Kind { None, Hero, Generic };
    Kind Of = Kind::None;
    std::string HeroId;
    int Rarity = 0;
    Hero::FactionType Faction{};

    explicit Shard(std::string_view itemId);
};

}  // namespace ZVK
