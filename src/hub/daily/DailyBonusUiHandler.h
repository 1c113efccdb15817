#pragma once

#include "engine/Pictures.h"
#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "integrations/analytics/Economy.h"

namespace Engine {
class Animator;
class Button;
class Image;
class ProgressBar;
class Text;
}  // namespace Engine

namespace ZVK {

class DailyBonusBulkHandler;
class DailyBonusCardHandler;
class DailyBonusDataManager;
class DisplayPlayerDataHandler;
class GameClock;
struct Landing;
class PlayerDataManager;
class Scheduler;
struct ICampaignState;
struct ITutorialState;
struct IUiLayerSaverService;

EARNED_SIGNAL(DailyLoginRewardAnalyticSignal, "DailyLogin");

// The calendar of daily rewards, from which today's can be claimed. It stands in the main menu's scene, and opens by
// itself on the first visit of a day. The first week is shown alone, then all four weeks, then week by week.
class DailyBonusUiHandler : public BaseScreenUiHandler {
    COMPONENT(DailyBonusUiHandler, BaseScreenUiHandler)
public:
    void ShowDailyBonusMenu();  // when its turn among the greeting popups has come
    void ShowWithoutQueue();
    void ForceOpen();  // right after the early tutorial
    // Runs once the screen has closed.
    void AddBackListener(Callback<> onBack) { _onBack = std::move(onBack); }
    bool IsOpened() const { return _isOpened; }
    void StayOpen() { _isOpened = true; }  // also after a claim, which closes it otherwise
    bool IsRewardWaiting() const;          // today's

    void ClaimReward(DailyBonusCardHandler& card, Callback<> onClaimed);
    void RefreshDailyBonusMenu(int loginDay = -1);  // counted from 0; the player's own if nothing is said
    void OnBackButtonPressed() override;

protected:
    void Start() override;
    void OnDisable() override;

private:
    struct Claim {
        Ref<DailyBonusCardHandler> Card;
        Callback<> OnClaimed;
        int Day;
        RewardItems Rewards;
    };

    bool CanAutoOpen() const;
    Routine OpenByItself();
    void GreetAtHome();
    void ShowClaimed(const Claim& claim);
    Routine EndClaim(Claim claim, bool isMainReward);

    void ShowProgress();
    void LightLanterns(size_t count);
    void KindleLantern(int day);
    void ResetDailyBonusMenu();
    void RepositionScrollRect();

    Ref<SceneObject> _rewardBanner;  // shown while there is only one week
    Ref<SceneObject> _weekGround;    // below it, when there are more
    Rows<DailyBonusBulkHandler> _bigBulks, _smallBulks;
    Ref<SceneObject> _bulksParent;
    Ref<DailyBonusBulkHandler> _mainRewardBulk;
    Ref<Animator> _mainRewardAnimator;
    std::vector<Sprite> _mainRewardBanners;  // of the big cards of the first four weeks
    Sprite _defaultRewardBanner;
    Ref<ScrollView> _bulkScrollRect;
    std::vector<Ref<SceneObject>> _activateOnFadeIn;  // what is only there while the screen is open
    Ref<Button> _backButton;
    Ref<ProgressBar> _progress;  // to the main reward
    Ref<Text> _progressText;
    std::vector<Ref<Image>> _weekLanterns;  // lit day by day

    Inject<DailyBonusDataManager> _dailyBonus;
    Inject<PlayerDataManager> _player;
    Inject<Landing> _landing;
    Inject<DisplayPlayerDataHandler, Maybe> _playerPanel;
    Inject<ITutorialState, Maybe> _tutorial;
    Inject<ICampaignState, Maybe> _campaign;
    Inject<Scheduler> _scheduler;
    Inject<GameClock> _clock;
    Inject<IUiLayerSaverService> _uiLayers;

    std::vector<Ref<DailyBonusBulkHandler>> _activeBulks;
    bool _hasAutomaticallyOpened = false, _isOpened = false, _isPutOff = false;
    int _currentLoginDay = 0;  // counted from 0
    RoutineId _claiming;
    Callback<> _onDeactive;  // lets the next greeting popup begin
    Callback<> _onBack;
};

}  // namespace ZVK
