#include "modes/tower/TowerEnvironmentHandler.h"

#include "foundation/StringExtensions.h"
#include "modes/tower/ActiveTower.h"
#include "modes/tower/TowerFloorManager.h"
#include "modes/tower/TowerMenuUiHandler.h"

namespace ZVK {

DEFINE_COMPONENT(TowerEnvironmentHandler, FIELDS(_lightingAnimator), EVENTS())

void TowerEnvironmentHandler::Initialize() {
    if (_lightingAnimator) _lightingAnimator->SetTrigger("Lighting_" + ToLower(_tower->Data().UniversalTowerSytle));
}

void TowerEnvironmentHandler::ShowTower() {
    Object().SetActive(true);
    Initialize();
    _floors->InitFloorsStateAnimation();
}

void TowerEnvironmentHandler::HideTower() {
    _floors->EndFloorAdvanceAnimationSequence();
    Object().SetActive(false);
}

void TowerScenery::ShowTower() { _environment->ShowTower(); }
void TowerScenery::HideTower() { _environment->HideTower(); }
void TowerScenery::InvalidateCurrency() { _menu->InvalidateCurrency(); }

}  // namespace ZVK
