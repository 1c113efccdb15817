#pragma once

#include "hub/HubFeatures.h"

namespace ZVK {

class DungeonTowerController;
class TowerController;
namespace Dungeon {
class DungeonDataManager;
}

// The ways from the main menu to the tower and to a dungeon that was entered. Both are scenes of their own.
class TowerEntrance : public Component, public IInitializable, public IHubFeature {
    COMPONENT(TowerEntrance, Component)
public:
    void Initialize() override { _features->Add(HubFeature::Tower, this); }
    void Prepare(Callback<bool> answer) override;
    void Open(const std::string&) override { _load.RunOnce(); }

private:
    Callback<> _load;
    Inject<TowerController> _controller;
    Inject<HubFeatures> _features;
};

class DungeonTowerEntrance : public Component, public IInitializable, public IHubFeature {
    COMPONENT(DungeonTowerEntrance, Component)
public:
    void Initialize() override { _features->Add(HubFeature::DungeonTower, this); }
    void Prepare(Callback<bool> answer) override;  // which one is chosen in the selection
    void Open(const std::string&) override;

private:
    Inject<DungeonTowerController> _controller;
    Inject<Dungeon::DungeonDataManager> _dungeons;
    Inject<HubFeatures> _features;
};

}  // namespace ZVK
