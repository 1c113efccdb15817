#pragma once

#include "battle/view/BattleModes.h"
#include "engine/Container.h"
#include "engine/Dictionary.h"
#include "records/ModeMessages.h"

#include <map>
#include <optional>
#include <set>

namespace ZVK {

class GameClock;

using namespace Engine;
using namespace HttpRequest;

class LabyrinthController;
struct LabyrinthRequestManager;
class PlayerDataManager;
class SignalManager;
namespace Battle {
struct BattleSettings;
}
namespace Hero {
class FrontDetailBuilder;
}

// Where the player stands in the labyrinth, what waits behind the doors there, and how its heroes are. Everything is
// worked out anew from each record that the server sends. Floors and rooms count from 0, as doors do.
//
// Behind a door that was opened, something may still be to do. In front of a battle the player stays in the room of the
// door; a fountain, an event and the stairs already show him in the room behind it.
//
// Both records are null until the controller has loaded them.
class LabyrinthDataManager : public Service, public IInitializable, public Battle::ILabyrinthParty {
public:
    using Reward = std::optional<Shared::RewardDataModel>;
    using Enemies = std::vector<std::shared_ptr<Shared::HeroNPCWithRatio>>;

    void Initialize() override;

    // ---- What the server answered
    void SetLabyrinthData(const LabyrinthDataResponse& dataResponse, LabyrinthController& labyrinthController);
    void NoteLabyrinth(const LabyrinthDataResponse& dataResponse);  // from outside: asks for nothing more
    void OpenDoor(const LabyrinthOpenDoorResponse& reply) { Take(reply.PlayerData); }
    void Battle(const LabyrinthBattleResponse& reply);
    void Heal(const LabyrinthHealResponse& reply) { Take(reply.PlayerData); }
    void Resurrect(const LabyrinthResurrectResponse& reply) { Take(reply.PlayerData); }
    void Event(const LabyrinthEventResponse& reply) { TakeWithReward(reply.PlayerData); }
    void Advance(const LabyrinthAdvanceResponse& reply) { TakeWithReward(reply.PlayerData); }
    void Elixir(const LabyrinthDataResponse& reply);
    void UpdateLabyrinthData();  // from the player's record

    // ---- The way
    TimeSpan LabyrinthTimeLeft() const;  // zero or below when this labyrinth is over
    std::vector<Shared::LabyrinthRoom> GetDoorsInRoom(int floorIndex, int roomIndex) const;
    Shared::LabyrinthRoomType GetRoomType(int floorIndex, int roomIndex, int doorIndex) const;
    // The door chosen last for 1, the one before it for 2; -1 when there is none.
    int GetLastXDoorIndex(int xValue) const;
    int GetMaxRoomIndex(int floorIndex) const;
    const Shared::LabyrinthRoom* GetCurrentRoomDoor(int doorIndex) const;  // until the next reply; may be null
    Shared::LabyrinthRoomType GetCurrentRoomDoorType(int doorIndex) const;
    bool IsBossDoor(int doorValue) const;
    std::vector<int> GetBossRoomIndex(int floorIndex) const;
    int GetStairRoomIndex(int floorIndex) const;  // -1 beyond the last floor

    // ---- Heroes and enemies
    Enemies GetEnemiesInDoor(int doorIndex) const;                  // empty when nobody is there
    static bool IsWaiting(const Shared::HeroNPCWithRatio* enemy) {  // and no free place, nor fallen
        return enemy && Shared::IsSomebody(enemy->HeroId) && enemy->HealthRatio > 0;
    }
    ZVK::Battle::HeroInfoModifier GetHeroCondition(std::string_view rosterId) const override;
    EnemyConditions GetEnemyConditions() const override;
    int ExplorerLevel() const override;
    // By how much an explorer's heroes are stronger: as a factor, or in whole percent (100 for level 0).
    static float GetStatBoost(int level, bool returnInPercentage);
    int GetEnemiesCombatPoint(const Enemies& enemies, int doorLevel) const;
    int GetElixirCount() const;
    // Answers whether the heroes have got it. The bag is right also when whoever asked has gone by then.
    void DrinkElixir(Callback<bool> done);
    bool IsRefusalTold = false;  // of the last elixir, by a popup of its own

    // ---- Rewards
    // What lies behind a door of the room, which `CurrentReward` keeps then. Always answers; without a value when it
    // can't be found.
    void GetDoorReward(int doorIndex, Callback<const Reward&> onRewardFound, int tryCount = 0);
    // After the server has given it: credits `CurrentReward`, once. Also the scene's end does so.
    void ClaimReward(Callback<> onRewardClaimed);
    void ProcessBattleReward(bool isWin, Callback<> onRewardClaimed);

    std::shared_ptr<Shared::LabyrinthModel> LabyrinthModel;
    std::shared_ptr<Shared::LabyrinthPlayerModel> LabyrinthPlayerModel;
    int CurrentFloorIndex = 0, CurrentRoomIndex = 0;  // one ahead of the record behind a door that isn't a battle's
    std::vector<Shared::LabyrinthRoom> CurrentRoomDoors;
    Shared::LabyrinthRoomType CurrentRoomType = Shared::LabyrinthRoomType::None;
    Dictionary<int, Shared::RewardDataModel> CurrentRoomRewards;  // by door
    Reward CurrentReward;
    bool HasUnfinishedBusiness = false;
    int UnfinishedDoorIndex = -1;  // only that of a battle
    Shared::LabyrinthRoomType UnfinishedRoomType = Shared::LabyrinthRoomType::None;
    int ExplorerLevelBeforeBattle = 0, PlayerRateBeforeBattle = 0;  // the latter in percent
    int MaxFloorIndex = 0, MaxRoomIndex = 0;
    bool IsUpdatingData = false;  // taps in the scene wait
    static constexpr char ElixirId[] = "ELX";

private:
    // The room whose doors `CurrentRoomRewards` tells of. Rooms have numbers from 1 there.
    struct Place {
        std::string LabyrinthId;
        int Floor = -1, RoomNumber = 0;
        bool operator==(const Place&) const = default;
    };

    void Take(std::shared_ptr<Shared::LabyrinthPlayerModel> player);
    void TakeWithReward(std::shared_ptr<Shared::LabyrinthPlayerModel> player);
    void SetLabyrinthLayoutData();
    void SetCurrentRoomRewards(Callback<> then);
    void GetRoomRewards();
    void FindReward(const Place& place, int doorIndex, const Callback<const Reward&>& onRewardFound, int tryCount);

    Place _rewardPlace;
    std::vector<Callback<>> _waiting;  // for the rewards of that room
    bool _isFetching = false;
    bool _isRewardDue = false;                   // given by the server, and not credited here yet
    LabyrinthController* _controller = nullptr;  // a service of the application, too
    std::vector<int> _floorMaxRoomIndexList, _bossDoorValueList;
    std::map<int, std::set<int>> _bossRoomIndexDict;

    Inject<SignalManager> _signalManager;
    Inject<LabyrinthRequestManager> _requests;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<const ZVK::Battle::BattleSettings> _battleSettings;
    Inject<Hero::FrontDetailBuilder> _frontDetailBuilder;
    Inject<GameClock> _clock;
};

}  // namespace ZVK
