#pragma once

#include "engine/Pictures.h"
#include "foundation/BaseUiHandler.h"
#include "records/DailyLogin.h"

namespace Engine {
class Animator;
class Button;
class Image;
class Layouts;
class Text;
}  // namespace Engine

namespace ZVK {

class DailyBonusDataManager;
class DailyBonusUiHandler;
class InteractiveTutorialTarget;
class InventoryItemView;
class LocalizationObject;
class ShardHelper;
struct IItemCatalogue;

// One day of the calendar of daily rewards: claimed, to be claimed today, or still to come.
class DailyBonusCardHandler : public BaseUiHandler {
    COMPONENT(DailyBonusCardHandler, BaseUiHandler)
public:
    void SetupDailyBonusCard(DailyBonusUiHandler& screen, const Shared::DailyLoginDataModel& row, bool isMainReward);
    void ResetDailyBonusCard();
    // Of several rewards the last one is shown.
    void SetRewardIcon(const Shared::RewardDataModel& reward);
    void SetClaimed(bool isClaimed);  // with its stamp
    void SetCurrentDayFlag(bool isToday);

    const Shared::DailyLoginDataModel& LoginDataModel() const { return _loginDataModel; }
    bool IsMainRewardCard() const { return _isMainRewardCard; }

protected:
    void OnDisable() override { EndLoading(); }

private:
    std::string NameOf(const Shared::RewardDataModel& reward) const;
    void ShowTooltip();
    void EndLoading();

    Ref<LocalizationObject> _dayText;  // with the tag "[day]"
    std::string _todayStyle;           // of that text, today
    std::string _todayNameStyle;       // of the reward's name
    Ref<SceneObject> _claimedStamp;
    Ref<InventoryItemView> _rewardItem;
    std::vector<Ref<SceneObject>> _currentDayFlag, _otherDays;  // what is only there today, or on all others
    Ref<Button> _button;
    Ref<Animator> _animator;
    Optional<InteractiveTutorialTarget> _target;
    Optional<Text> _name, _kind;  // of the reward, where there is room for them

    Inject<DailyBonusDataManager> _dailyBonus;
    Inject<SignalManager> _signalManager;
    Inject<ShardHelper> _shardHelper;
    Ref<DailyBonusUiHandler> _screen;
    Shared::DailyLoginDataModel _loginDataModel;
    bool _isMainRewardCard = false;
    bool _isLoading = false;  // the player waits for a picture
};

// A row of the calendar: several small cards, or a single big one with a banner.
class DailyBonusBulkHandler : public Component {
    COMPONENT(DailyBonusBulkHandler, Component)
public:
    using Rows = std::vector<Shared::DailyLoginDataModel>;

    // A row for a single card stays hidden when it is given several.
    void SetupDailyBonusBulk(DailyBonusUiHandler& screen, const Rows& rows, bool isMainReward);
    void SetupBanner(const Sprite& banner);  // null leaves it as it was
    void ResetDailyBonusBulk();

    const std::vector<Ref<DailyBonusCardHandler>>& ActiveBonusCards() const { return _activeDailyBonusCards; }
    bool IsMainRewardBulk() const { return _isMainRewardBulk; }

private:
    DailyBonusCardHandler& GetDailyBonusCard();

    bool _handlesMultiple = false;
    Optional<DailyBonusCardHandler> _card;  // the template, and where its copies go
    Optional<SceneObject> _cardParent;
    Optional<DailyBonusCardHandler> _dailyBonusCardHandler;  // the single one
    Optional<Image> _bonusCardBanner;

    Inject<Layouts> _layouts;
    std::vector<Ref<DailyBonusCardHandler>> _activeDailyBonusCards, _dailyBonusCards;  // those shown, and all made
    bool _isMainRewardBulk = false;
};

}  // namespace ZVK
