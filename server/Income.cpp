#include "foundation/DateTimeUtility.h"
#include "foundation/RecordRules.h"
#include "records/PlayerMessages.h"
#include "server/Call.h"
#include "server/Quests.h"
#include "server/Rewards.h"

#include <algorithm>
#include <cmath>

namespace Server {

namespace {

void AcceptDailyReward(Call& call, const AcceptDailyRewardMessage& body, AcceptDailyRewardResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (!ZVK::IsDailyReset(player.LoginStatus.LastCheck, call.Now))
        throw Refusal{ErrorCodes::PlayerOutdated, "Today's reward has been claimed"};
    if (auto today = ZVK::GetDailyLogin(call.Content.DailyRewards, player.LoginStatus.Day++))
        GiveAndTell(call, player, today->Reward, reply);
    player.LoginStatus.LastCheck = call.Now;
}

// Currencies also where there is nothing yet.
Shared::RewardDataModel WholeIncome(const Call& call, const Shared::PlayerPassiveIncome& income) {
    Shared::RewardDataModel whole;
    for (const auto& [type, amount] : income.CurrencyIncome)
        whole.Rewards.push_back(std::make_shared<Shared::CurrencyRewardItem>(type, static_cast<int32_t>(amount)));
    if (call.Notes().ExpIncome >= 1) {
        auto experience = std::make_shared<Shared::ExpRewardItem>();
        experience->EnumType = Shared::RewardItemType::Exp;
        experience->Amount = static_cast<int32_t>(call.Notes().ExpIncome);
        whole.Rewards.push_back(experience);
    }
    for (const auto& [id, amount] : call.Notes().ItemIncome)
        if (amount >= 1)
            whole.Rewards.push_back(std::make_shared<Shared::GameItemRewardItem>(id, static_cast<int32_t>(amount)));
    return whole;
}

void CalculatePassiveIncome(
    Call& call, const CalculatePassiveIncomeMessage& body, CalculatePassiveIncomeResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    GatherIncome(call, player);
    reply.PlayerPassiveIncome = player.PassiveIncome;
    reply.Incomes = WholeIncome(call, player.PassiveIncome);
}

void ClaimPassiveIncome(Call& call, const ClaimPassiveIncomeMessage& body, ClaimPassiveIncomeResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    GatherIncome(call, player);
    Shared::RewardDataModel whole = WholeIncome(call, player.PassiveIncome);
    GiveAndTell(call, player, whole, reply);
    Did<Shared::ClaimPassiveIncomeQuestItem>(call, player);
    auto leaveRest = [](double& amount) { amount -= std::floor(amount); };
    for (auto& [type, amount] : player.PassiveIncome.CurrencyIncome) leaveRest(amount);
    for (auto& [id, amount] : call.Notes().ItemIncome) leaveRest(amount);
    leaveRest(call.Notes().ExpIncome);
    player.PassiveIncome.LastClaim = player.PassiveIncome.LastCalculate = call.Now;
    reply.PlayerPassiveIncome = player.PassiveIncome;
    reply.PlayerCurrency = player.Currency;
}

}  // namespace

// When the chest is full: later with some subscriptions, as long as they run.
static Engine::DateTime FullAt(const Call& call, Engine::DateTime lastClaim) {
    const Engine::DateTime usual = lastClaim + Engine::TimeSpan::FromHours(ZVK::IncomeHours);
    Engine::DateTime full = usual;
    for (const auto& held : call.Notes().Subscriptions)
        if (auto gift = dynamic_cast<const Shared::ItemSubscription*>(call.Content.Item(held->ItemId)))
            if (auto room = ZVK::GetInfo<Shared::BenefitExtraPassiveIncomeHours>(gift->Benefits))
                full = std::max(full, std::min(held->ExpireAt, usual + Engine::TimeSpan::FromHours(room->MaxHours)));
    return full;
}

// What isn't whole yet waits for the next time.
void GatherIncome(Call& call, Shared::PlayerDataModel& player) {
    constexpr double interval = 60.0 / ZVK::IncomesPerMinute;  // seconds
    Shared::PlayerPassiveIncome& income = player.PassiveIncome;
    Engine::DateTime until = std::min(call.Now, FullAt(call, income.LastClaim));
    double seconds = std::max(0.0, (until - income.LastCalculate).TotalSeconds()) + income.ResidualSeconds;
    income.LastCalculate = std::max(income.LastCalculate, until);
    double times = std::floor(seconds / interval);
    income.ResidualSeconds = seconds - times * interval;
    const auto* segment = call.Content.Segment(player.Campaign.CurrentChapter, player.Campaign.CurrentSegment);
    if (!segment) return;
    income.Incomes = segment->PassiveIncome.Incomes;
    for (const auto& source : income.Incomes) {
        const double gain = times * source->Amount * source->Chance;
        if (auto currency = std::dynamic_pointer_cast<Shared::CurrencyPassiveIncome>(source))
            income.CurrencyIncome[currency->Type] += gain;
        else if (auto item = std::dynamic_pointer_cast<Shared::ItemPassiveIncome>(source))
            call.Notes().ItemIncome[item->ItemId] += gain;
        else if (std::dynamic_pointer_cast<Shared::ExpPassiveIncome>(source))
            call.Notes().ExpIncome += gain;
    }
}

void AddIncome(Endpoints& endpoints) {
    endpoints.Add("AcceptDailyReward", AcceptDailyReward);
    endpoints.Add("CalculatePassiveIncome", CalculatePassiveIncome);
    endpoints.Add("ClaimPassiveIncome", ClaimPassiveIncome);
}

}  // namespace Server
