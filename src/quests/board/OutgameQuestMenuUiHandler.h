#pragma once

#include "engine/widgets/Rows.h"
#include "hub/HubFeatures.h"
#include "quests/board/QuestScreenUiHandler.h"

namespace Engine {
class FilledImage;
class Image;
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {

class EventBannerView;
class EventDataManager;
class IconManager;
class InventoryItemView;
class LocalizationObject;
class OutgameQuestMenuUiHandler;
class QuestDataManager;
class QuestListView;
class RewardListView;
class ShardHelper;
class SideUiHandler;
struct IItemCatalogue;

namespace Shared {
struct AvatarFrameHighlightInfo;
struct EventDataModel;
struct EventQuestDataModel;
struct QuestReward;
}  // namespace Shared

// A trophy of an event's quest, with what it brings.
class OutgameQuestRewardView : public Component {
    COMPONENT(OutgameQuestRewardView, Component)
public:
    void Init(
        OutgameQuestMenuUiHandler& parent, const Shared::EventQuestDataModel& quest, const Shared::QuestReward& reward);

private:
    Ref<Text> _amount;
    Ref<RewardListView> _rewards;
    Ref<Button> _claimButton;
    std::vector<Ref<SceneObject>> _whenRunning, _whenReached, _whenClaimed;
    Inject<PlayerTasks> _playerTasks;
};

// The quest of an event: its tasks, and the trophies that their points win.
class OutgameQuestMenuUiHandler : public QuestScreenUiHandler {
    COMPONENT(OutgameQuestMenuUiHandler, QuestScreenUiHandler)
public:
    // Does nothing for an event without a quest. `onBack` runs once, when the player leaves.
    void ShowEvent(const std::string& eventId, Callback<> onBack = {});

    void ClaimPoint(const std::string& questId, const std::shared_ptr<Shared::QuestItem>& task, Vector3 from) override;
    void ClaimReward(int point);
    void Display();  // as far as the player is by now

protected:
    void OnCreate() override;
    void OnEnable() override;
    void Reload() override { UpdatePlayerQuestStatus(); }
    void RedirectElsewhere(Shared::QuestRedirection target) override;

private:
    const Shared::EventDataModel* Event() const;
    const Shared::EventQuestDataModel* Quest() const;
    std::string EventName() const;

    void ShowTab(bool areTasks);
    void SetTimer();
    Routine KeepTime();
    void SetHighlight();
    void SetHighlight(const Shared::AvatarFrameHighlightInfo& highlight, const std::string& format);
    void UpdatePlayerQuestStatus();
    void ShowInformation();
    void ClaimAllPoint();

    Ref<Button> _claimAllButton, _informationButton;
    Ref<Toggle> _toggleReward;
    Ref<SceneObject> _rewardBadge, _questBadge, _rewardContainer, _questContainer;
    Ref<Text> _title, _totalPoint;
    Ref<QuestListView> _questTray;
    Rows<OutgameQuestRewardView> _rewardRows;
    Ref<FilledImage> _rewardSlider;
    Ref<EventBannerView> _banner;
    Ref<InventoryItemView> _itemHighlight;
    Ref<Text> _textHighlight;
    Ref<Image> _frameHighlight;
    Ref<LocalizationObject> _timerText;
    Ref<SceneObject> _timerLine;

    Inject<QuestDataManager> _quests;
    Inject<EventDataManager> _events;
    Inject<IItemCatalogue> _items;
    Inject<IconManager> _icons;
    Inject<ShardHelper> _shards;
    Inject<SideUiHandler> _sideBar;

    std::string _eventId;
    bool _isClaimingAll = false, _isClaimingReward = false;
};

}  // namespace ZVK
