#include "foundation/RecordRules.h"
#include "records/ItemMessages.h"
#include "server/Call.h"
#include "server/Heroes.h"
#include "server/Rewards.h"

#include <algorithm>
#include <limits>

namespace Server {

namespace {

void CheckAmount(const Shared::PlayerDataModel& player, const std::string& itemId, int32_t amount) {
    if (amount < 1 || amount > player.Inventory.Items.ValueOr(itemId, 0))
        throw Refusal{ErrorCodes::PlayerOutdated, "There aren't so many of these"};
}

void Sell(Call& call, const SellBagMessage& body, SellBagResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    CheckAmount(player, body.ItemId, body.Amount);
    auto item = dynamic_cast<const Shared::ItemEquipment*>(call.Content.Item(body.ItemId));
    if (!item) throw Refusal{10602, "Nobody buys this"};
    if (int64_t{item->SellPrice} * body.Amount > std::numeric_limits<int32_t>::max())
        throw Refusal{10602, "Nobody has so much gold"};
    PutIntoBag(player, body.ItemId, -body.Amount);
    int32_t gold = reply.Profit[Shared::CurrencyType::Gold] = item->SellPrice * body.Amount;
    Pay(player, {{Shared::CurrencyType::Gold, -gold}});
}

const Shared::HeroDataModel& HeroOfShard(Call& call, const ZVK::Shard& shard) {
    if (shard.Of == ZVK::Shard::Kind::Hero) {
        const Shared::HeroDataModel* hero = call.Content.Hero(shard.HeroId);
        if (!hero) throw Refusal{10502, "This hero isn't in the game any more"};
        return *hero;
    }
    std::vector<const Shared::HeroDataModel*> possible;
    for (const auto& hero : call.Content.Heroes)
        if (CanBeDrawn(*hero) && hero->Star == shard.Rarity &&
            (shard.Faction == ZVK::Hero::FactionType::None || hero->Faction == shard.Faction))
            possible.push_back(hero.get());
    return *call.Draw(possible);
}

// As much as the present segment's income of that many minutes.
int32_t IncomeWorth(
    const Call& call, const Shared::PlayerDataModel& player, const Shared::PassiveIncomeWorthContent& content) {
    const auto* segment = call.Content.Segment(player.Campaign.CurrentChapter, player.Campaign.CurrentSegment);
    return segment ? ZVK::IncomePerMinute(*segment, content.Type) * content.MinutesWorth : 0;
}

// What that many chests hold.
Shared::RewardDataModel Open(
    Call& call, const Shared::PlayerDataModel& player, const Shared::ChestContent& content, int32_t amount) {
    constexpr int32_t mostDraws = 1000;  // of more chests, several have the same in them
    Shared::RewardDataModel gains;
    if (auto income = dynamic_cast<const Shared::PassiveIncomeWorthContent*>(&content)) {
        auto worth = std::make_shared<Shared::CurrencyRewardItem>(income->Type, IncomeWorth(call, player, *income));
        return Times({{worth}}, amount);
    }
    if (auto shard = dynamic_cast<const Shared::ShardChestContent*>(&content)) {
        AddTo(gains, std::make_shared<Shared::GameItemRewardItem>(shard->ShardId, amount));
    } else if (auto equipment = dynamic_cast<const Shared::EquipmentContent*>(&content)) {
        const auto possible = call.Content.EquipmentOf(equipment->Rarities);
        const int32_t draws = std::min(amount, mostDraws);
        for (int32_t i = 0; i < draws; ++i)
            AddTo(gains, std::make_shared<Shared::GameItemRewardItem>(
                             call.Draw(possible), amount / draws + (i < amount % draws ? 1 : 0)));
    }
    return gains;
}

void Use(Call& call, const UseItemMessage& body, UseItemResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    CheckAmount(player, body.ItemId, body.Amount);
    const Shared::ItemDataModel* item = call.Content.Item(body.ItemId);
    auto chest = dynamic_cast<const Shared::ChestDataModel*>(item);
    auto special = dynamic_cast<const Shared::ItemSpecial*>(item);
    const bool isShard = ZVK::Item::IsShard(body.ItemId);
    if (!isShard && !special && !(chest && chest->Content)) throw Refusal{10605, "This can't be used"};

    if (isShard && static_cast<int64_t>(player.Heroes.Heroes.size()) + body.Amount > player.Heroes.Capacity)
        throw Refusal{ErrorCodes::PlayerOutdated, "There is no room for more heroes"};

    Shared::RewardDataModel gains;
    for (int32_t i = 0; isShard && i < body.Amount; ++i)
        AddTo(gains, NewHero(HeroOfShard(call, ZVK::Shard(body.ItemId)).HeroId));
    if (chest) gains = Open(call, player, *chest->Content, body.Amount);
    if (special) gains = Times({special->Rewards}, body.Amount);
    PutIntoBag(player, body.ItemId, isShard ? -ZVK::ShardsOfAHero * body.Amount : -body.Amount);
    GiveAndTell(call, player, gains, reply);
}

void OpenLootbox(Call& call, const OpenLootboxMessage& body, OpenLootboxResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    CheckAmount(player, body.ItemId, body.Amount);
    auto box = dynamic_cast<const Shared::ItemLootbox*>(call.Content.Item(body.ItemId));
    if (!box || body.Amount > box->MaxOpen) throw Refusal{10605, "This can't be used"};
    Shared::RewardDataModel gains;
    for (int32_t i = 0; i < body.Amount; ++i)
        AddTo(gains, call.Draw(box->Contents, &Shared::LootboxContent::Chance).Value);
    PutIntoBag(player, body.ItemId, -body.Amount);
    GiveAndTell(call, player, gains, reply);
}

void SetReadStatus(Call& call, const ReadItemRequestMessage& body, SetItemReadStatusResponse&) {
    call.Player(body.PlayerId);
    std::erase_if(call.Notes().Unread, [&](const auto& item) { return item->ItemIdentifier == body.Identifier; });
}

}  // namespace

void AddBag(Endpoints& endpoints) {
    endpoints.Add("SellItem", Sell);
    endpoints.Add("UseItem", Use);
    endpoints.Add("OpenLootbox", OpenLootbox);
    endpoints.Add("SetItemReadStatus", SetReadStatus);
}

}  // namespace Server
