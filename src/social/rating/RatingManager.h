#pragma once

#include "foundation/SignalManager.h"

namespace Engine {
class Time;
}  // namespace Engine

namespace ZVK {

class PlayerDataManager;
class PlayerProgress;
class TutorialManager;
struct ICampaignState;
struct IUiLayerSaverService;
struct RatingRequestManager;

// Asks for the player's opinion when he comes back to the campaign and has nothing else to do. Whether it is time for
// that is up to the server: `ShowPopupRatingSignal` tells that it is.
class RatingManager : public Service, public IInitializable {
public:
    void Initialize() override;
    // Whether he may be asked this moment. It counts as asked then.
    bool BeginToAsk();
    // A server that takes its time isn't waited for: the page would open in the middle of something else.
    void SubmitRating(int stars, Callback<> accepted);
    void Later();

private:
    bool CanAsk() const;
    void GetRatingStatus();

    Inject<SignalManager> _signalManager;
    Inject<RatingRequestManager> _requests;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _playerProgress;
    Inject<TutorialManager> _tutorialManager;
    Inject<ICampaignState> _campaignPlayer;
    Inject<IUiLayerSaverService> _uiLayers;
    Inject<Time> _time;
    bool _isAtCampaign = false;
    double _earliest = 0;  // when the player may be asked again
};

}  // namespace ZVK
