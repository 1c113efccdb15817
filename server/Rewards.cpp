#include "server/Rewards.h"

#include "foundation/RecordRules.h"
#include "server/PlayerStore.h"
#include "server/Quests.h"

#include <algorithm>
#include <limits>

namespace Server {

namespace {

// Null at the last level.
const Shared::PlayerLevelUpSettingModel* NextLevel(const Call& call, const Shared::PlayerDataModel& player) {
    const auto& levels = call.Content.PlayerLevels;
    auto found = std::find_if(levels.begin(), levels.end(), [&](auto& l) { return l->Level == player.Level + 1; });
    return found == levels.end() ? nullptr : found->get();
}

// Experience becomes levels. What a level brings is given at once, and told for the player to see.
void GainExperience(Call& call, Shared::PlayerDataModel& player, int64_t amount, BaseResponse& reply) {
    player.Exp += amount;
    auto levelUp = std::make_shared<LevelUpAttachment>();
    const Shared::PlayerLevelUpSettingModel* coming = NextLevel(call, player);
    while (coming && player.Exp >= coming->Cost) {
        player.Exp -= coming->Cost;
        player.Level = coming->Level;
        levelUp->LevelUpRewards[coming->Level] = coming->Reward;
        coming = NextLevel(call, player);
    }
    if (!levelUp->LevelUpRewards.empty()) {
        levelUp->CurrentPlayerLevel = player.Level;
        if (coming) levelUp->NextRewards = coming->Reward;
        for (auto& [level, reward] : levelUp->LevelUpRewards) Give(call, player, reward, reply);
        reply.AddAttach(levelUp, true);
    }
    TellExperience(call, player, reply);
}

// Purses and bags hold no more than their number can say: the rest is lost, instead of owed.
int32_t AtMost(int64_t amount) {
    return static_cast<int32_t>(std::min<int64_t>(amount, std::numeric_limits<int32_t>::max()));
}

// Whether the entry is of class T, and went into the bundle.
template <class T, class Kind>
bool AddAs(Shared::RewardDataModel& bundle, const Shared::RewardItem& entry, Kind T::* kind) {
    auto added = dynamic_cast<const T*>(&entry);
    if (!added) return false;
    for (const auto& held : bundle.Rewards)
        if (auto same = std::dynamic_pointer_cast<T>(held); same && (*same).*kind == added->*kind) {
            same->Amount = AtMost(int64_t{same->Amount} + added->Amount);
            return true;
        }
    bundle.Rewards.push_back(std::make_shared<T>(*added));
    return true;
}

}  // namespace

void TellExperience(const Call& call, const Shared::PlayerDataModel& player, BaseResponse& reply) {
    auto progress = std::make_shared<PlayerExpUpdateAttachment>();
    progress->Exp = player.Exp;
    const Shared::PlayerLevelUpSettingModel* coming = NextLevel(call, player);
    if (coming && coming->Cost > 0)
        progress->ExpPercentage = static_cast<float>(player.Exp) / static_cast<float>(coming->Cost);
    reply.AddAttach(progress, true);
}

void Give(Call& call, Shared::PlayerDataModel& player, const Shared::RewardDataModel& reward, BaseResponse& reply) {
    for (const auto& entry : reward.Rewards) {
        if (auto currency = std::dynamic_pointer_cast<Shared::CurrencyRewardItem>(entry)) {
            if (currency->Type == Shared::CurrencyType::PlayerXP) {
                GainExperience(call, player, currency->Amount, reply);
                continue;
            }
            Pay(player, {{currency->Type, -currency->Amount}});
        } else if (auto item = std::dynamic_pointer_cast<Shared::GameItemRewardItem>(entry)) {
            PutIntoBag(player, item->ItemId, item->Amount);
            if (item->Amount > 0)
                Did<Shared::ObtainItemQuestItem>(
                    call, player, item->Amount, [&](const auto& task) { return task.ItemId == item->ItemId; });
        } else if (std::dynamic_pointer_cast<Shared::ExpRewardItem>(entry)) {
            GainExperience(call, player, entry->Amount, reply);
        } else if (auto hero = std::dynamic_pointer_cast<Shared::HeroRewardItem>(entry); hero && hero->Hero) {
            auto owned = std::make_shared<Shared::HeroRosterData>(*hero->Hero);
            owned->RosterId = call.Store.NewPlayerId();
            owned->ObtainedTime = call.Now;
            player.Heroes.Heroes.push_back(owned);
            *hero->Hero = *owned;
            Did<Shared::ObtainHeroQuestItem>(
                call, player, 1, [&](const auto& task) { return task.HeroId == owned->HeroId; });
        } else if (std::dynamic_pointer_cast<Shared::SpiritPointRewardItem>(entry)) {
            player.SpiritPoint = std::min(ZVK::FullSpirit, player.SpiritPoint + static_cast<float>(entry->Amount));
            if (player.SpiritPoint < 0) throw Refusal{ErrorCodes::PlayerOutdated, "Not enough"};
        } else if (std::dynamic_pointer_cast<Shared::ArenaTokenRewardItem>(entry)) {
            PutIntoBag(player, "ART", entry->Amount);
        }
    }
}

void GiveAndTell(
    Call& call, Shared::PlayerDataModel& player, const Shared::RewardDataModel& reward, BaseResponse& reply) {
    // A hero is told with his number in the roster, and the table keeps none.
    Shared::RewardDataModel given = reward;
    for (auto& entry : given.Rewards)
        if (auto hero = std::dynamic_pointer_cast<Shared::HeroRewardItem>(entry); hero && hero->Hero) {
            auto own = std::make_shared<Shared::HeroRewardItem>(*hero);
            own->Hero = std::make_shared<Shared::HeroRosterData>(*hero->Hero);
            entry = own;
        }
    Give(call, player, given, reply);
    if (given.Rewards.empty()) return;
    AddTo(ItemOf<RewardsAttachment>(reply.Attachments).Rewards, given.Rewards);
}

void Pay(Shared::PlayerDataModel& player, const Engine::Dictionary<Shared::CurrencyType, int32_t>& price) {
    for (const auto& [type, amount] : price) {
        int32_t& held = player.Currency.Currencies[type];
        if (held < amount) throw Refusal{ErrorCodes::PlayerOutdated, "Not enough"};
        held = AtMost(int64_t{held} - amount);
    }
}

void PutIntoBag(Shared::PlayerDataModel& player, const std::string& itemId, int32_t amount) {
    auto& items = player.Inventory.Items;
    int32_t held = AtMost(int64_t{items.ValueOr(itemId, 0)} + amount);
    if (held < 0) throw Refusal{ErrorCodes::PlayerOutdated, "Not enough"};
    if (held == 0)
        items.Remove(itemId);
    else
        items[itemId] = held;
}

Shared::RewardDataModel Times(const Shared::RewardDataModel& bundle, int32_t times) {
    auto all = *Engine::ReadJson<Shared::RewardDataModel>(Engine::WriteJson(bundle));
    for (const auto& entry : all.Rewards) entry->Amount = AtMost(int64_t{entry->Amount} * times);
    return all;
}

Shared::RewardDataModel Negated(const Shared::RewardDataModel& price) { return Times(price, -1); }

void PayAndTell(
    Call& call, Shared::PlayerDataModel& player, const Shared::RewardDataModel& price, BaseResponse& reply) {
    Shared::RewardDataModel payment = Negated(price);
    Give(call, player, payment, reply);
    AddTo(ItemOf<PaymentAttachment>(reply.Attachments).Payment, payment.Rewards);
}

void PayAndTell(
    Call& call, Shared::PlayerDataModel& player, Shared::CurrencyType type, int32_t price, BaseResponse& reply) {
    PayAndTell(call, player, {{std::make_shared<Shared::CurrencyRewardItem>(type, price)}}, reply);
}

void AddTo(Shared::RewardDataModel& bundle, const std::shared_ptr<Shared::RewardItem>& entry) {
    if (!AddAs(bundle, *entry, &Shared::CurrencyRewardItem::Type) &&
        !AddAs(bundle, *entry, &Shared::GameItemRewardItem::ItemId))
        bundle.Rewards.push_back(entry);
}

void AddTo(Shared::RewardDataModel& bundle, const std::vector<std::shared_ptr<Shared::RewardItem>>& entries) {
    for (const auto& entry : entries) AddTo(bundle, entry);
}

}  // namespace Server
