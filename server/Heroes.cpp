#include "server/Heroes.h"

#include "foundation/RecordRules.h"
#include "records/HeroMessages.h"
#include "records/PlayerMessages.h"
#include "server/Quests.h"
#include "server/Rewards.h"

#include <algorithm>

namespace Server {

Shared::HeroRosterData& OwnedHero(Shared::PlayerDataModel& player, const std::string& rosterId) {
    for (const auto& hero : player.Heroes.Heroes)
        if (hero->RosterId == rosterId) return *hero;
    throw Refusal{ErrorCodes::PlayerOutdated, "The player has no such hero"};
}

const Shared::HeroDataModel& DefinitionOf(const Call& call, const Shared::HeroRosterData& hero) {
    const Shared::HeroDataModel* definition = call.Content.Hero(hero.HeroId);
    if (!definition) throw Refusal{10502, "This hero isn't in the game any more"};
    return *definition;
}

bool CanBeDrawn(const Shared::HeroDataModel& hero) {
    return std::ranges::count(hero.Inclusions, Shared::HeroInclusion::Gacha) > 0;
}

std::shared_ptr<Shared::HeroRewardItem> NewHero(const std::string& heroId) {
    auto reward = std::make_shared<Shared::HeroRewardItem>();
    reward->EnumType = Shared::RewardItemType::GetHero;
    reward->Amount = 1;
    reward->Hero = std::make_shared<Shared::HeroRosterData>();
    reward->Hero->HeroId = heroId;
    reward->Hero->Level = 1;
    return reward;
}

void LetGo(Call& call, Shared::PlayerDataModel& player, const std::string& rosterId) {
    Shared::HeroRosterData& hero = OwnedHero(player, rosterId);
    if (std::ranges::count(call.Notes().LockedHeroes, rosterId))
        throw Refusal{ErrorCodes::HeroLocked, "The hero is locked"};
    if (std::ranges::count(call.Notes().LentHeroes, rosterId))
        throw Refusal{ErrorCodes::PlayerOutdated, "The hero is with a friend"};
    for (const auto& [slot, item] : hero.Equipments)
        if (!item.empty()) PutIntoBag(player, item, 1);
    if (!hero.Skin.empty()) PutIntoBag(player, hero.Skin, 1);
    std::erase_if(call.Notes().Mudras, [&](const auto& mudra) { return mudra->HeroRosterId == rosterId; });
    std::erase_if(player.Heroes.Heroes, [&](const auto& owned) { return owned->RosterId == rosterId; });
}

namespace {

using ZVK::Hero::EquipSlotType, ZVK::Hero::HeroClassType;

// Several levels at once are paid and gained together, or not at all.
void LevelUpHero(Call& call, const HeroLevelUpMessage& body, HeroLevelUpResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    Shared::HeroRosterData& hero = OwnedHero(player, body.RosterId);
    const Shared::CostDataModel* rank = call.Content.RankUpCost(hero.Rank);
    if (body.Times < 1 || !rank || body.Times > rank->Level - hero.Level)
        throw Refusal{ErrorCodes::PlayerOutdated, "The hero's rank doesn't allow this level"};
    int32_t before = hero.Level;
    for (int32_t i = 0; i < body.Times; ++i) Pay(player, call.Content.LevelUpCost(hero.Level++)->Price);
    Did<Shared::LevelUpHeroQuestItem>(call, player, body.Times);
    Did<Shared::LevelUpHeroToSpecificLevelQuestItem>(
        call, player, 1, [&](const auto& task) { return task.Level > before && task.Level <= hero.Level; });
    reply.HeroRoster = std::make_shared<Shared::HeroRosterData>(hero);
    reply.PlayerCurrency = player.Currency;
}

// A hero has as many ranks as stars, and leaves each at its highest level.
void RankUpHero(Call& call, const HeroRankUpMessage& body, HeroRankUpResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    Shared::HeroRosterData& hero = OwnedHero(player, body.RosterId);
    if (hero.Rank >= DefinitionOf(call, hero).Star)
        throw Refusal{ErrorCodes::PlayerOutdated, "The hero has its highest rank"};
    const Shared::CostDataModel* cost = call.Content.RankUpCost(hero.Rank);
    if (!cost || hero.Level < cost->Level)
        throw Refusal{ErrorCodes::PlayerOutdated, "The hero can still rise at this rank"};
    Pay(player, cost->Price);
    ++hero.Rank;
    Did<Shared::RankUpHeroQuestItem>(call, player);
    auto isMeant = [&](const Shared::RankUpSpecificHeroQuestItem& task) { return task.HeroId == hero.HeroId; };
    Did<Shared::RankUpSpecificHeroQuestItem>(call, player, 1, isMeant);
    Did<Shared::RankUpSpecificHeroToSpecificRankQuestItem>(
        call, player, 1, [&](const auto& task) { return isMeant(task) && task.Rank == hero.Rank; });
    reply.HeroRoster = std::make_shared<Shared::HeroRosterData>(hero);
    reply.PlayerCurrency = player.Currency;
}

// Five more places; each purchase costs more than the last.
void IncreaseCapacity(Call& call, const IncreaseHeroCapacityMessage& body, IncreaseHeroCapacityResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    int32_t& capacity = player.Heroes.Capacity;
    Pay(player, {{Shared::CurrencyType::Premium, ZVK::CapacityPrice(capacity)}});
    reply.Capacity = capacity += 5;
}

// Equipment: what a hero wears isn't in the bag.

void TakeOff(Shared::PlayerDataModel& player, Shared::HeroRosterData& hero, EquipSlotType slot) {
    std::string worn = hero.Equipments.ValueOr(slot, "");
    hero.Equipments.Remove(slot);
    if (!worn.empty()) PutIntoBag(player, worn, 1);
}

void PutOn(const Call& call, Shared::PlayerDataModel& player, Shared::HeroRosterData& hero, const std::string& itemId) {
    auto item = dynamic_cast<const Shared::ItemEquipment*>(call.Content.Item(itemId));
    if (!item) throw Refusal{10505, "This can't be worn"};
    HeroClassType wearer = item->ClassBonus.Class;
    if (wearer != HeroClassType::None && wearer != DefinitionOf(call, hero).Class)
        throw Refusal{10506, "Heroes of this class can't wear it"};
    TakeOff(player, hero, item->EquipSlot);
    PutIntoBag(player, itemId, -1);
    hero.Equipments[item->EquipSlot] = itemId;
}

void SetEquipment(Call& call, const SetHeroEquipmentMessage& body, SetHeroEquipmentResponse&) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    PutOn(call, player, OwnedHero(player, body.RosterId), body.ItemId);
}

void Unequip(Call& call, const UnequipHeroEquipmentMessage& body, UnequipHeroEquipmentResponse&) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    TakeOff(player, OwnedHero(player, body.RosterId), body.Slot);
}

