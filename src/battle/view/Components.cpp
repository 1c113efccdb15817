#include "battle/view/Components.h"

#include "battle/view/ActorLight.h"
#include "battle/view/AvatarAnimHandler.h"
#include "battle/view/BattleAvatar.h"
#include "battle/view/BattleBarManager.h"
#include "battle/view/BattleBuffManager.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleFormationLevelManager.h"
#include "battle/view/BattleFormationManager.h"
#include "battle/view/BattleNumberManager.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/CharacterDisplayView.h"
#include "battle/view/DisplayResultHandlers.h"
#include "battle/view/FormationDragHandler.h"
#include "battle/view/FrameStrip.h"
#include "battle/view/ManualBattleAction.h"
#include "battle/view/ManualBattleActionUIObject.h"
#include "battle/view/PauseBattleView.h"
#include "battle/view/PositionMarker.h"
#include "battle/view/SelectBoxHandler.h"
#include "battle/view/SkillDisplayManager.h"
#include "battle/view/SkillSequenceManager.h"
#include "battle/view/SkillTriggerHandler.h"
#include "battle/view/TurnDisplayHandler.h"
#include "battle/view/VFXAnimationHandler.h"
#include "battle/view/WorldPin.h"
#include "battle/view/mini/MiniBattleController.h"
#include "battle/view/mini/MiniFormationManager.h"

namespace ZVK::Battle {

Engine::ComponentTable BattleViewComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &ActorLight::Info,
        &AvatarAnimHandler::Info,
        &BattleAvatar::Info,
        &BattleBarHandler::Info,
        &BattleBarManager::Info,
        &BattleBuffHandler::Info,
        &BattleBuffManager::Info,
        &BattleCameraHandler::Info,
        &BattleFormationLevelHandler::Info,
        &BattleFormationLevelManager::Info,
        &BattleFormationManager::Info,
        &BattleNumberAnimHandler::Info,
        &BattleNumberDetailHandler::Info,
        &BattleNumberHandler::Info,
        &BattleNumberManager::Info,
        &BattleSkillNotificationHandler::Info,
        &BattleSpeedOption::Info,
        &BattleTextHandler::Info,
        &BattleUiHandler::Info,
        &BattleVfxHandler::Info,
        &BattleVfxManager::Info,
        &BuffStatusContainer::Info,
        &CameraMovementHandler::Info,
        &CameraZoomHandler::Info,
        &CharacterDisplayView::Info,
        &DisplayDefeatHandler::Info,
        &DisplayVictoryHandler::Info,
        &EnemyDetailPopupInfoHandler::Info,
        &FormationDragHandler::Info,
        &FormationTapHandler::Info,
        &FrameStrip::Info,
        &ManualBattleActionUIHandler::Info,
        &ManualBattleActionUIObject::Info,
        &MiniAutoBattleActivator::Info,
        &MiniFormationManager::Info,
        &PauseBattleView::Info,
        &PositionMarker::Info,
        &SelectBoxButtonHandler::Info,
        &SelectBoxHandler::Info,
        &SelectBoxList::Info,
        &SkillBackEffectHandler::Info,
        &SkillDisplayManager::Info,
        &SkillSequenceManager::Info,
        &SkillTriggerHandler::Info,
        &TurnBoxHandler::Info,
        &TurnDisplayHandler::Info,
        &VFXAnimationHandler::Info,
        &VFXAudioHandler::Info,
        &WorldPin::Info,
        &ZiviBoxFilter::Info,
    };
    return all;
}

}  // namespace ZVK::Battle
