#pragma once

#include "foundation/ActivitySignals.h"
#include "integrations/analytics/Economy.h"
#include "simulation/BattleConfirmResult.h"
#include "simulation/Slots.h"

#include <array>

namespace ZVK {

// ---- For the analytics

struct BattleStartedSignal : ISignal {
    BattleStartedSignal(std::string battleSessionId, Battle::BattleType battleType)
        : BattleSessionId(std::move(battleSessionId)), BattleType(battleType) {}
    std::string BattleSessionId;
    Battle::BattleType BattleType;
};

struct BattleFinishedSignal : ISignal {
    std::string BattleSessionId;
    bool IsBattleWon = false;
    Battle::BattleType BattleType{};
    float Duration = 0;  // in seconds
    // By slot: the hero's name and rarity, such as "Ember5"; empty without one.
    std::array<std::string, Battle::SideSize> Formations;
    int TotalRating = 0;
};

// A reward of a won battle.
EARNED_SIGNAL(BattleCampaignRewardAnalyticSignal, "Campaign");
EARNED_SIGNAL(BattleTowerRewardAnalyticSignal, "Tower");
EARNED_SIGNAL(BattleDungeonRewardAnalyticSignal, "Dungeon");

// ---- The player leaves the battle, or the defeat screen

struct BackFromBattleSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_ButtonCancel"; }
};

// ---- Steps of the tutorial wait for these

#define SOUNDING_ACTIVITY(Signal, Action, Sound)                                                                       \
    struct Signal : ActivitySignal {                                                                                   \
        explicit Signal(std::string label = {}) : ActivitySignal(ActionType::Action, std::move(label)) {}              \
        std::string_view SoundName() const override { return Sound; }                                                  \
    }
SOUNDING_ACTIVITY(ZiviEnergyFullSignal, ZiviEnergyFilled, "SFX_Skill_Ready");                   // the hero's id
SOUNDING_ACTIVITY(ZiviReadyActiveSkillSignal, ZiviSkillActiveCharging, "SFX_Skill_Activated");  // the hero's id
SOUNDING_ACTIVITY(ZiviCastActiveSkillSignal, ZiviCastSkill, "SFX_Skill_Casted");                // the skill's id
ACTIVITY(ZiviPassiveSkillSignal, ZiviPassiveSkill);  // the skill's id or name

}  // namespace ZVK
