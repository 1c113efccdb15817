#pragma once

#include "engine/Event.h"
#include "engine/Geometry.h"
#include "simulation/BattleRecord.h"
#include "simulation/Definitions.h"

#include <memory>
#include <vector>

namespace Engine {
class SceneObject;
}

// What the playback of a battle needs of the scene. Figures, effects, skills and camera stand behind it, so that the
// playback knows none of their classes, and a test can play battles on a stage of its own.

namespace ZVK::Battle {

using namespace Engine;

class BattleViewHeroState;
class FrontBattleInfo;
enum class GenericVFX;
struct IAnimationCommand;

// Something on screen that others wait for. When it is gone, nobody waits any longer: keep it as a `Ref`.
struct IAnimating {
    virtual ~IAnimating() = default;
    virtual bool DoneAnimating() const = 0;
};

// The figure of a hero. It also passes on what happens to the hero: `BattleViewHeroState` listens, and tells it in turn
// when to flinch, fall or stand up.
struct IBattleAvatar {
    virtual ~IBattleAvatar() = default;

    int Idx = -1;                                                   // its slot
    bool IsDeath = false;                                           // it lies on the ground, or is gone
    Event<int, int> OnTakesDamage, OnHealed, OnEnergyPointChanged;  // slot, amount
    Event<int> OnCastingSkill;                                      // slot
    void AvatarTakesDamage(int amount) { OnTakesDamage(Idx, amount); }
    void AvatarHealed(int amount) { OnHealed(Idx, amount); }
    void EnergyPointChange(int amount) { OnEnergyPointChanged(Idx, amount); }
    void CastSkill() { OnCastingSkill(Idx); }

    virtual void Hit() = 0;
    virtual void Die() = 0;      // once; does nothing when it is dead
    virtual void StandUp() = 0;  // after `Die`, when the hero lives again

    // The command is told of each hit and, once, of the end, also when the attack is cut short.
    virtual void DoAttack(std::shared_ptr<const IAnimationCommand> command) = 0;
    virtual void DoAttackEnd() = 0;

    virtual void OnPutBuff(BuffEffectType buff, const Skill::SkillFrontData* source) = 0;
    virtual void OnRemoveBuff(BuffEffectType buff, int amount) = 0;
    virtual std::vector<BuffEffectType> GetCrowdControlBuffApplied() const = 0;

    // What the hits of the running action have announced already.
    virtual const std::vector<BuffEffectType>& GetBuffInflictedOnHit() const = 0;
    virtual void AddBuffInflictedOnHit(const std::vector<BuffEffectType>& buffs) = 0;
    virtual void ResetBuffInflictedOnHit() = 0;

    virtual void ShowVFXOnAvatar(GenericVFX kind) = 0;
    virtual void RemoveVFXOnAvatar(GenericVFX kind) = 0;
    // Gives the effect that announces the synergy; null when there is none.
    virtual Ref<IAnimating> SynergyStart(
        BuffEffectType source, const std::vector<BuffEffectType>& synergyBuffs, Vector3 position) = 0;
};

struct IBattleStage {
    virtual ~IBattleStage() = default;

    // Makes the figures and connects the displays, which listen to the heroes' state before it tells its first values.
    virtual void Setup(const FrontBattleInfo& battleInfo, BattleViewHeroState& heroState) = 0;
    virtual bool IsReady() const = 0;  // every figure is there

    virtual IBattleAvatar* GetBattleAvatar(int slot) const = 0;   // null for an empty slot
    virtual Vector3 GetBattleAvatarPosition(int slot) const = 0;  // where the figure is now
    virtual SceneObject* GetCharacterParent(int slot) const = 0;  // the slot's own place

    // Effects that go by themselves.
    virtual void ShowVFX(GenericVFX kind, Vector3 position) = 0;
    virtual void ShowVFX(BattleIncidentType kind, int receiver) = 0;
    virtual void ShowSkillVFXTarget(const Skill::SkillFrontData& skill, int receiver) = 0;

    // A buff's icon with its text, for buffs that the floating texts don't know. Null when there is none either.
    virtual Ref<IAnimating> DisplayBuff(const Skill::BuffFrontData& buff, Vector3 position) = 0;
    virtual void DisplayPassiveSkillNotification(const Skill::SkillFrontData& skill, int ownerIdx) = 0;

    // The command is told of each hit and, once or more, of the end.
    virtual void StartSkillSequence(
        const BattleActionLog& actionLog, std::shared_ptr<const IAnimationCommand> command) = 0;
    virtual bool IsAnnouncingSkill() const = 0;  // the stage belongs to the caster
    virtual void ShakeCamera() = 0;
};

}  // namespace ZVK::Battle