void BulkEquip(Call& call, const BulkEquipMessage& body, BulkEquipResponse&) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (body.EquipList.size() > EnumInfoOf(EquipSlotType()).Values.size())
        throw Refusal{10505, "Nobody can wear so much"};
    for (const std::string& item : body.EquipList)
        if (!item.empty()) PutOn(call, player, OwnedHero(player, body.RosterId), item);
}

void BulkUnequip(Call& call, const BulkUnequipMessage& body, BulkUnequipResponse&) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    for (EquipSlotType slot : body.Slots) TakeOff(player, OwnedHero(player, body.RosterId), slot);
}

// A skin is worn like equipment; the reply's rewards tell how the bag changes. No id takes the skin off.
void WearSkin(Call& call, const std::string& playerId, const std::string& rosterId, const std::string& skinId,
    BaseResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(playerId);
    Shared::HeroRosterData& hero = OwnedHero(player, rosterId);
    Shared::RewardDataModel changes;
    if (!hero.Skin.empty()) changes.Rewards.push_back(std::make_shared<Shared::GameItemRewardItem>(hero.Skin, 1));
    if (!skinId.empty()) {
        auto skin = dynamic_cast<const Shared::ItemSkin*>(call.Content.Item(skinId));
        if (!skin || std::ranges::find(skin->EquipableFor, hero.HeroId) == skin->EquipableFor.end())
            throw Refusal{10507, "This hero can't wear the skin"};
        changes.Rewards.push_back(std::make_shared<Shared::GameItemRewardItem>(skinId, -1));
    }
    GiveAndTell(call, player, changes, reply);
    hero.Skin = skinId;
}

