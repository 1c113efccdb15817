#include "records/ModeMessages.h"
#include "server/Judge.h"
#include "server/LabyrinthPlan.h"
#include "server/Profile.h"
#include "server/Quests.h"
#include "server/Rental.h"
#include "server/Rewards.h"
#include "simulation/Exploration.h"

#include <algorithm>

// A player's way through the labyrinth. `Route` names the doors that he has opened on each floor; `Room` follows when
// what lies behind the last one is done. Until then no other opens.

namespace Server {

using Shared::LabyrinthRoomType;
using ZVK::Battle::HeroInfoModifier;

namespace {

constexpr char Elixir[] = "ELX";
constexpr float FirstEnergy = 0.5f;

struct Explorer {
    Shared::PlayerDataModel& Player;
    std::shared_ptr<Shared::LabyrinthModel> Labyrinth;
    std::shared_ptr<Shared::LabyrinthPlayerModel> Record;
};

void MeetNext(const Call& call, const Explorer& explorer) {
    Shared::LabyrinthPlayerModel& record = *explorer.Record;
    record.EnemiesInDoors = MeetEnemies(call, explorer.Player, *explorer.Labyrinth, record.Floor, record.Room);
}

Explorer FindExplorer(Call& call, const std::string& playerId) {
    Shared::PlayerDataModel& player = call.Player(playerId);
    auto labyrinth = PresentLabyrinth(call);
    Ledger& notes = call.Notes();
    // A clock that was wrong for a moment leads back into the one before.
    if (notes.Labyrinth && notes.Labyrinth->LabyrinthId != labyrinth->LabyrinthId)
        std::swap(notes.Labyrinth, notes.LabyrinthBefore);
    Explorer explorer{player, labyrinth, notes.Labyrinth};
    if (!explorer.Record || explorer.Record->LabyrinthId != explorer.Labyrinth->LabyrinthId) {
        explorer.Record = std::make_shared<Shared::LabyrinthPlayerModel>();
        explorer.Record->PlayerId = player.PlayerId;
        explorer.Record->LabyrinthId = explorer.Labyrinth->LabyrinthId;
        MeetNext(call, explorer);
        call.Notes().Labyrinth = explorer.Record;
    }
    std::erase_if(explorer.Record->HeroesCondition, [&player](const Shared::HeroCondition& hero) {
        return !std::ranges::count(player.Heroes.Heroes, hero.RosterId, &Shared::HeroRosterData::RosterId);
    });
    return explorer;
}

// For actions, which belong to the labyrinth that the client shows.
template <class Message>
Explorer FindExplorer(Call& call, const Message& body) {
    if (PresentLabyrinth(call)->LabyrinthId != body.LabyrinthId)
        throw Refusal{ErrorCodes::LabyrinthShifted, "The labyrinth has shifted"};
    return FindExplorer(call, body.PlayerId);
}

// The door behind which something is still to do.
std::optional<Shared::LabyrinthRoom> OpenedDoor(const Explorer& explorer) {
    const Shared::LabyrinthPlayerModel& record = *explorer.Record;
    auto floor = static_cast<size_t>(record.Floor), room = static_cast<size_t>(record.Room);
    if (floor < record.Route.size() && room < record.Route[floor].size())
        for (const Shared::LabyrinthRoom& door : DoorsOf(*explorer.Labyrinth, record.Floor, record.Room))
            if (door.DoorNo == record.Route[floor][room]) return door;
    return {};
}
Shared::LabyrinthRoom OpenedDoor(const Explorer& explorer, LabyrinthRoomType type) {
    auto door = OpenedDoor(explorer);
    if (!door || door->RoomType != type) throw Refusal{10962, "Nothing like that is to do here"};
    return *door;
}

// The client credits its own copy of the reward, so the reply attaches none.
void GiveReward(Call& call, const Explorer& explorer, const Shared::LabyrinthRoom& door, BaseResponse& reply) {
    Give(call, explorer.Player, door.Reward, reply);
    for (const auto& reward : door.Reward.Rewards)
        if (auto currency = std::dynamic_pointer_cast<Shared::CurrencyRewardItem>(reward))
            Did<Shared::CollectCurrencyFromLab>(
                call, explorer.Player, currency->Amount, [&](const auto& task) { return task.Type == currency->Type; });
        else if (auto item = std::dynamic_pointer_cast<Shared::GameItemRewardItem>(reward))
            Did<Shared::CollectItemFromLab>(
                call, explorer.Player, item->Amount, [&](const auto& task) { return task.ItemId == item->ItemId; });
}

template <class Reply>
void GoOn(Call& call, const Explorer& explorer, const Shared::LabyrinthRoom& door, Reply& reply) {
    GiveReward(call, explorer, door, reply);
    ++explorer.Record->Room;
    MeetNext(call, explorer);
    reply.PlayerData = explorer.Record;
}

Shared::HeroCondition& ConditionOf(Shared::LabyrinthPlayerModel& record, const std::string& rosterId) {
    for (Shared::HeroCondition& hero : record.HeroesCondition)
        if (hero.RosterId == rosterId) return hero;
    return record.HeroesCondition.emplace_back(Shared::HeroCondition{rosterId, 1, FirstEnergy});
}

float AsShare(float told) { return told > 0 ? std::min(told, 1.f) : 0; }  // also of what is no number

void GetLabyrinth(Call& call, const LabyrinthDataMessage& body, LabyrinthDataResponse& reply) {
    Explorer explorer = FindExplorer(call, body.PlayerId);
    reply.PlayerData = explorer.Record;
    reply.LabyrinthData = explorer.Labyrinth;
}

void TellRewards(Call& call, const LabyrinthFloorRewardMessage& body, LabyrinthFloorRewardResponse& reply) {
    call.Player(body.PlayerId);
    int32_t roomBefore = std::max(body.RoomNo, 0) - 1;
    for (const Shared::LabyrinthRoom& door : DoorsOf(*PresentLabyrinth(call), body.Floor, roomBefore))
        reply.Reward.push_back({door.DoorNo, door.Reward});
    if (reply.Reward.empty()) throw Refusal{10961, "There is no such room"};
}

void OpenLabyrinthDoor(Call& call, const LabyrinthOpenDoorMessage& body, LabyrinthOpenDoorResponse& reply) {
    Explorer explorer = FindExplorer(call, body);
    Shared::LabyrinthPlayerModel& record = *explorer.Record;
    auto doors = DoorsOf(*explorer.Labyrinth, record.Floor, record.Room);
    if (OpenedDoor(explorer) || !std::ranges::count(doors, body.SelectedDoor, &Shared::LabyrinthRoom::DoorNo))
        throw Refusal{10960, "This door doesn't open"};
    if (record.Route.size() <= static_cast<size_t>(record.Floor)) record.Route.emplace_back();
    record.Route.back().push_back(body.SelectedDoor);
    if (record.Floor == 0 && record.Room == 0) Did<Shared::BeginLabyrinth>(call, explorer.Player);
    reply.PlayerData = explorer.Record;
}

// ---- Battles

// Fights the battle again, and leaves the heroes as it has left them.
void FightBehind(Call& call, const Explorer& explorer, const Shared::LabyrinthRoom& door,
    const std::vector<std::shared_ptr<Shared::HeroNPCWithRatio>>& enemies, const LabyrinthBattleMessage& body) {
    Shared::LabyrinthPlayerModel& record = *explorer.Record;
    SideStart ours{.Boost = ZVK::Battle::ExplorerBoost(record.ExplorerLevel)};
    SideStart theirs{.Boost = ZVK::Battle::ExplorerBoost(door.Value)};
    const size_t places = std::min(ours.Conditions.size(), body.Formation.size());
    for (size_t i = 0; i < places; ++i) {
        const std::string& id = body.Formation[i];
        if (id.empty()) continue;
        if (FindBorrowed(call, id)) throw Refusal{10943, "Friends' heroes don't come along"};
        const Shared::HeroCondition& hero = ConditionOf(record, id);
        ours.Conditions[i] = HeroInfoModifier{hero.HealthRatio, hero.EnergyRatio};
    }
    for (size_t i = 0; i < enemies.size(); ++i)
        theirs.Conditions[i] = HeroInfoModifier{enemies[i]->HealthRatio, enemies[i]->EnergyRatio};
    ZVK::Battle::BattleInfo battle(body.BattleSeed);
    call.Battles.AddParty(battle, call, explorer.Player, body.Formation, nullptr, ours);
    call.Battles.AddEnemies(battle, {enemies.begin(), enemies.end()}, theirs);
    auto result = Judge::Confirm(battle, body.SkillInputs);
    for (size_t i = 0; i < places; ++i) {
        if (body.Formation[i].empty()) continue;
        HeroInfoModifier after = ZVK::Battle::ConditionAfter(result, static_cast<int>(i));
        ConditionOf(record, body.Formation[i]) = {body.Formation[i], after.HealthRatio, after.EnergyRatio};
    }
}

// Nobody can fight a defeat again, so the client is believed. Who had fallen stays down.
void TakeDefeat(const Explorer& explorer, const std::vector<std::shared_ptr<Shared::HeroNPCWithRatio>>& enemies,
    const LabyrinthBattleMessage& body) {
    Shared::LabyrinthPlayerModel& record = *explorer.Record;
    for (const Shared::HeroCondition& told : body.Heroes) {
        if (!std::ranges::count(explorer.Player.Heroes.Heroes, told.RosterId, &Shared::HeroRosterData::RosterId))
            continue;
        Shared::HeroCondition& hero = ConditionOf(record, told.RosterId);
        if (hero.HealthRatio > 0) hero = {told.RosterId, AsShare(told.HealthRatio), AsShare(told.EnergyRatio)};
    }
    const size_t places = std::min(enemies.size(), body.Enemies.size());
    auto stands = [&](size_t i) {
        return enemies[i]->HealthRatio > 0 && body.Enemies[i].HeroId == enemies[i]->HeroId &&
               AsShare(body.Enemies[i].HealthRatio) > 0;
    };
    bool isAnybodyLeft = false;
    for (size_t i = 0; i < places; ++i) isAnybodyLeft |= stands(i);
    if (!isAnybodyLeft) return;
    for (size_t i = 0; i < places; ++i) {
        enemies[i]->HealthRatio = stands(i) ? AsShare(body.Enemies[i].HealthRatio) : 0;
        enemies[i]->EnergyRatio = AsShare(body.Enemies[i].EnergyRatio);
    }
}

void FightInLabyrinth(Call& call, const LabyrinthBattleMessage& body, LabyrinthBattleResponse& reply) {
    Explorer explorer = FindExplorer(call, body);
    Shared::LabyrinthPlayerModel& record = *explorer.Record;
    auto door = OpenedDoor(explorer);
    auto behind = std::ranges::find(record.EnemiesInDoors, door ? door->DoorNo : -1, &Shared::LabyrinthEnemies::DoorNo);
    if (!door || behind == record.EnemiesInDoors.end()) throw Refusal{10962, "There is nobody to fight"};
    if (!body.IsWin) {
        TakeDefeat(explorer, behind->Enemies, body);
        PutOffRating(call);
        reply.PlayerData = explorer.Record;
        return;
    }
    FightBehind(call, explorer, *door, behind->Enemies, body);
    const bool isBoss = door->RoomType == LabyrinthRoomType::BossBattle;
    record.ExplorerLevel += isBoss ? 2 : 1;
    if (door->RoomType == LabyrinthRoomType::Challenge) Did<Shared::ChallengeRoomQuestItem>(call, explorer.Player);
    if (isBoss) {
        ++call.Notes().LabyrinthBosses;
        Did<Shared::DefeatLabyrinthBostQuestItem>(call, explorer.Player);
        Did<Shared::DefeatSpecificLabyrinthBossQuest>(
            call, explorer.Player, 1, [&record](const auto& task) { return task.Floor == record.Floor + 1; });
    }
    GoOn(call, explorer, *door, reply);
}

// ---- What else lies behind doors

void UseFountain(Call& call, const LabyrinthHealMessage& body, LabyrinthHealResponse& reply) {
    Explorer explorer = FindExplorer(call, body);
    auto door = OpenedDoor(explorer, LabyrinthRoomType::Heal);
    for (Shared::HeroCondition& hero : explorer.Record->HeroesCondition)
        if (hero.HealthRatio > 0) hero.HealthRatio = 1;
    Did<Shared::UseHealingFountainActivity>(call, explorer.Player);
    GoOn(call, explorer, door, reply);
}

void Resurrect(Call& call, const LabyrinthResurrectMessage& body, LabyrinthResurrectResponse& reply) {
    Explorer explorer = FindExplorer(call, body);
    auto door = OpenedDoor(explorer, LabyrinthRoomType::Resurrect);
    Shared::HeroCondition* best = nullptr;
    int32_t highest = -1;
    for (Shared::HeroCondition& hero : explorer.Record->HeroesCondition) {
        if (hero.HealthRatio > 0) continue;
        int32_t rating = RatingOf(call, explorer.Player, hero.RosterId);
        if (rating <= highest) continue;
        highest = rating;
        best = &hero;
    }
    if (best) {
        *best = {best->RosterId, 1, FirstEnergy};
        Did<Shared::ResurectZiviQuestItem>(call, explorer.Player);
    }
    GoOn(call, explorer, door, reply);
}

void OpenLabyrinthChest(Call& call, const LabyrinthEventMessage& body, LabyrinthEventResponse& reply) {
    Explorer explorer = FindExplorer(call, body);
    GoOn(call, explorer, OpenedDoor(explorer, LabyrinthRoomType::Event), reply);
}

void ClimbStairs(Call& call, const LabyrinthAdvanceMessage& body, LabyrinthAdvanceResponse& reply) {
    Explorer explorer = FindExplorer(call, body);
    GiveReward(call, explorer, OpenedDoor(explorer, LabyrinthRoomType::Stairs), reply);
    ++explorer.Record->Floor;
    explorer.Record->Room = 0;
    if (static_cast<size_t>(explorer.Record->Floor) == explorer.Labyrinth->Floors.size())
        Did<Shared::FinishLabyrinthQuestItem>(call, explorer.Player);
    MeetNext(call, explorer);
    reply.PlayerData = explorer.Record;
}

// The client takes the elixir out of its own bag.
void DrinkElixir(Call& call, const LabyrinthElixirMessage& body, LabyrinthDataResponse& reply) {
    Explorer explorer = FindExplorer(call, body);
    PutIntoBag(explorer.Player, Elixir, -1);
    for (const auto& hero : explorer.Player.Heroes.Heroes)
        ConditionOf(*explorer.Record, hero->RosterId) = {hero->RosterId, 1, 1};
    Did<Shared::UseElixirQuestItem>(call, explorer.Player);
    reply.PlayerData = explorer.Record;
}

}  // namespace

void AddLabyrinth(Endpoints& endpoints) {
    endpoints.Add("LabyrinthPlayerData", GetLabyrinth);
    endpoints.Add("LabyrinthFloorReward", TellRewards);
    endpoints.Add("LabyrinthOpenDoor", OpenLabyrinthDoor);
    endpoints.Add("LabyrinthBattle", FightInLabyrinth);
    endpoints.Add("LabyrinthHeal", UseFountain);
    endpoints.Add("LabyrinthResurrect", Resurrect);
    endpoints.Add("LabyrinthEvent", OpenLabyrinthChest);
    endpoints.Add("LabyrinthAdvance", ClimbStairs);
    endpoints.Add("LabyrinthElixir", DrinkElixir);
}

}  // namespace Server
