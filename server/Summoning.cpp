#include "server/Summoning.h"

#include "data/heroes/BannerTimes.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/RecordRules.h"
#include "records/HeroMessages.h"
#include "server/Heroes.h"
#include "server/PlayerStore.h"
#include "server/Quests.h"
#include "server/Rewards.h"

#include <algorithm>

namespace Server {

namespace {

using Shared::SummonDataModel, Shared::SummonDrawType;

// Whether a banner of this limit is there at a moment. Days and hours are those of the game.
bool IsBannerOpen(const Call& call, const Shared::PlayerDataModel& player, const SummonDataModel& banner,
    const Shared::SummonLimitBase* limit, Engine::DateTime now) {
    auto is = [limit]<class T>(const T*& found) { return (found = dynamic_cast<const T*>(limit)) != nullptr; };
    auto place = [&player] { return PlaceOf(player.Campaign); };
    Engine::DateTime local = ZVK::ToZVKLocalTime(now);

    if (dynamic_cast<const Shared::AlwaysHideLimit*>(limit) || !ZVK::IsInTime(limit, now)) return false;
    if (dynamic_cast<const Shared::OneTimeOnlyLimit*>(limit))
        return !call.Notes().UsedBanners.Contains(banner.SummonId);
    if (dynamic_cast<const Shared::CostAffordabilityLimit*>(limit))
        return std::ranges::any_of(
            banner.Costs, [&](const auto& cost) { return ZVK::CouldAfford(player, cost.CostItem.get()); });
    if (const Shared::MultipleLimits * all; is(all))
        return std::ranges::all_of(
            all->Limits, [&](const auto& each) { return IsBannerOpen(call, player, banner, each.get(), now); });
    if (const Shared::RotatingTimeLimit * turn; is(turn))
        return turn->Start < now && (turn->Rotation <= 0 || ZVK::GetPeriod(*turn, now) % turn->Rotation == turn->Index);
    if (const Shared::OpenTimeLimited * opening; is(opening)) return opening->Start < now;
    if (const Shared::SelectDayLimited * week; is(week))
        return std::ranges::count(week->Days, static_cast<Shared::DayOfWeek>(local.ToCalendar().DayOfWeek)) > 0;
    if (const Shared::PlayerDataMinChapterProgression * from; is(from)) return place() >= PlaceOf(*from);
    if (const Shared::PlayerDataMaxChapterProgression * until; is(until)) return place() <= PlaceOf(*until);
    return true;
}

const SummonDataModel& Banner(const Call& call, const Shared::PlayerDataModel& player, const std::string& id) {
    for (const auto& banner : call.Content.Summons)
        if (banner->SummonId == id && IsBannerOpen(call, player, *banner)) return *banner;
    throw Refusal{ErrorCodes::SummonOver, "This lantern isn't lit"};
}

// Who may come, each with its share. The heroes of one rarity share its chance, but for those in focus, who take theirs
// first.
std::vector<HeroRate> RatesOf(const Call& call, const SummonDataModel& banner) {
    std::vector<HeroRate> rates;
    auto chances = ZVK::GetInfo<Shared::RarityFilter>(banner.PipelineActions);
    auto focus = ZVK::GetInfo<Shared::FocusBannerFilter>(banner.PipelineActions);
    auto only = ZVK::GetInfo<Shared::HeroIncluder>(banner.PipelineActions);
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
    std::ranges::stable_partition(rates, &HeroRate::RateUp);  // for whom one comes stand first
    return rates;
}

std::vector<std::string> DrawHeroes(Call& call, const Shared::PlayerDataModel& player, const SummonDataModel& banner,
    SummonDrawType type, int32_t times) {
    std::vector<HeroRate> rates = RatesOf(call, banner), drawn;
    auto first = ZVK::GetInfo<Shared::GuarantedRaritiesOnFirstSummon>(banner.PipelineActions);
    if (first && (!first->Valid || first->DrawType != type || call.Notes().UsedBanners.Contains(banner.SummonId)))
        first = nullptr;
    if (first) {  // somebody new, when there is anybody
        std::vector<HeroRate> strangers;
        std::ranges::copy_if(rates, std::back_inserter(strangers), [&](const HeroRate& rate) {
            return !std::ranges::count(player.Heroes.Heroes, rate.HeroId, &Shared::HeroRosterData::HeroId);
        });
        if (std::ranges::count(strangers, first->Rarity, &HeroRate::Rarity)) rates = strangers;
    }
    for (int32_t i = 0; i < times; ++i) drawn.push_back(call.Draw(rates, &HeroRate::Rate));
    // What was promised and didn't come replaces the last ones.
    auto keepPromise = [&](const std::vector<int32_t>& rarities, int64_t count) {
        auto isPromised = [&](const HeroRate& rate) { return std::ranges::count(rarities, rate.Rarity) > 0; };
        std::vector<HeroRate> better;
        std::ranges::copy_if(rates, std::back_inserter(better), isPromised);
        auto missing = count - std::ranges::count_if(drawn, isPromised);
        for (auto hero = drawn.rbegin(); missing > 0 && hero != drawn.rend(); ++hero) {
            if (isPromised(*hero)) continue;
            *hero = call.Draw(better, &HeroRate::Rate);
            --missing;
        }
    };
    auto promise = ZVK::GetInfo<Shared::GuarantedRaritiesOnCertainType>(banner.PipelineActions);
    if (promise && promise->Type == type) keepPromise(promise->Rarities, promise->RarityTaken);
    if (first) keepPromise({first->Rarity}, 1);
    std::vector<std::string> ids;
    for (const HeroRate& hero : drawn) ids.push_back(hero.HeroId);
    return ids;
}

// The price of highest priority that the player can pay, as the screen shows it.
Shared::RewardDataModel PriceOf(
    const Shared::PlayerDataModel& player, const SummonDataModel& banner, SummonDrawType type) {
    const Shared::SummonCost* best = nullptr;
    for (const Shared::SummonCost& cost : banner.Costs)
        if (cost.Type == type && ZVK::CouldAfford(player, cost.CostItem.get()) &&
            (!best || cost.Priority > best->Priority))
            best = &cost;
    if (!best) throw Refusal{ErrorCodes::PlayerOutdated, "Not enough"};
    return Negated({{best->CostItem}});
}

// Heroes for whom there is no place wait in the inbox, each in a mail of its own.
void SendByMail(Call& call, const std::shared_ptr<Shared::HeroRewardItem>& hero) {
    auto mail = std::make_shared<Shared::MailDataModel>();
    mail->MailId = "summon-" + call.Store.NewPlayerId();
    mail->Sender = "Odila, Keeper of the Lanterns";
    const std::string& name = DefinitionOf(call, *hero->Hero).Name;
    mail->Title = name + " is at the door";
    mail->Content = "Your house is full, and it is raining. I have put the kettle on for " + name +
                    ". Make some room, and come and fetch your guest.\n\nOdila";
    mail->Reward.Rewards = {hero};
    mail->ReceivedTime = call.Now;
    call.Notes().Mails.push_back(mail);
}

void Summon(Call& call, const SummoningRequestMessage& body, SummonHeroResult& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const SummonDataModel& banner = Banner(call, player, body.SummonId);
    reply.PlayerId = body.PlayerId;
    reply.Times = body.DrawType == SummonDrawType::Tenfold ? 10 : 1;
    Shared::RewardDataModel updates = PriceOf(player, banner, body.DrawType);
    int64_t places = player.Heroes.Capacity - static_cast<int64_t>(player.Heroes.Heroes.size());
    for (const std::string& id : DrawHeroes(call, player, banner, body.DrawType, reply.Times)) {
        auto hero = NewHero(id);
        reply.HeroRoster.push_back(hero->Hero);
        auto faction = DefinitionOf(call, *hero->Hero).Faction;
        Did<Shared::SummonElementQuestItem>(
            call, player, 1, [&](const auto& task) { return std::ranges::count(task.FactionTypes, faction) > 0; });
        if (places-- > 0)
            updates.Rewards.push_back(hero);
        else
            SendByMail(call, hero);
    }
    if (auto spirit = ZVK::GetInfo<Shared::SpiritPointRewardAction>(banner.PipelineActions)) {
        auto points = std::make_shared<Shared::SpiritPointRewardItem>();
        points->Point = spirit->Point * static_cast<float>(reply.Times);
        points->Amount = static_cast<int32_t>(points->Point);
        updates.Rewards.push_back(points);
    }
    Give(call, player, updates, reply);
    reply.Updates = updates;
    player.MVP.GachaRoll += reply.Times;
    call.Notes().UsedBanners[body.SummonId] = true;
    reply.ShouldRefresh = !IsBannerOpen(call, player, banner);
    Did<Shared::SummonQuestItem>(call, player, reply.Times);
}

void GetAvailable(Call& call, const GetAvailableSummonMessage& body, GetSummonResponse& reply) {
    const Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    for (const auto& banner : call.Content.Summons) {
        // Also one that comes later today, so that it appears before whoever is looking on.
        Engine::DateTime moment = ZVK::GetOpening(*banner, call.Now).value_or(call.Now);
        if (IsBannerOpen(call, player, *banner, banner->Limit.get(), moment)) reply.Summons.push_back(banner);
    }
}

void GetRates(Call& call, const GetSummonRatesMessage& body, GetSummonRateResponse& reply) {
    const SummonDataModel& banner = Banner(call, call.Player(body.PlayerId), body.SummonId);
    reply.Rates = RatesOf(call, banner);
    if (auto chances = ZVK::GetInfo<Shared::RarityFilter>(banner.PipelineActions)) reply.Chances = chances->Chances;
}

}  // namespace

bool IsBannerOpen(const Call& call, const Shared::PlayerDataModel& player, const SummonDataModel& banner) {
    return IsBannerOpen(call, player, banner, banner.Limit.get(), call.Now);
}

void AddSummoning(Endpoints& endpoints) {
    endpoints.Add<GetSummonResponse>(
        "SummoningGet", [](Call& call, auto& reply) { reply.Summons = call.Content.Summons; });
    endpoints.Add("SummoningGetAvail", GetAvailable);
    endpoints.Add("SummoningRequest", Summon);
    endpoints.Add("SummoningRates", GetRates);
}

}  // namespace Server
