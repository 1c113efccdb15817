#pragma once

#include "foundation/AnalyticSignals.h"
#include "foundation/BaseUiHandler.h"
#include "integrations/analytics/Economy.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

class DisplayPlayerDataHandler;
struct Landing;
class PlayerLevelUpManager;
class PlayerProgress;
class RewardListView;
struct ITutorialState;
struct PlayerExpUpdateSignal;

EARNED_SIGNAL(PlayerLevelUpRewardAnalyticSignal, "PlayerLevelUp");
struct UserLevelUpSignal : TrackKelvAnalyticSignal {
    explicit UserLevelUpSignal(EventPayload payload) : TrackKelvAnalyticSignal("userLevelUp", std::move(payload)) {}
};

// Celebrates new levels of the player, with what they bring and what the next one will. It waits for its turn among the
// greeting popups of the main menu, and for the campaign's tab.
class PlayerLevelUpHandler : public BasePopupUiHandler, public IInitializable {
    COMPONENT(PlayerLevelUpHandler, BasePopupUiHandler)
public:
    void Initialize() override;

    // While a story is played on the menu. What comes then stays pending.
    void HoldBack(bool isHeldBack) { _isHeldBack = isHeldBack; }
    bool IsWelcome() const;  // neither in a story nor in a lesson, nor before the first ones are done

protected:
    void OnCreate() override;
    void OnDisable() override;

private:
    void OnPlayerLevelUp();
    void OnPlayerExpUpdate(const PlayerExpUpdateSignal& update);
    void DisplayLevelUp(Callback<> done);

    Ref<Button> _buttonClose;
    Ref<Text> _level;
    Ref<RewardListView> _levelUpRewards, _nextLevelUpRewards;
    Ref<SceneObject> _nextLevel;  // the box for the latter

    Inject<PlayerLevelUpManager> _playerLevelUpManager;
    Inject<PlayerProgress> _playerProgress;
    Inject<Landing> _landing;
    Inject<DisplayPlayerDataHandler, Maybe> _displayPlayerDataHandler;
    Inject<ITutorialState, Maybe> _tutorialManager;
    bool _isHeldBack = false;
    Callback<> _onDeactive;  // lets the next greeting popup begin
};

}  // namespace ZVK
