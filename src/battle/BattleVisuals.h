#pragma once

#include "engine/Dictionary.h"
#include "engine/Record.h"

#include <memory>
#include <set>

namespace ZVK::Hero {
class HeroFrontDetail;
}

// What a battle looks like: its heroes and the place where it is fought.

namespace ZVK::Battle {

// The asset ids of the skins, by roster id and by slot of the battlefield, empty when there is none; and who is only a
// hero's shadow.
class BattleZiviVisualInfo {
public:
    BattleZiviVisualInfo() = default;
    explicit BattleZiviVisualInfo(
        const Engine::Dictionary<std::string, std::shared_ptr<Hero::HeroFrontDetail>>& playerRoster);

    void AddRosterVisualAssetId(const std::string& rosterId, std::string visualAssetId);
    void AddParticipantVisualId(int participantIndex, std::string visualAssetId);
    void AddBattleParticipantVisualId(
        int participantIndex, const std::string& rosterId, const std::string& visualAssetId);

    std::string GetZiviRosterVisualId(std::string_view rosterId) const { return _ofRoster.ValueOr(rosterId, {}); }
    std::string GetParticipantVisualId(int participantIndex) const { return _ofSlots.ValueOr(participantIndex, {}); }

    void AddShadow(int participantIndex) { _shadows.insert(participantIndex); }
    bool IsShadow(int participantIndex) const { return _shadows.contains(participantIndex); }

private:
    Engine::Dictionary<std::string, std::string> _ofRoster;
    Engine::Dictionary<int, std::string> _ofSlots;
    std::set<int> _shadows;
};

enum class StageName {
    None,
    Tunnel,
    Building,
    Graveyard,
    Corridor,
    Rooftop,
    GraveyardCupu,
    TowerWater,
    TowerFire,
    TowerMoon,
    ZiviWorld,
    Arena = 12,
    Labyrinth,
    TunnelDay,
    TunnelSunset,
    BlokM
};
ENUM_NAMES(StageName, None, Tunnel, Building, Graveyard, Corridor, Rooftop, GraveyardCupu, TowerWater, TowerFire,
    TowerMoon, ZiviWorld, Arena, Labyrinth, TunnelDay, TunnelSunset, BlokM)

struct BattleBackgroundInfo {
    // None, and numbers that no stage has, give one of the first ten at random.
    explicit BattleBackgroundInfo(StageName stage) : BattleBackgroundInfo(static_cast<int>(stage)) {}
    explicit BattleBackgroundInfo(int background);

    std::string BackgroundNo;    // such as "07"
    std::string BackgroundName;  // of the stage
};

// The number in a background's name as the server gives it, such as "Stage_07"; -1 when there is none.
int ToBattleBackgroundIndex(std::string_view dungeonBattleBackground);

// For captions: 999, 12.3K.
std::string ToShortenedBattleCombatPower(int combatPower);

}  // namespace ZVK::Battle
