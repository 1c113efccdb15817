#pragma once

#include "battle/view/AvatarAnimHandler.h"
#include "battle/view/Stage.h"

namespace Engine {
class Layouts;
}

namespace ZVK {
struct IHeroFrontLibrary;
class HeroSpriteManager;
}  // namespace ZVK
namespace ZVK::Hero {
struct HeroFrontData;
}
namespace ZVK::Shared {
enum class NPCType;
}

namespace ZVK::Battle {

class ActorLight;
class BattleAvatar;
class BattleBarManager;
class BattleUiHandler;
class CharacterDisplayView;
class FormationTapHandler;
class SkillTriggerHandler;
struct BattleViewSettings;
struct IBattleDataManager;

using OnAvatarCreated = Callback<int, const std::string&, BattleAvatar*>;  // the slot, the hero's id

// The hero on one place of the field: loads the figure, and passes on what the battle asks of it to the figure, to the
// hero's portrait and to its bars.
class BattleAvatar : public Component, public IBattleAvatar {
    COMPONENT(BattleAvatar, Component)
public:
    // Stands on the slot's place, and calls back when the figure is there. Without an asset id the hero wears its
    // default skin; where no figure can be had, a plain one stands in.
    void OnSpawned(int index, const std::string& assetId, const std::string& heroId, OnAvatarCreated onCreated);
    void InitBattle();
    void InitFormation(const std::string& selectionId, int partyIndex);  // before or after `OnSpawned`
    void InitFormationEnemy(int positionIndex);
    void InitParticipantType(Shared::NPCType participantType);

    std::string HeroId, SelectionId;
    Vector3 HealthBarOffset;
    float Size = 1;  // at rest; bosses are larger
    const Hero::HeroFrontData* HeroData() const;
    std::string HeroName() const;
    bool AnimatorIsReady() const { return static_cast<bool>(_handler); }
    AvatarAnimHandler* Handler() const { return _handler.get(); }

    void DoAttack(Command command) override;
    void DoAttackEnd() override;
    void Hit() override;
    void Die() override;
    void StandUp() override;

    void OnPutBuff(BuffEffectType buff, const SkillFrontData* source) override;
    void OnRemoveBuff(BuffEffectType buff, int amount) override;
    std::vector<BuffEffectType> GetAllBuffsApplied() const;
    std::vector<BuffEffectType> GetCrowdControlBuffApplied() const override;
    void ShowVFXOnAvatar(GenericVFX kind) override;
    void RemoveVFXOnAvatar(GenericVFX kind) override;
    void AddSkillVFXOnAvatar(const SkillFrontData& skill, SceneObject* effect);
    Ref<IAnimating> SynergyStart(
        BuffEffectType source, const std::vector<BuffEffectType>& synergyBuffs, Vector3 position) override;
    void SynergyEnd();

    void OnAvatarEnabled();
    void OnAvatarDisabled();
    void PlayOnAllySkillTransitionAnimation(OnAllySkillAnimationType animation, OnAllySkillTransitionType transition,
        Callback<> onDone, Callback<> onFailed);

    // For the staging of skills.
    void Test_MoveToPosition(bool isMovingForward, Vector3 finalPosition, Callback<> onDone);
    void Test_MoveToPositionDefault(Callback<> onDone);
    void Test_CastSkillStartAnimation();
    void SkillCastEnd();
    void Test_PlaySkill(const BattleActionLog& actionLog, Command command, Callback<> onSkillAnimationDone);
    void Test_CheckActionIncident(const BattleActionLog& actionLog, Command command, Callback<> onDone);
    void ResetBuffInflictedOnHit() override;
    void AddBuffInflictedOnHit(const std::vector<BuffEffectType>& buffs) override;
    const std::vector<BuffEffectType>& GetBuffInflictedOnHit() const override;

private:
    void LoadFallback();
    void OnLoaded(SceneObject* model);
    void Dress(SceneObject& model, const Hero::HeroFrontData& hero);
    bool IsShadow() const;
    void AddBox();
    void HangBossEffect();
    void CheckSynergies();                   // they last as long as the buffs that set them off
    CharacterDisplayView* Portrait() const;  // null for the opponent's side

    OnAvatarCreated _onCreated;
    Ref<AvatarAnimHandler> _handler;
    Ref<SkillTriggerHandler> _skillTrigger;
    Ref<FormationTapHandler> _tapHandler;
    Ref<SceneObject> _bossEffect;
    std::vector<BuffEffectType> _sourceSynergyBuffs;
    bool _isInBattle = false;
    Vector3 _miniBossScale{1.15f, 1.15f, 1.15f}, _bossScale{1.6f, 1.6f, 1.6f};
    Inject<IHeroFrontLibrary> _heroLibrary;
    Inject<HeroSpriteManager> _heroSprites;
    Inject<Layouts> _layouts;
    Inject<Pictures> _pictures;
    Inject<PositionMarker, Maybe> _positionMarker;
    Inject<BattleVfxManager, Maybe> _effects;
    Inject<BattleUiHandler, Maybe> _battleUi;
    Inject<BattleBarManager, Maybe> _bars;
    Inject<ActorLight, Maybe> _light;
    Inject<IBattleDataManager, Maybe> _battle;
    Inject<const BattleViewSettings, Maybe> _settings;
};

}  // namespace ZVK::Battle
