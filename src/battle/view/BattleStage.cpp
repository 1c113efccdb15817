#include "battle/view/BattleStage.h"

#include "battle/FrontBattleInfo.h"
#include "battle/view/BattleAvatarManager.h"
#include "battle/view/BattleBarManager.h"
#include "battle/view/BattleBuffManager.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleNumberAnimHandler.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/SkillDisplayManager.h"
#include "battle/view/SkillEffects.h"
#include "battle/view/SkillSequenceManager.h"
#include "battle/view/TurnDisplayHandler.h"
#include "engine/SceneObject.h"
#include "foundation/RecordTexts.h"

namespace ZVK::Battle {

void BattleStage::Setup(const FrontBattleInfo& battleInfo, BattleViewHeroState& heroState) {
    _positionMarker->HideCircle();
    _avatars->CreateAllAvatars(battleInfo, true);
    _positionMarker->Init(_avatars->BattleAvatars);
    _skillSequences->Init(_avatars->BattleAvatars);
    _skillEffects->Init(_avatars->BattleAvatars);
    _bars->Init(heroState, _avatars->BattleAvatars);
    _turns->Init(battleInfo, heroState);
    _battleUi->Init(heroState);
}

bool BattleStage::IsReady() const { return _avatars->IsReady(); }
IBattleAvatar* BattleStage::GetBattleAvatar(int slot) const { return (*_avatars)[slot]; }
Vector3 BattleStage::GetBattleAvatarPosition(int slot) const { return _positionMarker->GetBattleAvatarPosition(slot); }
SceneObject* BattleStage::GetCharacterParent(int slot) const { return _positionMarker->GetCharacterParent(slot); }

void BattleStage::ShowVFX(GenericVFX kind, Vector3 position) {
    _effects->SpawnVFX(kind, true, position, BattleVfxManager::GenericLifetime);
}

void BattleStage::ShowVFX(BattleIncidentType kind, int receiver) {
    _effects->SpawnVFX(kind, true, GetBattleAvatarPosition(receiver), 3);
}

void BattleStage::ShowSkillVFXTarget(const Skill::SkillFrontData& skill, int receiver) {
    Vector3 place = skill.VFXTargetAvatarDependent ? GetBattleAvatarPosition(receiver) : Vector3();
    SceneObject* effect = _effects->SpawnVFX(skill.SkillVFXTarget, true, place, 10);
    if (effect) effect->SetScale({IsPlayerSide(receiver) ? 1.f : -1.f, 1, 1});
}

Ref<IAnimating> BattleStage::DisplayBuff(const Skill::BuffFrontData& buff, Vector3 position) {
    return _buffs->DisplayBuff(buff, position);
}

void BattleStage::DisplayPassiveSkillNotification(const Skill::SkillFrontData& skill, int ownerIdx) {
    _skillDisplay->DisplayPassiveSkillNotification(GetName(skill), ownerIdx);
}

void BattleStage::StartSkillSequence(
    const BattleActionLog& actionLog, std::shared_ptr<const IAnimationCommand> command) {
    _skillSequences->StartSkillSequence(actionLog, std::move(command));
}

bool BattleStage::IsAnnouncingSkill() const { return _skillSequences->IsInIntro(); }
void BattleStage::ShakeCamera() { _camera->ShakeCamera(); }

}  // namespace ZVK::Battle
