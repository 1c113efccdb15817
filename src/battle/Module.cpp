/*
 * Registers the battle code with the application's containers and hands the whole as one Module to
 * whoever puts the program together. The bindings are split by lifetime: InstallServices holds
 * what must outlast a single scene, such as the manager that carries a battle's setup and result
 * from scene to scene; InstallBattle holds what the fight itself needs, and InstallMain the little
 * that the menu's battle uses. The battle's bindings rely on those of the application, since the
 * generator takes its settings from there.
 */
#include "foundation/Module.h"

#include "battle/BattleAnalyticEventHandler.h"
#include "battle/BattleFormationData.h"
#include "battle/BattleManager.h"
#include "battle/BattlePages.h"
#include "battle/BattleReporter.h"
#include "battle/BattleRestrictionData.h"
#include "battle/ResultReporter.h"
#include "battle/view/ActorLight.h"
#include "battle/view/AvatarAnimHandler.h"
#include "battle/view/AvatarEffects.h"
#include "battle/view/BattleAvatar.h"
#include "battle/view/BattleAvatarManager.h"
#include "battle/view/BattleBackgroundManager.h"
#include "battle/view/BattleBarManager.h"
#include "battle/view/BattleBuffManager.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleFormationLevelManager.h"
#include "battle/view/BattleFormationManager.h"
#include "battle/view/BattleIncidentsManager.h"
#include "battle/view/BattleNumberAnimHandler.h"
#include "battle/view/BattleNumberHandler.h"
#include "battle/view/BattleNumberManager.h"
#include "battle/view/BattlePlayer.h"
#include "battle/view/BattlePlayerTimer.h"
#include "battle/view/BattleSceneInput.h"
#include "battle/view/BattleScreenController.h"
#include "battle/view/BattleSelection.h"
#include "battle/view/BattleStage.h"
#include "battle/view/BattleTextHandler.h"
#include "battle/view/BattleUiHandler.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/BattleViewController.h"
#include "battle/view/BattleViewHeroState.h"
#include "battle/view/BattleViewSettings.h"
#include "battle/view/BattleViewTimescaleManager.h"
#include "battle/view/CamMove.h"
#include "battle/view/CharacterDisplayView.h"
#include "battle/view/DisplayResultHandlers.h"
#include "battle/view/EnemyDetailPopupInfoHandler.h"
#include "battle/view/FormationDragHandler.h"
#include "battle/view/FrameStrip.h"
#include "battle/view/ManualBattleAction.h"
#include "battle/view/ManualBattleActionUIObject.h"
#include "battle/view/PauseBattleView.h"
#include "battle/view/PositionMarker.h"
#include "battle/view/SelectBoxHandler.h"
#include "battle/view/SkillDisplayManager.h"
#include "battle/view/SkillEffects.h"
#include "battle/view/SkillSequenceManager.h"
#include "battle/view/SkillSettingsHandler.h"
#include "battle/view/SkillTriggerHandler.h"
#include "battle/view/TestManualBattleAction.h"
#include "battle/view/TurnDisplayHandler.h"
#include "battle/view/VFXAnimationHandler.h"
#include "battle/view/WorldPin.h"
#include "battle/view/mini/MiniBattleController.h"
#include "battle/view/mini/MiniBattleViewer.h"
#include "battle/view/mini/MiniFormationManager.h"
#include "simulation/BattleGenerator.h"

