#pragma once

#include "engine/Animator.h"
#include "hub/HubFeatures.h"

namespace ZVK {

class ActiveTower;
class TowerFloorManager;
class TowerMenuUiHandler;

// The landscape around the column, in the light of the tower's style. The column stands below it.
class TowerEnvironmentHandler : public Component, public IInitializable {
    COMPONENT(TowerEnvironmentHandler, Component)
public:
    void Initialize() override;
    void ShowTower();
    void HideTower();  // also what is happening there

private:
    Optional<Animator> _lightingAnimator;
    Inject<ActiveTower> _tower;
    Inject<TowerFloorManager> _floors;
};

// The scene, for the store that opens over it.
class TowerScenery : public Service, public ITowerScenery {
public:
    void ShowTower() override;
    void HideTower() override;
    void InvalidateCurrency() override;

private:
    Inject<TowerEnvironmentHandler> _environment;
    Inject<TowerMenuUiHandler> _menu;
};

}  // namespace ZVK
