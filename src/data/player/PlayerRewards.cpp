#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Log.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/Attachments.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

const PlayerDataManager::Rewards& PlayerDataManager::RewardsOf(const BaseResponse& reply) {
    static const Rewards none;
    auto attachment = reply.Get<RewardsAttachment>();
    return attachment ? attachment->Rewards.Rewards : none;
}

const PlayerDataManager::Rewards& PlayerDataManager::PaymentOf(const BaseResponse& reply) {
    static const Rewards none;
    auto attachment = reply.Get<PaymentAttachment>();
    return attachment ? attachment->Payment.Rewards : none;
}

void PlayerDataManager::LogFailure(const char* name, const BaseResponse& reply) {
    Log::Error("{} Failed : {} (Code {})", name, reply.ErrorDesc, reply.ErrorCode);
}

void PlayerDataManager::AddRewards(const Rewards& rewards) {
    for (const auto& reward : rewards) {
        auto currency = dynamic_cast<const CurrencyRewardItem*>(reward.get());
        if (currency && currency->Type == CurrencyType::PlayerXP)
            _player->Exp += currency->Amount;
        else if (reward)
            Apply(*reward);
    }
    _signalManager->Fire(PlayerRewardAddedSignal(rewards));
}

void PlayerDataManager::AddReward(std::shared_ptr<RewardItem> reward) { AddRewards({std::move(reward)}); }

void PlayerDataManager::UpdatePlayerRewardData(const Rewards& rewards) {
    for (const auto& reward : rewards)
        if (reward) Apply(*reward);
}

void PlayerDataManager::Apply(const RewardItem& reward) {
    if (auto currency = dynamic_cast<const CurrencyRewardItem*>(&reward)) {
        AddCurrencies(currency->Type, currency->Amount);
    } else if (auto item = dynamic_cast<const GameItemRewardItem*>(&reward)) {
        AddItems(item->ItemId, item->Amount);
    } else if (auto hero = dynamic_cast<const HeroRewardItem*>(&reward)) {
        if (hero->Hero) UpdateHeroDetail(hero->Hero);
    } else if (dynamic_cast<const ArenaTokenRewardItem*>(&reward)) {
        AddItems("ART", reward.Amount);
    } else if (dynamic_cast<const SpiritPointRewardItem*>(&reward)) {
        _player->SpiritPoint = std::min(_player->SpiritPoint + static_cast<float>(reward.Amount), 100.f);
    }
}

void PlayerDataManager::SetCurrency(const std::optional<PlayerCurrency>& currency) {
    if (!currency) return;
    _player->Currency = *currency;
    _signalManager->Fire(PlayerCurrencySetSignal());
}

void PlayerDataManager::RemoveCurrencies(CurrencyType type, int amount) {
    if (int32_t* held = _player->Currency.Currencies.Find(type)) *held = std::max(0, *held - amount);
}

void PlayerDataManager::AddItems(const std::string& itemId, int amount) {
    auto& items = _player->Inventory.Items;
    if (int32_t* count = items.Find(itemId))
        *count += amount;
    else if (amount > 0)
        items[itemId] = amount;
}

void PlayerDataManager::RemoveItems(const std::string& itemId, int amount) {
    auto& items = _player->Inventory.Items;
    int32_t* count = items.Find(itemId);
    if (!count) return;
    if (amount < *count)
        *count -= amount;
    else
        items.Remove(itemId);
}

void PlayerDataManager::UpdateHeroDetail(std::shared_ptr<HeroRosterData> hero) {
    std::erase_if(HeroRosters(), [&](const auto& other) { return other->RosterId == hero->RosterId; });
    HeroRosters().push_back(hero);
    HeroRosterDictionary[hero->RosterId] = hero;
    auto detail = Build(hero);
    if (!detail) return;
    HeroFrontDetails[hero->RosterId] = detail;
    _analytics->TrackHeroModify_Gacha(NameForAnalytics(detail->FrontData));
}

void PlayerDataManager::RemoveHeroDetail(const std::string& rosterId) {
    auto& heroes = HeroRosters();
    auto found = std::ranges::find(heroes, rosterId, &HeroRosterData::RosterId);
    if (found != heroes.end()) heroes.erase(found);
    HeroFrontDetails.Remove(rosterId);
    HeroRosterDictionary.Remove(rosterId);
}

std::string PlayerDataManager::NameForAnalytics(const Hero::HeroFrontData& hero) {
    return hero.HeroData.Name + std::to_string(hero.HeroData.Star);
}

}  // namespace ZVK
