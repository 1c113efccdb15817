#pragma once

#include "foundation/BaseUiHandler.h"
#include "foundation/RecordRules.h"
#include "integrations/analytics/Economy.h"

namespace Engine {
class Button;
class Settings;
class Text;
}  // namespace Engine

namespace ZVK {

class CampaignPlayer;
class GameClock;
class LocalizationObject;
class PlayerDataManager;
class RewardListView;
struct IGiftState;
struct IUiLayerSaverService;
class TreasureChestHandler;

namespace Shared {
enum class CurrencyType;
}

EARNED_SIGNAL(PassiveIncomeClaimAnalyticSignal, "PassiveIncome");

// The income of the segment at which the player stands comes for so many seconds after a claim; longer with a
// subscription that has benefits.
constexpr int PassiveIncomeCap = IncomeHours * 3600, PassiveIncomeCapWithBenefit = PassiveIncomeCap + 4 * 3600;

// What the chest of the main menu holds: what has come together, how fast, and how much room is left.
class DisplayPlayerIncomeHandler : public BasePopupUiHandler {
    COMPONENT(DisplayPlayerIncomeHandler, BasePopupUiHandler)
public:
    void Show() override;
    void Cancel() override { BasePopupUiHandler::Cancel(_onCancel); }

    void DisplayPlayerIncome();
    void DisplayRewardsPassiveIncome(const RewardItems& rewards);
    void SetOnCollectAction(Callback<> action) { _collectHandler = std::move(action); }
    void SetOnCancel(Callback<> action) { _onCancel = std::move(action); }
    bool IsZeroIncome() const { return _isZeroIncome; }  // there was no gold in it
    int SecondsUntilFull() const;                        // for an empty chest

protected:
    void OnCreate() override;

private:
    void CollectAndClose();

    Ref<Text> _textTimer;
    Ref<LocalizationObject> _textCoinPerMinute, _textSoulPerMinute, _textExpPerMinute;
    Ref<RewardListView> _rewards;
    Ref<SceneObject> _nothing;  // says that there is none yet
    Ref<Button> _collectPassiveIncome, _close;
    Callback<> _collectHandler, _onCancel;
    bool _isZeroIncome = false;

    Inject<PlayerDataManager> _player;
    Inject<CampaignPlayer> _campaign;
    Inject<IGiftState> _gifts;
    Inject<TreasureChestHandler> _chest;
    Inject<GameClock> _clock;
};

// Tells once on the main menu that gold comes faster now than when the player last looked.
class PassiveIncomeNotifHandler : public Component {
    COMPONENT(PassiveIncomeNotifHandler, Component)
public:
    // After a segment was completed. `check` looks at once instead of when the menu is shown next.
    void ResetPassiveIncomeNotifState(bool check);

protected:
    void OnEnable() override { DoPassiveIncomeNotificationCheck(); }

private:
    void DoPassiveIncomeNotificationCheck();
    float GetCurrentIncome() const;  // gold a minute

    Ref<SceneObject> _incomeNotifContainer;
    Ref<Text> _prevIncomeText, _curIncomeText;
    bool _hasCheckedNotification = false;

    Inject<CampaignPlayer> _campaign;
    Inject<Settings> _settings;
    Inject<IUiLayerSaverService> _uiLayers;
};

}  // namespace ZVK