namespace ZVK::Battle {

namespace {

using namespace Engine;

// Holds the addresses of the Info functions, not their results, so the table can be a constant and
// nothing is called while it is built. A component that is missing here is not handed over with
// the module, so a new one needs its line; the list is kept in alphabetical order.
constexpr const Engine::ComponentInfo& (*components[])() = {
    &ActorLight::Info,
    &AvatarAnimHandler::Info,
    &AvatarEffects::Info,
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
    &BattleSelection::Info,
    &BattleSkillNotificationHandler::Info,
    &BattleSpeedOption::Info,
    &BattleTextHandler::Info,
    &BattleUiHandler::Info,
    &BattleVfxHandler::Info,
    &BattleVfxManager::Info,
    &BuffStatusContainer::Info,
    &CamMove::Info,
    &CameraMovementHandler::Info,
    &CameraZoomHandler::Info,
    &CharacterDisplayView::Info,
    &DisplayDefeatHandler::Info,
    &DisplayVictoryHandler::Info,
    &EnemyDetailPopupInfoHandler::Info,
    &FormationCircleHandler::Info,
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
    &SkillEffects::Info,
    &SkillSequenceManager::Info,
    &SkillSettingsHandler::Info,
    &SkillTriggerHandler::Info,
    &TestManualBattleAction::Info,
    &TurnBoxHandler::Info,
    &TurnDisplayHandler::Info,
    &VFXAnimationHandler::Info,
    &VFXAudioHandler::Info,
    &WorldPin::Info,
    &ZiviBoxFilter::Info,
};

void InstallServices(Container& container) {
    // Default settings, which give way to any that were bound earlier; whoever wants others must
    // therefore bind them before this runs.
    container.BindInstance(std::make_shared<const BattleSettings>()).IfNotBound();
    // One manager under its own type and both interfaces, so that a class can ask for no more than
    // it needs: BattleReporter, for example, takes just the reading side, IBattleDataManager.
    container.Bind<BattleManager, IBattleManager, IBattleDataManager>();
    container.Bind<BattleFormationData>();
    container.Bind<BattleRestrictionData>();
    container.Bind<BattleReporter>();
    container.Bind<ResultReporter>();
    container.Bind<BattleAnalyticEventHandler>();
}

void InstallBattle(Container& container) {
    // Again a default that yields to an earlier binding.
    container.BindInstance<const BattleViewSettings>(std::make_shared<const BattleViewSettings>()).IfNotBound();
    // InstallMain binds the same preset by the same path, because the menu's battle shows effects
    // too; a new path has to be changed in both places.
    BindPreset<BattleVFXSettings>(container, "presets/battle-effects");
    BindPreset<BattleCameraSetting>(container, "presets/battle-camera");
    BindPreset<CameraShakePresets>(container, "presets/camera-shakes");
    BindPreset<SkillSequenceSettingPreset>(container, "presets/skill-staging");
    // The generator takes its settings as a constructor argument, so it is made by a function
    // instead of by the container alone. The settings are looked up when that function runs, not
    // here, and they must be bound by then, as InstallServices does. The container is captured by
    // reference and so has to stay in place as long as the binding is used.
    container.Bind<BattleGenerator>(
        [&container] { return std::make_unique<BattleGenerator>(*container.Find<const BattleSettings>()); });
    // From here on come the parts of the running fight. They belong to the battle's scene, so
    // anything that must still be known after it closes has to go to the manager in
    // InstallServices instead.
    container.Bind<BattleSceneInput>();
    container.Bind<BattleViewTimescaleManager>();
    container.Bind<BattleAvatarManager>();
    container.Bind<BattleBackgroundManager>();
    container.Bind<BattleViewHeroState>();
    container.Bind<BattleIncidentsManager>();
    container.Bind<BattlePlayerTimer>();
    container.Bind<BattlePlayer>();
    container.Bind<BattleStage, IBattleStage>();
    // Bound under the interface too, through which code outside the view, such as the gallery
    // pages, asks for the end screens.
    container.Bind<BattleViewController, IBattleViewController>();
    container.Bind<BattleScreenController>();
    container.Bind<ManualBattleAction>();
}

// The small battle that goes on behind the main menu.
void InstallMain(Container& container) {
    // Of the presets, the menu's battle gets the effects alone; a class used there that asks for
    // the camera or shake presets would need them bound here as well.
    BindPreset<BattleVFXSettings>(container, "presets/battle-effects");
    container.Bind<MiniBattleViewer>();
    container.Bind<MiniBattleController>();
}

}  // namespace

}  // namespace ZVK::Battle

namespace ZVK {

Module BattleModule() {
    // The installers are passed as functions and run later, each with the container it is to fill.
    // Designated initializers must follow the order in which Module declares its fields, so these
    // lines cannot be rearranged freely.
    return {
        .Game = Battle::InstallServices,
        .Main = Battle::InstallMain,
        .Battle = Battle::InstallBattle,
        .Components = Battle::components,
        .Pages = {BattlePages()},
    };
}

}  // namespace ZVK
