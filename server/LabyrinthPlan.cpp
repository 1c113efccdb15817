#include "server/LabyrinthPlan.h"

#include "server/FightClubOpponents.h"
#include "server/Heroes.h"
#include "server/Judge.h"

#include <algorithm>
#include <random>

namespace Server {

using Shared::LabyrinthRoom;
using Shared::LabyrinthRoomType;

namespace {

constexpr int FloorCount = 3, FewestRooms = 6, MostRooms = 8, MostDoors = 3;
constexpr Engine::TimeSpan LabyrinthLasts = Engine::TimeSpan::FromDays(2), ShiftsAt = Engine::TimeSpan::FromHours(21);

// From 0 up to `count`, the same everywhere.
struct Dice {
    std::mt19937 Source;
    int operator()(size_t count) { return static_cast<int>(Source() % count); }
};

struct Builder {
    const Tables& Content;
    Dice Throw;
    int32_t Level = 1;  // of the next room's battles
    std::vector<LabyrinthRoom> Doors;

    Shared::RewardDataModel DrawReward(int32_t floor, LabyrinthRoomType type) {
        std::vector<const Shared::LabyrinthRewardModel*> possible;
        for (const auto& row : Content.LabyrinthRewards)
            if (row->Floor == floor + 1 && row->Type == type) possible.push_back(row.get());
        return possible.empty() ? Shared::RewardDataModel()
                                : possible[static_cast<size_t>(Throw(possible.size()))]->Reward;
    }
    void AddRoom(int32_t floor, int32_t room, std::vector<LabyrinthRoom> doors) {
        static constexpr int numbers[][MostDoors] = {{1}, {0, 2}, {0, 1, 2}};
        for (size_t i = doors.size(); i > 1; --i) std::swap(doors[i - 1], doors[static_cast<size_t>(Throw(i))]);
        for (size_t i = 0; i < doors.size(); ++i) {
            doors[i].RoomNo = room + 1;
            doors[i].DoorNo = numbers[doors.size() - 1][i];
            doors[i].Reward = DrawReward(floor, doors[i].RoomType);
            Doors.push_back(doors[i]);
        }
    }
    // A level more for each room. The boss's is no other door's, since by it he is known.
    std::vector<LabyrinthRoom> BuildFloor(int32_t floor) {
        using enum LabyrinthRoomType;
        Doors.clear();
        const int fights = FewestRooms + Throw(MostRooms - FewestRooms + 1) - 2;
        const int32_t boss = Level + fights + 1;
        std::vector<std::vector<LabyrinthRoom>> rooms(static_cast<size_t>(fights));
        for (int room = 0; room < fights; ++room)
            rooms[static_cast<size_t>(room)] = {{.RoomType = Battle, .Value = Level + room}};
        for (LabyrinthRoomType type : {Heal, Resurrect, Event, Challenge}) {
            size_t room;
            do {  // nobody is wounded at the first door
                int first = type == Heal || type == Resurrect ? 1 : 0;
                room = static_cast<size_t>(first + Throw(static_cast<size_t>(fights - first)));
            } while (rooms[room].size() == MostDoors);
            int32_t level = rooms[room].front().Value;
            rooms[room].push_back(
                {.RoomType = type, .Value = type == Challenge ? std::min(level + 1 + Throw(3), boss - 1) : 0});
        }
        for (int room = 0; room < fights; ++room) {
            auto& doors = rooms[static_cast<size_t>(room)];
            if (doors.size() == 1) doors.push_back({.RoomType = Battle, .Value = doors.front().Value + Throw(2)});
            AddRoom(floor, room, doors);
        }
        AddRoom(floor, fights, {{.RoomType = BossBattle, .Value = boss}});
        AddRoom(floor, fights + 1, {{.RoomType = Stairs}});
        Level = boss + 1;
        return Doors;
    }
};

// By how much of the party's strength a door is held, and by how many. Doors grow by a level a room, but the explorer
// only by his battles: who also rests and opens chests still gets through with about one elixir.
struct Guard {
    int Count;
    double Strength;
};
Guard GuardOf(LabyrinthRoomType type, int32_t floor) {
    switch (type) {
        case LabyrinthRoomType::BossBattle: return {4 + std::min(floor, 2), 0.72 - 0.06 * floor};
        case LabyrinthRoomType::Challenge: return {4 + std::min(floor, 1), 0.7 - 0.04 * floor};
        default: return {3 + std::min(floor, 2), 0.62 - 0.04 * floor};
    }
}

// The level at which a hero comes nearest to that rating, from below. At some levels no hero is as weak, or as strong.
struct Fit {
    int32_t Level;
    bool IsNear;
};
Fit LevelFor(const Call& call, const Shared::HeroDataModel& hero, double rating) {
    auto at = [&](int32_t level) {
        auto possession = std::make_shared<Shared::HeroPossession>();
        possession->HeroId = hero.HeroId;
        possession->Level = level;
        return call.Battles.Rating({{possession}, {}});
    };
    int32_t low = 1, high = ZVK::Battle::MaxLevel(hero.Star);
    if (at(low) > rating) return {low, false};
    if (at(high) < rating) return {high, false};
    while (low < high) {
        int32_t middle = (low + high + 1) / 2;
        if (at(middle) <= rating)
            low = middle;
        else
            high = middle - 1;
    }
    return {low, true};
}

}  // namespace

std::shared_ptr<Shared::LabyrinthModel> PresentLabyrinth(const Call& call) {
    int64_t number = (call.Now.Ticks - ShiftsAt.Ticks) / LabyrinthLasts.Ticks;
    auto labyrinth = std::make_shared<Shared::LabyrinthModel>();
    labyrinth->LabyrinthId = "labyrinth-" + std::to_string(number);
    labyrinth->IsActive = true;
    labyrinth->StartTime = {number * LabyrinthLasts.Ticks + ShiftsAt.Ticks};
    labyrinth->ResetTime = labyrinth->StartTime + LabyrinthLasts;
    Builder builder{call.Content, {std::mt19937(static_cast<uint32_t>(number))}};
    for (int32_t floor = 0; floor < FloorCount; ++floor) labyrinth->Floors.push_back(builder.BuildFloor(floor));
    return labyrinth;
}

std::vector<LabyrinthRoom> DoorsOf(const Shared::LabyrinthModel& labyrinth, int32_t floor, int32_t room) {
    std::vector<LabyrinthRoom> doors;
    if (floor >= 0 && static_cast<size_t>(floor) < labyrinth.Floors.size())
        for (const LabyrinthRoom& door : labyrinth.Floors[static_cast<size_t>(floor)])
            if (door.RoomNo == room + 1) doors.push_back(door);
    return doors;
}

bool IsFoughtFor(LabyrinthRoomType type) {
    using enum LabyrinthRoomType;
    return type == Battle || type == BossBattle || type == Challenge;
}

int32_t RatingOf(const Call& call, const Shared::PlayerDataModel& player, const std::string& rosterId) {
    return call.Battles.Rating(TeamOf(call, player, {rosterId}));
}

std::vector<Shared::LabyrinthEnemies> MeetEnemies(const Call& call, const Shared::PlayerDataModel& player,
    const Shared::LabyrinthModel& labyrinth, int32_t floor, int32_t room) {
    std::vector<Shared::LabyrinthEnemies> behind;
    double best = 0;
    for (const LabyrinthRoom& door : DoorsOf(labyrinth, floor, room)) {
        if (!IsFoughtFor(door.RoomType)) continue;
        if (best == 0) {
            std::vector<int> ratings;
            for (const auto& hero : player.Heroes.Heroes) ratings.push_back(RatingOf(call, player, hero->RosterId));
            best = ZVK::Battle::CalculateRating(ratings) / 6.0;
        }
        Dice dice{std::mt19937(static_cast<uint32_t>(labyrinth.StartTime.UnixSeconds() / 3600) * 1000 +
                               static_cast<uint32_t>(floor * 100 + room * 10 + door.DoorNo))};
        auto heroes = call.Content.Heroes;
        std::erase_if(heroes, [](const auto& hero) { return !CanBeDrawn(*hero); });
        const Guard guard = GuardOf(door.RoomType, floor);
        Shared::LabyrinthEnemies enemies{.DoorNo = door.DoorNo};
        for (int place = 0; place < 6; ++place) {
            auto nobody = enemies.Enemies.emplace_back(std::make_shared<Shared::HeroNPCWithRatio>());
            nobody->HeroId = "0";
        }
        for (int i = 0; i < guard.Count && !heroes.empty();) {
            auto next = heroes.begin() + dice(heroes.size());
            const bool isBoss = i == 0 && door.RoomType == LabyrinthRoomType::BossBattle;
            const Fit fit = LevelFor(call, **next, best * guard.Strength * (isBoss ? 1.3 : 1));
            // When there are no others, the last ones come as they are.
            if (fit.IsNear || static_cast<int>(heroes.size()) <= guard.Count - i) {
                static constexpr size_t places[] = {1, 4, 0, 2, 3, 5};
                Shared::HeroNPCWithRatio& enemy = *enemies.Enemies[places[i++]];
                enemy.HeroId = (*next)->HeroId;
                enemy.Level = fit.Level;
                enemy.HealthModifier = enemy.AttackModifier = enemy.HealthRatio = 1;
                enemy.EnergyRatio = 0.5f;
                if (isBoss) enemy.Type = Shared::NPCType::Boss;
            }
            heroes.erase(next);
        }
        behind.push_back(enemies);
    }
    return behind;
}

}  // namespace Server
