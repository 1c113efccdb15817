#pragma once

#include "battle/view/BattleViewTypes.h"
#include "engine/Component.h"

namespace Engine {
class Time;
class Tweens;
}  // namespace Engine

namespace ZVK::Battle {

using namespace Engine;

class AvatarAnimHandler;
class BattleVfxManager;
class VFXAnimationHandler;

// Beside the AvatarAnimHandler of each figure: what buffs, skills and synergies leave on it, and the pose that they
// force on it.
class AvatarEffects : public Component {
    COMPONENT(AvatarEffects, Component)
public:
    void AddBuffToAvatar(BuffEffectType buff, const SkillFrontData* source);
    void RemoveBuffFromAvatar(BuffEffectType buff);
    bool IsBuffActiveOnAvatar(BuffEffectType buff) const;
    std::vector<BuffEffectType> GetActiveBuffsOnCharacter() const;
    std::vector<BuffEffectType> GetCrowdControlBuff() const;  // each once
    std::vector<BuffEffectType> GetAllBuffsApplied() const;
    void ShowGenericVFXOnAvatar(GenericVFX kind);
    void RemoveGenericVFXOnAvatar(GenericVFX kind);
    void AddSkillVFXOnAvatar(const SkillFrontData& skill, SceneObject* effect);
    void RemoveSkillVFXOnAvatar(const SkillFrontData& skill);
    VFXAnimationHandler* SynergyStart();
    void SynergyStop();
    void SetVFXOnAvatarActiveState(bool isActive);
    void RemoveAllVFXOnAvatar();

    void TakePose();          // of the buff that holds it, if one does
    void OnAvatarDisabled();  // its place on the field is about to be hidden
    void OnAvatarEnabled();

private:
    void ResolveCCAnimationOnPut();
    void ResolveCCAnimationOnRemove();
    void LeavePose();
    SceneObject* SpawnOnAvatar(GenericVFX kind, float deactivateTime);

    Ref<AvatarAnimHandler> _figure;

    // One for each buff put, several may share the effect of the first.
    struct BuffOnAvatar {
        BuffEffectType Type;
        Ref<SceneObject> Effect;
    };
    struct SourceOfBuff {
        BuffEffectType Type;
        const SkillFrontData* Skill;
    };
    struct GenericOnAvatar {
        GenericVFX Kind;
        Ref<SceneObject> Effect;
    };
    struct SkillOnAvatar {
        const SkillFrontData* Skill;
        Ref<SceneObject> Effect;
    };
    std::vector<BuffOnAvatar> _buffs;
    std::vector<SourceOfBuff> _skillSources;  // of those whose skill has left an effect here
    std::vector<GenericOnAvatar> _genericEffects;
    std::vector<SkillOnAvatar> _skillEffects;
    Ref<SceneObject> _synergyIdle;
    BuffEffectType _crowdControl = BuffEffectType::Empty;  // whose pose it is in
    double _crowdControlSince = 0;
    int32_t _preDisabledState = 0;
    Callback<> _onEnabled;

    Inject<Tweens> _tweens;
    Inject<Time> _time;
    Inject<BattleVfxManager, Maybe> _effects;
};

}  // namespace ZVK::Battle
