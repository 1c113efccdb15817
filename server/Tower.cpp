#include "records/ModeMessages.h"
#include "server/Judge.h"
#include "server/Profile.h"
#include "server/Quests.h"
#include "server/Rental.h"
#include "server/Rewards.h"

// The tower, which stays for ever. Its floors are cleared from below, each once.

namespace Server {

namespace {

void GetTower(Call& call, const TowerGetMessage& body, TowerGetResponse& reply) {
    call.Player(body.PlayerId);
    reply.Tower = call.Content.Tower;
    reply.FloorCap = static_cast<int32_t>(call.Content.Tower.size());
    reply.PlayerData = {call.Notes().TowerFloor};
}

// Floors have numbers from 1. Only the player's next one counts.
const Shared::TowerModel& FindFloor(const Call& call, int32_t floor, Shared::TowerType type) {
    const auto& tower = call.Content.Tower;
    if (floor != call.Notes().TowerFloor + 1 || floor > static_cast<int32_t>(tower.size()))
        throw Refusal{10941, "This isn't the player's next floor"};
    const Shared::TowerModel& next = *tower[static_cast<size_t>(floor - 1)];
    if (next.Type != type) throw Refusal{10942, "This floor is cleared in another way"};
    return next;
}

// The client credits its own copy of the rewards, so the reply attaches none.
template <class Reply>
void Clear(Call& call, Shared::PlayerDataModel& player, const Shared::TowerModel& floor, Reply& reply) {
    Give(call, player, floor.Reward, reply);
    reply.Rewards = floor.Reward;
    ++call.Notes().TowerFloor;
    Did<Shared::ReachTowerFlooQuestItem>(call, player);
}

void FightOnFloor(Call& call, const TowerBattleMessage& body, TowerBattleResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const Shared::TowerModel& floor = FindFloor(call, body.Floor, Shared::TowerType::Battle);
    if (body.IsWin) {
        for (const std::string& id : body.Formation)
            if (FindBorrowed(call, id)) throw Refusal{10943, "Friends' heroes don't climb along"};
        ZVK::Battle::BattleInfo battle(body.BattleSeed);
        call.Battles.AddParty(battle, call, player, body.Formation);
        call.Battles.AddEnemies(battle, {floor.Enemies.begin(), floor.Enemies.end()});
        Judge::Confirm(battle, body.SkillInputs);
        Clear(call, player, floor, reply);
    } else {
        PutOffRating(call);
    }
    reply.PlayerData = {call.Notes().TowerFloor};
}

void OpenTowerChest(Call& call, const TowerEventMessage& body, TowerEventResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    Clear(call, player, FindFloor(call, body.Floor, Shared::TowerType::Event), reply);
    reply.PlayerData = {call.Notes().TowerFloor};
}

}  // namespace

void AddTower(Endpoints& endpoints) {
    endpoints.Add("TowerGet", GetTower);
    endpoints.Add("TowerBattle", FightOnFloor);
    endpoints.Add("TowerEvent", OpenTowerChest);
}

}  // namespace Server
