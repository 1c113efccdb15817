#pragma once

#include "battle/view/AnimationCommand.h"
#include "battle/view/BattleViewTypes.h"
#include "battle/view/IncidentViewers.h"
#include "engine/Component.h"

namespace Engine {
class Tweens;
}

namespace ZVK::Battle {

class BattleAvatarManager;
class BattleIncidentsManager;
class BattlePlayer;
class BattlePlayerTimer;
class PositionMarker;
class SkillEffects;

// On every figure in a battle: plays the main animation of its skills, and afterwards shows what the hits themselves
// did not: buffs, passive skills, energy, and the reactions that the skill set off.
class SkillTriggerHandler : public Component {
    COMPONENT(SkillTriggerHandler, Component)
public:
    void Test_StartSkillAnimation(const BattleActionLog& actionLog, Command command, Callback<> onSkillAnimationDone);
    // Whoever dies of a reaction to its own skill has ended its action: the command is told so at once.
    void Test_CheckActionIncidents(const BattleActionLog& actionLog, Command command, Callback<> onDone);

    // Buffs that a hit has already announced on this figure.
    void ResetBuffInflictedOnHitList() { _buffInflictedOnhit.clear(); }
    void AddBuffInflictedOnHit(const std::vector<BuffEffectType>& buffs);
    const std::vector<BuffEffectType>& GetBuffInflictedOnHit() const { return _buffInflictedOnhit; }

protected:
    void OnDestroy() override;

private:
    // What the effects that a skill names for itself need, one after the other.
    using Step = std::function<void(Callback<> done)>;
    void PlaySteps(std::shared_ptr<std::vector<Step>> steps, size_t next, Callback<> done);
    std::vector<Step> GetOldAnimSteps(
        const BattleActionLog& actionLog, const Command& command, const SkillFrontData& skill);

    // One look through the incidents of a skill.
    struct Check {
        const BattleActionLog* Action;
        Command Done;
        Playback Shown;
    };
    using Buffs = std::vector<std::pair<const BuffFrontData*, std::vector<int>>>;  // with their receivers
    Routine CheckActionIncidents(std::shared_ptr<Check> check, Callback<> onDone);
    Routine CheckIncidentReaction(std::shared_ptr<Check> check, const BattleIncident* source);
    void StartCheckOfNested(const Check& check, const BattleIncident& source);
    void ApplyValues(const Incidents& incidents);
    Routine ShowBuffs(Buffs buffs);
    void ShowLink(Check& check, const ShownLink& shown, Buffs& buffs);
    // Routines don't run on the figure, which may be hidden while they wait.
    void Run(Routine routine);

    Inject<SkillEffects> _skillEffects;
    Inject<PositionMarker> _positionMarker;
    Inject<BattleAvatarManager> _avatars;
    Inject<BattleIncidentsManager> _incidents;
    Inject<BattlePlayer> _battlePlayer;
    Inject<BattlePlayerTimer> _timer;
    Inject<SkillDataLibrary> _skills;
    Inject<RoutineRunner> _runner;
    Inject<Tweens> _tweens;
    std::vector<RoutineId> _running;
    std::vector<BuffEffectType> _buffInflictedOnhit;
};

}  // namespace ZVK::Battle
