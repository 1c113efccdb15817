#pragma once

#include "engine/Container.h"
#include "engine/DateTime.h"
#include "records/HeroDefinitions.h"
#include "records/Labyrinth.h"

#include <optional>

namespace Engine {
class Settings;
}

namespace ZVK {

using namespace Engine;

class GameClock;
class PlayerDataManager;
struct IHeroFrontLibrary;
namespace Dungeon {
class DungeonDataManager;
}
namespace Hero {
class FrontDetailBuilder;
}

namespace TowerDataConstant {
inline constexpr char Water[] = "element_water_base", Moon[] = "element_moon_base", Hotel[] = "custom_hotel_base";
inline constexpr char StandardTowerButton[] = "standard_tower_button";  // where its lesson points
}  // namespace TowerDataConstant

namespace TowerExtensions {
// In whose colours a tower stands.
constexpr Hero::FactionType StyleToFactionType(std::string_view style) {
    return style == TowerDataConstant::Moon ? Hero::FactionType::Moon : Hero::FactionType::Water;
}
}  // namespace TowerExtensions

// What a tower may want otherwise than the floor view has it.
struct CustomTowerConstant {
    float CustomFloorClampBottomYPosition = 0.275f;  // where the lowest floor stops, as a part of the screen's height
};

// A tower as its scene shows it: floors with numbers from 1, one of them the player's next. What derives from it fills
// it anew whenever the player has come further. Indices count from 0.
class BaseTowerDataManager : public Service {
public:
    using Floor = std::shared_ptr<const Shared::TowerModel>;
    using Enemies = std::vector<std::shared_ptr<Shared::HeroTowerNPC>>;
    using Rewards = std::vector<std::shared_ptr<Shared::RewardItem>>;

    Floor GetFloorData(int floorNumber) const;  // null, with an error in the log, for one that doesn't exist
    bool IsChestFloor(int floorNumber) const { return IsChestFloor(GetFloorData(floorNumber).get()); }
    static bool IsChestFloor(const Shared::TowerModel* floor) {
        return floor && floor->Type == Shared::TowerType::Event;
    }
    // The one up to which the view scrolls; -1 when there is none. Those right above the player don't count.
    int GetNearestChestFloorNumber() const;

    Enemies GetEnemiesOnFloor(int floorNumber) const;
    int GetEnemiesCombatPoint(const Enemies& enemies) const;
    // Who stands in the floor's window, or null.
    const Hero::HeroFrontData* GetBossHeroDataOnFloor(int floorNumber) const;
    Rewards GetCurrentFloorRewards() const { return GetRewardsOnFloor(CurrentFloorNumber()); }
    Rewards GetRewardsOnFloor(int floorNumber) const;
    // Credits what the current floor gives, once.
    virtual void ClaimRewards();
    int GetBattleStage() const;

    // For the list of places: whether the player stood at the top when he was last seen there, on this device. In a
    // dungeon that counts until it closes.
    static constexpr char StandardTower[] = "StandardTower";
    bool WasCompleted(std::string_view place) const;

    int CurrentFloorNumber() const { return CurrentFloorIndex + 1; }
    int PreviousFloorIndex() const { return CurrentFloorIndex - 1; }
    int PreviousFloorNumber() const { return CurrentFloorIndex; }
    int MaximumFloorNumber() const { return MaximumFloorIndex + 1; }

    std::optional<ZVK::CustomTowerConstant> CustomTowerConstant;
    int CurrentFloorIndex = -1;
    bool TowerIsCompleted = false;  // then the last floor is the current one
    int MaximumFloorIndex = 30;
    int NearestChestNumber = 0;
    std::string EventName;  // the tower's name
    Rewards CurrentRewards;
    std::string UniversalTowerSytle;
    int CustomBattleStage = -1;  // above 0, it goes before the style's

protected:
    void RememberCompletion(std::string_view place, std::optional<TimeSpan> timeLeft) const;

    std::vector<Floor> _towerFloorList;

    Inject<PlayerDataManager> _playerDataManager;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<Dungeon::DungeonDataManager> _dungeonDataManager;
    Inject<Hero::FrontDetailBuilder> _frontDetailBuilder;
    Inject<GameClock> _clock;
    Inject<Settings> _settings;
};

// Null for a free place among enemies.
const Shared::HeroTowerNPC* SomebodyAt(const std::shared_ptr<Shared::HeroTowerNPC>& place);

}  // namespace ZVK
