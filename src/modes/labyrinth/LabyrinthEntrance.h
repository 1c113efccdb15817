#pragma once

#include "hub/HubFeatures.h"

namespace Engine {
class Settings;
}

namespace ZVK {

class LabyrinthController;
class LabyrinthDataManager;

// The way from the main menu into the labyrinth, a scene of its own. It has a badge until the player has entered the
// present one.
class LabyrinthEntrance : public Component, public IInitializable, public IHubFeature {
    COMPONENT(LabyrinthEntrance, Component)
public:
    void Initialize() override { _features->Add(HubFeature::Labyrinth, this); }
    void Prepare(Callback<bool> answer) override;
    void Open(const std::string&) override;
    void GetNotification(Callback<int> answer) override;

private:
    bool IsNew() const;

    Callback<> _load;
    Inject<LabyrinthController> _controller;
    Inject<LabyrinthDataManager> _dataManager;
    Inject<Settings> _settings;
    Inject<HubFeatures> _features;
};

}  // namespace ZVK
