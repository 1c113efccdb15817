/*
 * Collects what a battle shows: skins by roster id and by slot, the stage behind the fight, and
 * short captions for combat power. Lookups of unknown skins yield an empty string, while unknown
 * stages are replaced by a random one.
 */
#include "battle/BattleVisuals.h"

#include "data/heroes/HeroFrontDetail.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include "foundation/DeviceCulture.h"

#include <algorithm>
#include <charconv>

namespace ZVK::Battle {

BattleZiviVisualInfo::BattleZiviVisualInfo(
    const Engine::Dictionary<std::string, std::shared_ptr<Hero::HeroFrontDetail>>& playerRoster) {
    for (const auto& [rosterId, hero] : playerRoster) AddRosterVisualAssetId(rosterId, hero->CurrentSkinVisualAssetId);
}

void BattleZiviVisualInfo::AddRosterVisualAssetId(const std::string& rosterId, std::string visualAssetId) {
    if (!rosterId.empty()) _ofRoster[rosterId] = std::move(visualAssetId);
}

void BattleZiviVisualInfo::AddParticipantVisualId(int participantIndex, std::string visualAssetId) {
    _ofSlots[participantIndex] = std::move(visualAssetId);
}

void BattleZiviVisualInfo::AddBattleParticipantVisualId(
    int participantIndex, const std::string& rosterId, const std::string& visualAssetId) {
    AddRosterVisualAssetId(rosterId, visualAssetId);
    AddParticipantVisualId(participantIndex, visualAssetId);
}

BattleBackgroundInfo::BattleBackgroundInfo(int background) {
    // Number 11 lies in a gap of the enum and has no name, so it is drawn anew just as 0 is. The
    // upper bound of the draw is 11, and the minimum keeps a result of exactly 11 from leaving the
    // range.
    if (background == 0 || Engine::NameOf(static_cast<StageName>(background)).empty())
        background = std::min(10, static_cast<int>(Engine::RandomBetween(1, 11)));
    BackgroundNo = Engine::Format("{:02}", background);
    BackgroundName = Engine::NameOf(static_cast<StageName>(background));
}

int ToBattleBackgroundIndex(std::string_view dungeonBattleBackground) {
    // The digits are expected at positions 6 and 7, so a shorter name such as "Stage_7" gives -1.
    if (dungeonBattleBackground.size() < 8) return -1;
    std::string_view digits = dungeonBattleBackground.substr(6, 2);
    int number = -1;
    auto [end, error] = std::from_chars(digits.begin(), digits.end(), number);
    // Both characters must be digits: "7x" parses as 7 but stops early, and so gives -1.
    return error == std::errc() && end == digits.end() ? number : -1;
}

std::string ToShortenedBattleCombatPower(int combatPower) {
    // 999 stays as it is, while 1000 becomes "1.0K".
    if (combatPower < 1000) return std::to_string(combatPower);
    return InDeviceCulture(Engine::Format("{:.1f}K", static_cast<float>(combatPower) / 1000));
}

}  // namespace ZVK::Battle
