#pragma once

#include "battle/view/AnimationCommand.h"
#include "battle/view/PositionMarker.h"
#include "simulation/BattleRecord.h"

namespace ZVK::Battle {

struct IBattleDataManager;
class BattleVfxManager;
class BuffDataLibrary;
class SkillDataLibrary;

// Places the effects of skills on the field, and knows which of them count.
class SkillEffects : public Component {
    COMPONENT(SkillEffects, Component)
public:
    void Init(const PositionMarker::BattleAvatars& avatars) { _battleAvatars = avatars; }

    // Each calls back when the effect that counts has ended; at once when there is none.
    void DisplaySkillVFXCaster(Command command, BattleAvatar& caster, const std::string& effect, Callback<> onDone);
    void DisplaySkillVFXTarget(Command command, const SkillFrontData& skill, int casterSlot,
        const std::vector<int>& targets, const std::string& effect, bool isTiedToReceiver, Callback<> onDone);
    void DisplaySkillVFX2(Command command, int casterSlot, const std::string& effect, Callback<> onDone);
    // One effect set. Where nothing comes of it, whoever waits is answered at once.
    void Test_SpawnVFXSetData(const Skill::SkillVFXSetData& set, const BattleActionLog& actionLog, Command command,
        Callback<> onWaitedAnimationDone);

private:
    SceneObject* Spawn(const std::string& effect, Vector3 position, float lifetime, bool isMirrored);
    void Setup(SceneObject& effect, const Skill::SkillVFXSetData* set, Command command, bool isCountedOnHit,
        Callback<> onDone);
    std::vector<int> GetSkillReceiverIndexes(
        const BattleActionLog& actionLog, const Skill::IncidentVFXCustomSettings& settings) const;

    PositionMarker::BattleAvatars _battleAvatars;
    Inject<IBattleDataManager> _battleManager;
    Inject<SkillDataLibrary> _skills;
    Inject<BuffDataLibrary> _buffs;
    Inject<PositionMarker> _positionMarker;
    Inject<BattleVfxManager> _effects;
};

}  // namespace ZVK::Battle
