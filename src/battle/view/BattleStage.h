#pragma once

#include "battle/view/Stage.h"
#include "engine/Component.h"

namespace ZVK::Battle {

class BattleAvatarManager;
class BattleBarManager;
class BattleBuffManager;
class BattleCameraHandler;
class BattleUiHandler;
class BattleVfxManager;
class PositionMarker;
class SkillDisplayManager;
class SkillEffects;
class SkillSequenceManager;
class TurnDisplayHandler;

// The scene "Battle" as the playback sees it.
class BattleStage : public Service, public IBattleStage {
public:
    void Setup(const FrontBattleInfo& battleInfo, BattleViewHeroState& heroState) override;
    bool IsReady() const override;

    IBattleAvatar* GetBattleAvatar(int slot) const override;
    Vector3 GetBattleAvatarPosition(int slot) const override;
    SceneObject* GetCharacterParent(int slot) const override;

    void ShowVFX(GenericVFX kind, Vector3 position) override;
    void ShowVFX(BattleIncidentType kind, int receiver) override;
    void ShowSkillVFXTarget(const Skill::SkillFrontData& skill, int receiver) override;

    Ref<IAnimating> DisplayBuff(const Skill::BuffFrontData& buff, Vector3 position) override;
    void DisplayPassiveSkillNotification(const Skill::SkillFrontData& skill, int ownerIdx) override;

    void StartSkillSequence(
        const BattleActionLog& actionLog, std::shared_ptr<const IAnimationCommand> command) override;
    bool IsAnnouncingSkill() const override;
    void ShakeCamera() override;

private:
    Inject<BattleAvatarManager> _avatars;
    Inject<PositionMarker> _positionMarker;
    Inject<BattleVfxManager> _effects;
    Inject<BattleBarManager> _bars;
    Inject<BattleBuffManager> _buffs;
    Inject<BattleCameraHandler> _camera;
    Inject<BattleUiHandler> _battleUi;
    Inject<SkillDisplayManager> _skillDisplay;
    Inject<SkillEffects> _skillEffects;
    Inject<SkillSequenceManager> _skillSequences;
    Inject<TurnDisplayHandler> _turns;
};

}  // namespace ZVK::Battle
