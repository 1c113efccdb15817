#include "data/events/EventDataModelExtensions.h"
#include "data/heroes/LentHeroes.h"
#include "records/ModeMessages.h"
#include "server/Events.h"
#include "server/Profile.h"
#include "server/Quests.h"
#include "server/Rental.h"
#include "server/Rewards.h"

#include <algorithm>

// The dungeons of events. A player's record lists the rooms in their order: those behind him are completed, one is
// unlocked.

namespace Server {

namespace {

void GetDungeons(Call& call, const GetAvailableDungeonMessageRequest&, GetAvailableDungeonsResponse& reply) {
    for (const auto& link : call.Content.DungeonEvents)
        if (ZVK::IsAvailable(AvailabilityOf(call, link->EventId), call.Now))
            reply.DungeonEvents[link->EventId] = link->DungeonId;
}

std::shared_ptr<Shared::DungeonDataModel> FindDungeon(
    const Call& call, const std::string& eventId, Engine::DateTime now) {
    for (const auto& link : call.Content.DungeonEvents)
        if (link->EventId == eventId && ZVK::IsAvailable(AvailabilityOf(call, eventId), now))
            for (const auto& dungeon : call.Content.Dungeons)
                if (dungeon->DungeonId == link->DungeonId) return dungeon;
    throw Refusal{ErrorCodes::DungeonClosed, "This dungeon isn't open"};
}

// The rooms form one path, which is also their order in the table.
std::shared_ptr<Shared::PlayerDungeonEventDataModel> RunIn(
    Call& call, const std::string& eventId, const Shared::DungeonDataModel& dungeon, Engine::DateTime now) {
    Engine::DateTime begin = BeginningOf(call, eventId, now);
    auto& runs = call.Notes().Dungeons;
    auto run = std::ranges::find(runs, eventId, [](const DungeonRun& entry) { return entry.Player->EventId; });
    if (run == runs.end()) run = runs.insert(run, DungeonRun());
    if (!run->Player || run->OpenedAt != begin) {
        auto record = std::make_shared<Shared::PlayerDungeonEventDataModel>();
        record->PlayerId = call.PlayerId();
        record->EventId = eventId;
        if (run->Player) record->Formation = run->Player->Formation;
        *run = {begin, record};
    }
    // An update of the game may change the rooms of a dungeon that is open. What was done before the first new one
    // stays done.
    run->Player->DungeonId = dungeon.DungeonId;
    auto& rooms = run->Player->RoomProgressions;
    auto [changed, next] = std::ranges::mismatch(rooms, dungeon.Rooms, {},
        &Shared::PlayerDungeonRoomProgression::RoomId, [](const auto& room) { return room->RoomId; });
    rooms.erase(changed, rooms.end());
    for (; next != dungeon.Rooms.end(); ++next) rooms.push_back({.RoomId = (*next)->RoomId});
    auto isDone = [](const auto& room) { return room.Status == Shared::RoomProgressionStatus::Completed; };
    if (auto here = std::ranges::find_if_not(rooms, isDone); here != rooms.end())
        here->Status = Shared::RoomProgressionStatus::Unlocked;
    return run->Player;
}

void ReachRoom(Call& call, Shared::PlayerDataModel& player, size_t room) {
    Did<Shared::ReachDungeonFloorQuestItem>(
        call, player, 1, [room](const auto& task) { return task.Floor == static_cast<int32_t>(room + 1); });
}

void EnterDungeon(Call& call, const EnterDungeonMessage& body, EnterDungeonResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    reply.Dungeon = FindDungeon(call, body.EventId, call.Now);
    reply.PlayerDungeon = RunIn(call, body.EventId, *reply.Dungeon, call.Now);
    Did<Shared::EnterDungeonQuestItem>(call, player);
    if (reply.PlayerDungeon->RoomProgressions.front().Status == Shared::RoomProgressionStatus::Unlocked)
        ReachRoom(call, player, 0);
}

// The room in which the player stands, which must be the one that he tells of.
struct Standpoint {
    std::shared_ptr<Shared::PlayerDungeonEventDataModel> Record;
    const Shared::DungeonRoom* Room;
    size_t Place;
};
template <class Activity>
Standpoint FindRoom(Call& call, const std::string& eventId, const std::string& roomId, Engine::DateTime now) {
    auto dungeon = FindDungeon(call, eventId, now);
    auto record = RunIn(call, eventId, *dungeon, now);
    for (size_t i = 0; i < dungeon->Rooms.size(); ++i) {
        const Shared::DungeonRoom& room = *dungeon->Rooms[i];
        if (room.RoomId == roomId && ZVK::GetInfo<Activity>(room.Elements) &&
            record->RoomProgressions[i].Status == Shared::RoomProgressionStatus::Unlocked)
            return {record, &room, i};
    }
    throw Refusal{10952, "This isn't the player's next room"};
}

void CompleteRoom(
    Call& call, Shared::PlayerDataModel& player, const Standpoint& at, CompleteDungeonRoomResponse& reply) {
    auto& rooms = at.Record->RoomProgressions;
    rooms[at.Place].Status = Shared::RoomProgressionStatus::Completed;
    if (at.Place + 1 < rooms.size()) {
        rooms[at.Place + 1].Status = Shared::RoomProgressionStatus::Unlocked;
        ReachRoom(call, player, at.Place + 1);
    }
    auto rewards = ZVK::GetInfo<Shared::CompletionRewards>(at.Room->Elements);
    if (!rewards) return;
    for (const Shared::DungeonItemUpdate& item : rewards->DungeonRewards)
        at.Record->Inventory[item.DungeonItemId] += item.Amount;
    Shared::RewardDataModel gains;
    gains.Rewards = rewards->GameRewards;
    GiveAndTell(call, player, gains, reply);
}

void Answer(const Standpoint& at, CompleteDungeonRoomResponse& reply) {
    reply.DungeonId = at.Record->DungeonId;
    auto update = std::make_shared<PlayerDungeonUpdateAttachment>();
    update->PlayerDungeon = at.Record;
    reply.AddAttach(update);
}

// The hero's id of somebody who may stand in this room: the player's, a friend's, or one whom the room lends.
std::string FindFighter(const Call& call, const Shared::PlayerDataModel& player,
    const Shared::TeamPresetDataModel* team, const std::string& rosterId) {
    bool areOthersAllowed = true;
    if (team) {
        for (const auto& member : team->Members)
            if (member->MemberId == rosterId) return member->HeroId;
        areOthersAllowed = !ZVK::GetInfo<Shared::DisallowOwnPlayerHero>(team->Settings);
    }
    if (const Shared::PlayerBorrowedHeroItem* borrowed = FindBorrowed(call, rosterId))
        if (auto guest = ZVK::ToRosterData(rosterId, borrowed->Info)) return guest->HeroId;
    for (const auto& hero : player.Heroes.Heroes)
        if (hero->RosterId == rosterId && areOthersAllowed) return hero->HeroId;
    throw Refusal{10953, "This hero can't fight here"};
}

// Whether the room's rules keep this hero from fighting beside those others.
bool BreaksRule(const Call& call, const Shared::DungeonRoom& room, const std::string& heroId,
    const std::vector<std::string>& others) {
    const Shared::HeroDataModel* hero = call.Content.Hero(heroId);
    auto isBrokenBy = [&](const Shared::IFormationRestriction* rule) {
        bool isTwin = dynamic_cast<const Shared::IFormationNoDuplicatesRestriction*>(rule) &&
                      std::ranges::count(others, heroId) > 0;
        return isTwin || !hero || !Shared::Allows(*rule, hero->Class, hero->Faction, hero->Star);
    };
    return std::ranges::any_of(room.Elements, [&](const auto& element) {
        auto rule = dynamic_cast<const Shared::FormationRestrictionElement*>(element.get());
        return rule && std::ranges::any_of(rule->Unbundled(), isBrokenBy);
    });
}

// The battle itself can't be fought again, since its seed and casts aren't told.
void CheckParty(const Call& call, const Shared::PlayerDataModel& player, const Shared::DungeonRoom& room,
    const std::vector<std::string>& formation) {
    auto preset = ZVK::GetInfo<Shared::TeamPresetRoomElement>(room.Elements);
    std::vector<std::string> rosterIds, heroIds;
    for (const std::string& id : formation) {
        if (id.empty()) continue;
        std::string heroId = FindFighter(call, player, preset ? preset->TeamPreset.get() : nullptr, id);
        if (BreaksRule(call, room, heroId, heroIds)) throw Refusal{10954, "This party breaks the room's rule"};
        if (std::ranges::count(rosterIds, id)) throw Refusal{10953, "A hero can't stand in two places"};
        rosterIds.push_back(id);
        heroIds.push_back(heroId);
    }
    if (rosterIds.empty() || formation.size() > 6) throw Refusal{10953, "A party has one to six heroes"};
}

// Next time the player begins with those who are still there then. A guest, or a rule that kept a hero out, costs
// nobody the place that he had before.
void RememberParty(const Call& call, const Shared::PlayerDataModel& player, const Shared::DungeonRoom& room,
    std::vector<std::string>& remembered, std::vector<std::string> party) {
    auto heroIdOf = [&player](const std::string& rosterId) -> std::string {
        for (const auto& hero : player.Heroes.Heroes)
            if (hero->RosterId == rosterId) return hero->HeroId;
        return "";  // a guest, or nobody
    };
    bool hasTeam = ZVK::GetInfo<Shared::TeamPresetRoomElement>(room.Elements) != nullptr;
    party.resize(std::max(party.size(), remembered.size()));
    std::vector<std::string> foughtHeroIds;
    for (const std::string& rosterId : party) foughtHeroIds.push_back(heroIdOf(rosterId));
    for (size_t slot = 0; slot < remembered.size(); ++slot) {
        const std::string &before = remembered[slot], heroId = heroIdOf(before);
        bool isKeptOut = !heroId.empty() && (hasTeam || BreaksRule(call, room, heroId, foughtHeroIds));
        if (party[slot].empty() && isKeptOut && !std::ranges::count(party, before)) party[slot] = before;
    }
    remembered = ZVK::WithoutGuests(
        std::move(party), remembered, [&](const std::string& rosterId) { return !heroIdOf(rosterId).empty(); });
}

void FightInRoom(Call& call, const CompleteRoomBattleMessage& body, CompleteDungeonRoomResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    Engine::DateTime now = call.Now;
    if (!ZVK::IsAvailable(AvailabilityOf(call, body.EventId), now))
        now = now - Engine::TimeSpan::FromDays(1);  // who won on the last evening may tell it the next day
    Standpoint at = FindRoom<Shared::WinBattleCompletionActivity>(call, body.EventId, body.RoomId, now);
    CheckParty(call, player, *at.Room, body.Formation);
    RememberParty(call, player, *at.Room, at.Record->Formation, body.Formation);
    CountGuests(call, player, body.Formation, body.IsWin);
    if (body.IsWin) {
        CompleteRoom(call, player, at, reply);
        Did<Shared::WinDungeonBattleQuestItem>(call, player);
    } else {
        PutOffRating(call);
    }
    Answer(at, reply);
}

void OpenRoomChest(Call& call, const CompleteRoomOpenChestMessage& body, CompleteDungeonRoomResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    Standpoint at = FindRoom<Shared::OpenChestCompletionActivity>(call, body.EventId, body.RoomId, call.Now);
    CompleteRoom(call, player, at, reply);
    Answer(at, reply);
}

}  // namespace

void AddDungeon(Endpoints& endpoints) {
    endpoints.Add("DungeonGetAvailable", GetDungeons);
    endpoints.Add("DungeonEnter", EnterDungeon);
    endpoints.Add("DungeonRoomBattleComplete", FightInRoom);
    endpoints.Add("DungeonRoomOpenChest", OpenRoomChest);
}

}  // namespace Server
