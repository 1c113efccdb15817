#include "data/mudras/Mudras.h"

#include "records/ItemMessages.h"
#include "server/Call.h"
#include "server/Heroes.h"
#include "server/Quests.h"
#include "server/Rewards.h"

#include <algorithm>

namespace Server {

namespace {

using Shared::MudraDataModel, Shared::PlayerMudraModel;

template <class State>
State& StateOf(PlayerMudraModel& mudra) {
    return ItemOf<State>(mudra.States);
}

const MudraDataModel& KindOf(const Call& call, const PlayerMudraModel& mudra) {
    for (const auto& kind : call.Content.Mudras)
        if (kind->MudraId == mudra.MudraSettingId) return *kind;
    throw Refusal{10701, "This mudra isn't in the game any more"};
}

PlayerMudraModel& MudraOf(Call& call, const std::string& playerId, const std::string& rosterId) {
    OwnedHero(call.Player(playerId), rosterId);
    for (const auto& mudra : call.Notes().Mudras)
        if (mudra->HeroRosterId == rosterId) return *mudra;
    throw Refusal{10702, "The hero has no mudra"};
}

// Takes the price that a table names for the present level or rank. Where it names none, the step isn't possible.
template <class Table>
void PayStep(
    Call& call, const std::string& playerId, const MudraDataModel& kind, int32_t present, BaseResponse& reply) {
    for (const auto& costs : kind.Costs)
        if (auto table = std::dynamic_pointer_cast<Table>(costs))
            if (const Shared::RewardDataModel* price = table->CostLevelPairs.Find(present))
                return PayAndTell(call, call.Player(playerId), *price, reply);
    throw Refusal{ErrorCodes::PlayerOutdated, "The mudra can't do this yet"};
}

// Rolls what is missing of the slots. Two bonuses of one kind would be wasted, since only the first counts.
void RollSlots(Call& call, const MudraDataModel& kind, PlayerMudraModel& mudra) {
    auto& state = StateOf<Shared::PlayerMudraStatusSlotState>(mudra);
    auto& slots = state.Slots;
    while (static_cast<int32_t>(slots.size()) < state.Max) {
        auto wanted = slots.empty() ? Shared::SlotPoolType::Primary : Shared::SlotPoolType::Secondary;
        std::vector<std::shared_ptr<Shared::MudraStatusSlot>> possible;
        for (const auto& item : kind.Slots)
            if (item.Type == wanted && std::ranges::none_of(slots, [&](const auto& slot) {
                    return slot->Status == item.Slot->Status && typeid(*slot) == typeid(*item.Slot);
                }))
                possible.push_back(item.Slot);
        slots.push_back(call.Draw(possible));
    }
}

// What a rank brings: a higher level limit, and sometimes a slot.
void ReachRank(Call& call, const MudraDataModel& kind, PlayerMudraModel& mudra, int32_t rank) {
    StateOf<Shared::PlayerMudraRankState>(mudra).Current = rank;
    StateOf<Shared::PlayerMudraLevelState>(mudra).Max = kind.RankMaxLevels.ValueOr(rank, 0);
    StateOf<Shared::PlayerMudraStatusSlotState>(mudra).Max = ZVK::Item::GetSlotAtRank(kind, rank);
    auto& milestones = StateOf<Shared::PlayerMudraMilestones>(mudra).Milestones;
    milestones.clear();
    for (const auto& milestone : kind.MilestoneMudraUpdate) {
        auto step = std::dynamic_pointer_cast<Shared::RankUpMilestoneSlotIncrease>(milestone);
        if (step && step->Rank <= rank) milestones.push_back(step->MilestoneId);
    }
    RollSlots(call, kind, mudra);
}

// Open late in the story, for heroes who have come far.
void UnlockMudra(Call& call, const UnlockMudraMessage& body, UnlockMudraResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    Shared::HeroRosterData& hero = OwnedHero(player, body.HeroRosterId);
    auto& mudras = call.Notes().Mudras;
    if (std::ranges::count(mudras, body.HeroRosterId, [](const auto& mudra) { return mudra->HeroRosterId; }))
        throw Refusal{ErrorCodes::PlayerOutdated, "The hero has a mudra already"};
    const Shared::MudraConditions& needed = call.Content.MudraConditions;
    if (player.Campaign.ChapterId < needed.ChapterNeeded || hero.Level < needed.LevelNeeded)
        throw Refusal{10705, "The hero isn't ready for a mudra"};
    // A kind without heroes is for everybody who has none of their own.
    const MudraDataModel* kind = nullptr;
    for (const auto& candidate : call.Content.Mudras)
        if (std::ranges::count(candidate->EquipableFor, hero.HeroId) || (!kind && candidate->EquipableFor.empty()))
            kind = candidate.get();
    if (!kind) throw Refusal{10705, "The hero isn't ready for a mudra"};

    auto mudra = std::make_shared<PlayerMudraModel>();
    mudra->PlayerId = body.PlayerId;
    mudra->HeroRosterId = body.HeroRosterId;
    mudra->MudraSettingId = kind->MudraId;
    StateOf<Shared::PlayerMudraLevelState>(*mudra).Current = 1;
    StateOf<Shared::PlayerMudraPowerState>(*mudra).Power = Shared::PlayerMudraPower::Low;
    StateOf<Shared::PlayerMudraRankState>(*mudra).Max = kind->PowerMaxRanks.ValueOr(Shared::PlayerMudraPower::Low, 0);
    ReachRank(call, *kind, *mudra, 0);
    mudras.push_back(reply.PlayerMudra = mudra);
}

// The bonuses are rolled anew, unless the player pays to keep them.
void LevelUpMudra(Call& call, const LevelupMudraMessage& body, LevelupMudraResponse& reply) {
    PlayerMudraModel& mudra = MudraOf(call, body.PlayerId, body.HeroRosterId);
    const MudraDataModel& kind = KindOf(call, mudra);
    auto& level = StateOf<Shared::PlayerMudraLevelState>(mudra);
    if (level.Current >= level.Max) throw Refusal{ErrorCodes::PlayerOutdated, "The mudra can't do this yet"};
    PayStep<Shared::LevelUpCostTable>(call, body.PlayerId, kind, level.Current, reply);
    if (body.KeepStatus) {
        PayStep<Shared::KeepStatusCostTable>(call, body.PlayerId, kind, level.Current, reply);
    } else {
        StateOf<Shared::PlayerMudraStatusSlotState>(mudra).Slots.clear();
        RollSlots(call, kind, mudra);
    }
    ++level.Current;
    Did<Shared::EvolveMudraQuestItem>(call, call.Player(body.PlayerId));
    reply.PlayerMudra = std::make_shared<PlayerMudraModel>(mudra);
}

void RankUpMudra(Call& call, const RankupMudraMessage& body, RankupMudraResponse& reply) {
    PlayerMudraModel& mudra = MudraOf(call, body.PlayerId, body.HeroRosterId);
    const MudraDataModel& kind = KindOf(call, mudra);
    auto& level = StateOf<Shared::PlayerMudraLevelState>(mudra);
    auto& rank = StateOf<Shared::PlayerMudraRankState>(mudra);
    if (level.Current < level.Max || rank.Current >= rank.Max)
        throw Refusal{ErrorCodes::PlayerOutdated, "The mudra can't do this yet"};
    PayStep<Shared::RankUpCostTable>(call, body.PlayerId, kind, rank.Current, reply);
    ReachRank(call, kind, mudra, rank.Current + 1);
    ++call.Notes().MudraRankUps;
    reply.PlayerMudra = std::make_shared<PlayerMudraModel>(mudra);
}

// The hero's chronicle gives the item that this takes.
void UnlockHigh(Call& call, const UnlockHighMudraMessage& body, UnlockHighMudraResponse& reply) {
    PlayerMudraModel& mudra = MudraOf(call, body.PlayerId, body.HeroRosterId);
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    auto& power = StateOf<Shared::PlayerMudraPowerState>(mudra).Power;
    auto& rank = StateOf<Shared::PlayerMudraRankState>(mudra);
    if (power == Shared::PlayerMudraPower::High || rank.Current < rank.Max)
        throw Refusal{ErrorCodes::PlayerOutdated, "The mudra can't do this yet"};
    const Shared::ItemUnlockHighMudra* key = nullptr;
    for (const auto& item : call.Content.Items)
        if (auto found = dynamic_cast<const Shared::ItemUnlockHighMudra*>(item.get()))
            if (std::ranges::count(found->Unlocks, OwnedHero(player, body.HeroRosterId).HeroId)) key = found;
    if (!key) throw Refusal{ErrorCodes::PlayerOutdated, "The mudra can't do this yet"};
    PayAndTell(call, player, {{std::make_shared<Shared::GameItemRewardItem>(key->ItemId, 1)}}, reply);
    power = Shared::PlayerMudraPower::High;
    rank.Max = KindOf(call, mudra).PowerMaxRanks.ValueOr(power, rank.Max);
    reply.PlayerMudra = std::make_shared<PlayerMudraModel>(mudra);
}

void Reroll(Call& call, const RerollMudraMessage& body, RerollMudraResponse& reply) {
    PlayerMudraModel& mudra = MudraOf(call, body.PlayerId, body.HeroRosterId);
    const MudraDataModel& kind = KindOf(call, mudra);
    PayStep<Shared::RerollStatusCostTable>(
        call, body.PlayerId, kind, StateOf<Shared::PlayerMudraLevelState>(mudra).Current, reply);
    StateOf<Shared::PlayerMudraStatusSlotState>(mudra).Slots.clear();
    RollSlots(call, kind, mudra);
    reply.PlayerMudra = std::make_shared<PlayerMudraModel>(mudra);
}

void GetPlayerMudras(Call& call, const GetPlayerMudrasMessage& body, GetPlayerMudrasResponse& reply) {
    call.Player(body.PlayerId);
    reply.Mudras = call.Notes().Mudras;
}

}  // namespace

void AddMudras(Endpoints& endpoints) {
    endpoints.Add<GetMudrasResponse>("GetMudras", [](Call& call, auto& reply) { reply.Mudras = call.Content.Mudras; });
    endpoints.Add("GetPlayerMudras", GetPlayerMudras);
    endpoints.Add("UnlockMudra", UnlockMudra);
    endpoints.Add("IncreaseMudraLevel", LevelUpMudra);
    endpoints.Add("IncreaseMudraRank", RankUpMudra);
    endpoints.Add("IncreaseMudraPower", UnlockHigh);
    endpoints.Add("RerollMudra", Reroll);
}

}  // namespace Server