void EquipSkin(Call& call, const EquipHeroSkinMessage& body, BaseZvkResponse& reply) {
    if (body.ItemSkinId.empty()) throw Refusal{10507, "This hero can't wear the skin"};
    WearSkin(call, body.PlayerId, body.HeroRosterId, body.ItemSkinId, reply);
}
void UnequipSkin(Call& call, const UnequipHeroSkinMessage& body, BaseZvkResponse& reply) {
    WearSkin(call, body.PlayerId, body.HeroRosterId, "", reply);
}

void Lock(Call& call, const LockHeroMessage& body, LockHeroResponse&) {
    OwnedHero(call.Player(body.PlayerId), body.RosterId);
    auto& locked = call.Notes().LockedHeroes;
    if (std::ranges::find(locked, body.RosterId) == locked.end()) locked.push_back(body.RosterId);
}
void UnlockHero(Call& call, const UnlockHeroMessage& body, UnlockHeroResponse&) {
    call.Player(body.PlayerId);
    std::erase(call.Notes().LockedHeroes, body.RosterId);
}
void GetLocked(Call& call, const GetLockedHeroMessage& body, GetLockedHeroResponse& reply) {
    call.Player(body.PlayerId);
    reply.RosterIds = call.Notes().LockedHeroes;
}

void CountCollected(Call& call, const GetRecordMessage& body, GetHeroCollectedResponse& reply) {
    call.Player(body.PlayerId);
    reply.Total = static_cast<int32_t>(call.Notes().CollectedHeroes.size());
}
void ListCollected(Call& call, const GetRecordMessage& body, GetHeroCollectedIdResponse& reply) {
    call.Player(body.PlayerId);
    reply.Heroes = call.Notes().CollectedHeroes;
}

void GetOwned(Call& call, const GetOwnedZiviMessage& body, GetOwnedZiviResponse& reply) {
    reply.Roster = call.Player(body.PlayerId).Heroes.Heroes;
}

// Heroes that are gone since the party was formed are left out.
void GetParty(Call& call, const GetPlayerPartyMessage& body, GetPlayerPartyResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    for (const std::string& id : player.Parties.PartyList.ValueOr(body.PartyType, {}).RosterIds)
        for (const auto& hero : player.Heroes.Heroes)
            if (hero->RosterId == id) reply.Rosters.push_back(hero);
}

}  // namespace

void AddHeroes(Endpoints& endpoints) {
    endpoints.Add("HeroLevelUp", LevelUpHero);
    endpoints.Add("HeroRankUp", RankUpHero);
    endpoints.Add("IncreaseHeroCapacity", IncreaseCapacity);
    endpoints.Add("SetHeroEquipment", SetEquipment);
    endpoints.Add("UnequipHeroEquipment", Unequip);
    endpoints.Add("BulkEquip", BulkEquip);
    endpoints.Add("BulkUnequip", BulkUnequip);
    endpoints.Add("EquipHeroSkin", EquipSkin);
    endpoints.Add("UnequipHeroSkin", UnequipSkin);
    endpoints.Add("LockHero", Lock);
    endpoints.Add("UnlockHero", UnlockHero);
    endpoints.Add("GetLockedHero", GetLocked);
    endpoints.Add("HeroCollected", CountCollected);
    endpoints.Add("HeroCollectedId", ListCollected);
    endpoints.Add("GetOwnedZivi", GetOwned);
    endpoints.Add("GetPlayerParty", GetParty);
}

}  // namespace Server
