#include "foundation/RecordRules.h"

#include "records/Campaign.h"
#include "records/DailyLogin.h"
#include "records/Errands.h"
#include "records/Mudras.h"
#include "records/Player.h"
#include "records/SpecialOffers.h"
#include "records/Summoning.h"

#include <algorithm>
#include <cmath>

namespace ZVK {

int CapacityPrice(int capacity) { return (capacity - 40) / 5 * 50 + 50; }

int IncomePerMinute(const Shared::SegmentDataModel& segment, Shared::CurrencyType type) {
    int perMinute = 0;
    for (const auto& source : segment.PassiveIncome.Incomes)
        if (auto income = dynamic_cast<const Shared::CurrencyPassiveIncome*>(source.get());
            income && income->Type == type)
            perMinute = income->Amount * IncomesPerMinute;
    return perMinute;
}

Shared::RewardDataModel ClearRewardOf(const Shared::SegmentDataModel& segment, const Shared::PlayerCampaign& campaign) {
    bool isAgain = std::ranges::any_of(campaign.CompletedCampaign, [&](const auto& done) {
        return done.ChapterId == campaign.CurrentChapter && done.SegmentId == segment.SegmentId;
    });
    if (!isAgain) return segment.ClearReward;
    Shared::RewardDataModel reward;
    for (const auto& entry : segment.ClearReward.Rewards)
        if (auto currency = dynamic_cast<const Shared::CurrencyRewardItem*>(entry.get()))
            reward.Rewards.push_back(
                std::make_shared<Shared::CurrencyRewardItem>(currency->Type, currency->Amount / 10));
    return reward;
}

bool CouldAfford(const Shared::PlayerDataModel& player, const Shared::RewardItem* cost, int quantity) {
    if (!cost) return false;
    int64_t need = int64_t{quantity} * std::abs(int64_t{cost->Amount});
    if (auto currency = dynamic_cast<const Shared::CurrencyRewardItem*>(cost))
        return player.Currency.Currencies.ValueOr(currency->Type, 0) >= need;
    if (auto item = dynamic_cast<const Shared::GameItemRewardItem*>(cost)) {
        const int32_t* held = player.Inventory.Items.Find(item->ItemId);
        return held && *held >= need;
    }
    if (dynamic_cast<const Shared::SpiritPointRewardItem*>(cost)) return player.SpiritPoint >= static_cast<float>(need);
    return false;
}

int FinalPrice(const Shared::StoreItem& offer) {
    auto price = static_cast<float>(offer.Price.Amount);
    return offer.DiscountRate > 0 ? static_cast<int>(std::nearbyint((1 - offer.DiscountRate) * price))
                                  : offer.Price.Amount;
}

// ---- Special offers

bool OnTheSameGroup(const Shared::SpecialOfferDataModel& offer, std::string_view groupId) {
    auto group = GetInfo<Shared::SpecialOFferGroupInfo>(offer.Items);
    return group && group->GroupId == groupId;
}
int GetGroupOrder(const Shared::SpecialOfferDataModel& offer) {
    auto group = GetInfo<Shared::SpecialOFferGroupInfo>(offer.Items);
    return group ? group->Order : -1;
}
int GetCooldown(const Shared::SpecialOfferDataModel& offer) {
    auto cooldown = GetInfo<Shared::SpecialOfferCooldownInfo>(offer.Items);
    return cooldown ? cooldown->CooldownInMinutes : 60;
}
bool IsGateway(const Shared::SpecialOfferDataModel& offer) {
    return GetInfo<Shared::SpecialOfferGatewayInfo>(offer.Items) != nullptr;
}
bool IsRepeat(const Shared::SpecialOfferDataModel& offer, int day) {
    auto repeat = GetInfo<Shared::SpecialOfferRepeatPopUpInfo>(offer.Items);
    return repeat && std::any_of(repeat->Days.begin(), repeat->Days.end(),
                         [day](int listed) { return listed == 0 || listed == day; });
}

// ---- Errands

DateTime GetEndTime(const Shared::ErrandPerformed& errand) {
    return errand.SpeedUpAt.value_or(errand.StartTime + TimeSpan::FromMinutes(errand.DurationInMinutes));
}
DateTime GetExpireTime(const Shared::ErrandPerformed& errand) { return GetEndTime(errand) + TimeSpan::FromDays(1); }
bool IsExpired(const Shared::ErrandPerformed& errand, DateTime now) { return GetExpireTime(errand) <= now; }

// Every three whole minutes cost about a diamond. Single precision makes some prices one higher than on paper.
int SpeedupCost(TimeSpan timeLeft) {
    if (timeLeft <= TimeSpan()) return 0;
    return static_cast<int>(std::ceil(static_cast<float>(std::floor(timeLeft.TotalMinutes())) * 0.3f));
}

bool Meets(
    Hero::HeroClassType type, Hero::FactionType faction, int rarity, const Shared::ErrandRequirement& requirement) {
    if (auto asked = dynamic_cast<const Shared::ClassErrandRequirement*>(&requirement)) return type == asked->Type;
    if (auto asked = dynamic_cast<const Shared::FactionErrandRequirement*>(&requirement)) return faction == asked->Type;
    auto asked = dynamic_cast<const Shared::RarityErrandRequirement*>(&requirement);
    return asked && rarity >= asked->Rarity;
}

bool Fits(const Shared::FusionMaterial& material, std::string_view heroId, int rarity, Hero::FactionType faction) {
    if (auto specific = dynamic_cast<const Shared::SpecificMaterial*>(&material)) return heroId == specific->HeroId;
    auto any = dynamic_cast<const Shared::RarityMaterial*>(&material);
    return any && any->Rarity == rarity && any->Faction == faction;
}

// ---- Chronicles

std::string GetOriginalName(const Shared::ChronicleDataModel& chronicle) {
    std::string name = "N/A";
    for (const auto& property : chronicle.Properties)
        if (auto named = dynamic_cast<const Shared::ChronicleNameProperty*>(property.get())) name = named->Name;
    return name;
}
const Shared::ChronicleHighlightDateAvailability* GetChronicleDate(const Shared::ChronicleDataModel& chronicle) {
    if (chronicle.Highlights.empty()) return nullptr;
    return dynamic_cast<const Shared::ChronicleHighlightDateAvailability*>(
        chronicle.Highlights.back().Availability.get());
}
int ChroniclePrice(const Shared::ChronicleDataModel& chronicle, int completed) {
    auto count = static_cast<float>(chronicle.Segments.size());
    float left = count - static_cast<float>(completed);
    return count > 0 ? static_cast<int>(left / count * static_cast<float>(chronicle.Price)) : 0;
}

const Shared::DailyLoginDataModel* GetDailyLogin(
    const std::vector<std::shared_ptr<Shared::DailyLoginDataModel>>& table, int day) {
    const Shared::DailyLoginDataModel* weekly = nullptr;
    for (const auto& row : table) {
        bool isWeekly = dynamic_cast<const Shared::GenericDailyLoginDataModel*>(row.get());
        if (!isWeekly && row->Day == day) return row.get();
        if (isWeekly && !weekly && row->Day == (day - 1) % 7 + 1) weekly = row.get();
    }
    return weekly;
}

// ---- Mudras

int GetRank(const Shared::PlayerMudraModel* mudra) {
    auto state = mudra ? GetInfo<Shared::PlayerMudraRankState>(mudra->States) : nullptr;
    return state ? state->Current : 0;
}
Shared::PlayerMudraPower GetPower(const Shared::PlayerMudraModel* mudra) {
    auto state = mudra ? GetInfo<Shared::PlayerMudraPowerState>(mudra->States) : nullptr;
    return state ? state->Power : Shared::PlayerMudraPower::Low;
}

// ---- Shards

Shard::Shard(std::string_view itemId) {
    auto digit = [itemId](size_t at) {
        return at < itemId.size() && itemId[at] >= '0' && itemId[at] <= '9' ? itemId[at] - '0' : -1;
    };
    if (digit(3) == 0) {
        Of = Kind::Hero;
        HeroId = itemId.substr(4);
    } else {
        if (digit(3) == 1 && digit(4) >= 0) Of = Kind::Generic;
        Rarity = std::max(digit(4), 0);
        Faction = static_cast<Hero::FactionType>(std::max(digit(5), 0));
    }
}

}  // namespace ZVK
