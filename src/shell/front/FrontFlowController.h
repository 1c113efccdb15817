#pragma once

#include "foundation/SignalManager.h"

namespace Engine {
class Clock;
class SceneLoad;
class Scenes;
}  // namespace Engine

namespace ZVK {

class CampaignPlayer;
class DailyRenewal;
class PlayerProgress;

// The way out of the title. New players begin with the story. For all others the main menu is loaded while the title
// still leaves, and opens when both are done and all tables are there. A title that was left open overnight first waits
// for the new day.
class FrontFlowController : public Service, public ITickable {
public:
    // Further calls do nothing. `stayed` runs when the story couldn't begin, which the player has been told.
    void StartLoadScene(Callback<> stayed);
    void CompleteAnimation();
    void Tick() override;

private:
    Inject<Scenes> _scenes;
    Inject<SignalManager> _signalManager;
    Inject<PlayerProgress> _playerProgress;
    Inject<CampaignPlayer> _campaignPlayer;
    Inject<DailyRenewal> _dailyRenewal;
    Inject<Clock> _clock;
    Ref<SceneLoad> _loadOp;
    std::optional<double> _completedAt, _darkFrom;  // the animation, and the curtain; by the clock's seconds
};

}  // namespace ZVK
