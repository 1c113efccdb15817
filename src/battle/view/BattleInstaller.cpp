#include "battle/view/BattleInstaller.h"

#include "simulation/BattleGenerator.h"
#include "battle/view/BattleAvatarManager.h"
#include "battle/view/BattleBackgroundManager.h"
#include "battle/view/BattleCameraHandler.h"
#include "battle/view/BattleIncidentsManager.h"
#include "battle/view/BattlePlayer.h"
#include "battle/view/BattlePlayerTimer.h"
#include "battle/view/BattleSceneInput.h"
#include "battle/view/BattleScreenController.h"
#include "battle/view/BattleStage.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/BattleViewController.h"
#include "battle/view/BattleViewHeroState.h"
#include "battle/view/BattleViewSettings.h"
#include "battle/view/BattleViewTimescaleManager.h"
#include "battle/view/ManualBattleAction.h"
#include "battle/view/mini/MiniBattleController.h"
#include "battle/view/mini/MiniBattleViewer.h"
#include "engine/Content.h"
#include "heroes/HeroDetailPopup.h"
#include "story/tutorial/TutorialBattleController.h"

namespace ZVK::Battle {

namespace {
template <class T>
void BindPreset(Container& container, const char* file) {
    container.BindInstance<const T>(container.Find<Content>()->Load<T>(file)).IfNotBound();
}
}  // namespace

void InstallBattleScene(Container& container) {
    container.BindInstance<const BattleViewSettings>(std::make_shared<const BattleViewSettings>()).IfNotBound();
    BindPreset<BattleVFXSettings>(container, "presets/battle-effects");
    BindPreset<BattleCameraSetting>(container, "presets/battle-camera");
    BindPreset<CameraShakePresets>(container, "presets/camera-shakes");
    BindPreset<SkillSequenceSettingPreset>(container, "presets/skill-staging");
    container.BindInstance<const BattleSettings>(std::make_shared<const BattleSettings>()).IfNotBound();
    container.Bind<BattleGenerator>(
        [&container] { return std::make_unique<BattleGenerator>(*container.Find<const BattleSettings>()); });
    container.Bind<BattleSceneInput>();
    container.Bind<BattleViewTimescaleManager>();
    container.Bind<BattleAvatarManager>();
    container.Bind<BattleBackgroundManager>();
    container.Bind<BattleViewHeroState>();
    container.Bind<BattleIncidentsManager>();
    container.Bind<BattlePlayerTimer>();
    container.Bind<BattlePlayer>();
    container.Bind<BattleStage, IBattleStage>();
    container.Bind<BattleViewController, IBattleViewController>();
    container.Bind<BattleScreenController>();
    container.Bind<ManualBattleAction>();
    container.Bind<TutorialBattleController>();
    container.Bind<BattleHeroPopup, IHeroDetailPopup>();
}

void InstallMiniBattle(Container& container) {
    BindPreset<BattleVFXSettings>(container, "presets/battle-effects");
    container.Bind<MiniBattleViewer>();
    container.Bind<MiniBattleController>();
}

}  // namespace ZVK::Battle
