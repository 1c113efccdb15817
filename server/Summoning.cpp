#include "data/records/HeroMessages.h"
#include "server/Call.h"
#include "server/Heroes.h"
#include "server/Quests.h"
#include "server/Rewards.h"

#include <algorithm>

namespace Server {

namespace {

using Shared::SummonDataModel, Shared::SummonDrawType;

template <class Action>
std::shared_ptr<Action> Find(const SummonDataModel& banner) {
    for (const auto& action : banner.PipelineActions)
        if (auto found = std::dynamic_pointer_cast<Action>(action)) return found;
    return nullptr;
}

// Whether the player may draw: some banners are open once only.
bool IsOpen(const Call& call, const SummonDataModel& banner) {
    return !std::dynamic_pointer_cast<Shared::OneTimeOnlyLimit>(banner.Limit) ||
           !call.Notes().UsedBanners.Contains(banner.SummonId);
}

const SummonDataModel& Banner(const Call& call, const std::string& id) {
    for (const auto& banner : call.Content.Summons)
        if (banner->SummonId == id && IsOpen(call, *banner)) return *banner;
    throw Refusal{10521, "This lantern isn't lit"};
}

// Who may come, each with its share. The heroes of one rarity share its chance, but for those in focus, who take theirs
// first.
std::vector<HeroRate> RatesOf(const Call& call, const SummonDataModel& banner) {
    std::vector<HeroRate> rates;
    auto chances = Find<Shared::RarityFilter>(banner);
    auto focus = Find<Shared::FocusBannerFilter>(banner);
    auto only = Find<Shared::HeroIncluder>(banner);
    if (!chances) return rates;
    for (const Shared::RarityChance& chance : chances->Chances) {
        std::vector<HeroRate> usual, focused;
        for (const auto& hero : call.Content.Heroes) {
            if (!CanBeDrawn(*hero) || hero->Star != chance.Value) continue;
            if (only && !std::ranges::count(only->IncludedHero, hero->HeroId)) continue;
            bool isFocused = focus && focus->Rarity == hero->Star && std::ranges::count(focus->Contents, hero->HeroId);
            (isFocused ? focused : usual).push_back({hero->HeroId, hero->Name, hero->Star, 0, isFocused});
        }
        float taken = focused.empty() ? 0 : usual.empty() ? 1 : focus->FocusChance;
        for (HeroRate& rate : focused) rate.Rate = chance.Chance * taken / static_cast<float>(focused.size());
        for (HeroRate& rate : usual) rate.Rate = chance.Chance * (1 - taken) / static_cast<float>(usual.size());
        rates.insert(rates.end(), focused.begin(), focused.end());
        rates.insert(rates.end(), usual.begin(), usual.end());
    }
    return rates;
}

std::vector<std::string> DrawHeroes(Call& call, const SummonDataModel& banner, SummonDrawType type, int32_t times) {
    std::vector<HeroRate> rates = RatesOf(call, banner), drawn;
    for (int32_t i = 0; i < times; ++i) drawn.push_back(call.Draw(rates, &HeroRate::Rate));
    // What was promised and didn't come replaces the last ones.
    auto promise = Find<Shared::GuarantedRaritiesOnCertainType>(banner);
    if (promise && promise->Type == type) {
        auto isPromised = [&](const HeroRate& rate) { return std::ranges::count(promise->Rarities, rate.Rarity) > 0; };
        std::vector<HeroRate> better;
        std::ranges::copy_if(rates, std::back_inserter(better), isPromised);
        auto missing = promise->RarityTaken - std::ranges::count_if(drawn, isPromised);
        for (auto hero = drawn.rbegin(); missing > 0 && hero != drawn.rend(); ++hero) {
            if (isPromised(*hero)) continue;
            *hero = call.Draw(better, &HeroRate::Rate);
            --missing;
        }
    }
    std::vector<std::string> ids;
    for (const HeroRate& hero : drawn) ids.push_back(hero.HeroId);
    return ids;
}

// The price of highest priority that the player can pay, as the screen shows it.
Shared::RewardDataModel PriceOf(const Shared::PlayerDataModel& player, const SummonDataModel& banner,
                                SummonDrawType type) {
    const Shared::SummonCost* best = nullptr;
    for (const Shared::SummonCost& cost : banner.Costs)
        if (cost.Type == type && CanPay(player, *cost.CostItem) && (!best || cost.Priority > best->Priority))
            best = &cost;
    if (!best) throw Refusal{10103, "Not enough"};
    return Negated({{best->CostItem}});
}

void Summon(Call& call, const SummoningRequestMessage& body, SummonHeroResult& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const SummonDataModel& banner = Banner(call, body.SummonId);
    reply.PlayerId = body.PlayerId;
    reply.Times = body.DrawType == SummonDrawType::Tenfold ? 10 : 1;
    Shared::RewardDataModel updates = PriceOf(player, banner, body.DrawType);
    for (const std::string& id : DrawHeroes(call, banner, body.DrawType, reply.Times)) {
        auto hero = NewHero(id);
        updates.Rewards.push_back(hero);
        reply.HeroRoster.push_back(hero->Hero);
    }
    if (auto spirit = Find<Shared::SpiritPointRewardAction>(banner)) {
        auto points = std::make_shared<Shared::SpiritPointRewardItem>();
        points->Point = spirit->Point * static_cast<float>(reply.Times);
        points->Amount = static_cast<int32_t>(points->Point);
        updates.Rewards.push_back(points);
    }
    Give(call, player, updates, reply);
    reply.Updates = updates;
    player.MVP.GachaRoll += reply.Times;
    call.Notes().UsedBanners[body.SummonId] = true;
    reply.ShouldRefresh = !IsOpen(call, banner);
    Did<Shared::SummonQuestItem>(call, player, reply.Times);
}

void GetAvailable(Call& call, const GetAvailableSummonMessage& body, GetSummonResponse& reply) {
    call.Player(body.PlayerId);
    for (const auto& banner : call.Content.Summons)
        if (IsOpen(call, *banner)) reply.Summons.push_back(banner);
}

void GetRates(Call& call, const GetSummonRatesMessage& body, GetSummonRateResponse& reply) {
    call.Player(body.PlayerId);
    const SummonDataModel& banner = Banner(call, body.SummonId);
    reply.Rates = RatesOf(call, banner);
    if (auto chances = Find<Shared::RarityFilter>(banner)) reply.Chances = chances->Chances;
}

}  // namespace

void AddSummoning(Endpoints& endpoints) {
    endpoints.Add<GetSummonResponse>("SummoningGet",
                                     [](Call& call, auto& reply) { reply.Summons = call.Content.Summons; });
    endpoints.Add("SummoningGetAvail", GetAvailable);
    endpoints.Add("SummoningRequest", Summon);
    endpoints.Add("SummoningRates", GetRates);
}

}  // namespace Server
