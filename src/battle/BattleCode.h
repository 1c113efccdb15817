#pragma once

#include "battle/FrontBattleInfo.h"

#include <string>

// A battle's setup as a short text: the seed, who stands where at which level and, for the sides where it matters, what
// they wear and how their stats are multiplied. It is written to the log when a battle begins, and reported when one
// hangs; with it the battle can be fought again.

namespace ZVK::Battle {

// What a code tells of a slot. The id of an empty one is "000".
struct HeroInfo {
    std::string Id;
    int Level = 0;
    FrontBattleInfo::EquipmentSlots Equipments;
    HeroStatMultiplier Multiplier;
};

struct BattleCodeGenerator {
    static std::string EncodeFull(const FrontBattleInfo& info);
    // False for what isn't a code.
    static bool DecodeFull(std::string_view battleCode, std::vector<HeroInfo>& infos, int& battleSeed);
    // Flags of what the code holds; 0 and 1 for the two oldest forms, -1 for what isn't a code.
    static int GetVersion(std::string_view battleCode);
    static bool IsValid(std::string_view code) { return GetVersion(code) >= 0; }
};

}  // namespace ZVK::Battle
