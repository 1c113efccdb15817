#pragma once

#include "hub/HubFeatures.h"
#include "quests/board/QuestRules.h"
#include "quests/board/QuestScreenUiHandler.h"

namespace Engine {
class Toggle;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;
class BeginnerQuestUiHandler;
class ChestContainerView;
class ChestPopupContainterView;
class Countdown;
class LocalizationObject;
class MilestoneList;
class ParticleAttractorManager;
class QuestDataManager;
class QuestPanelView;
class SideUiHandler;
struct QuestRequestManager;

namespace HttpRequest {
struct ClaimQuestResponse;
struct CollectQuestResponse;
}  // namespace HttpRequest

enum class QuestTab { Beginner, Daily, Weekly, Campaign };

// The quests of a player's first weeks, of each day and each week, and the campaign's milestones. What is shown and
// counted follows from the player's state; every claim changes that first.
class QuestMenuUiHandler : public QuestScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(QuestMenuUiHandler, QuestScreenUiHandler)
public:
    void Initialize() override;

    void Open(const std::string& questId) override;
    // Answers with what is known. It also asks the server how far the player is, though not all the time, and has the
    // side bar look again.
    void GetNotification(Callback<int> answer) override;
    bool Holds(Shared::CurrencyType currency) const override;

    void OnBackButtonPressed() override;
    void ShowBeginnerQuest();
    std::string BeginnerQuestID() const;
    QuestTab CurrentQuestTab() const { return _currentQuestTab; }
    int TotalNotif() const;  // tasks, chests and milestones to claim

    void ClaimPoint(const std::string& questId, const std::shared_ptr<Shared::QuestItem>& task, Vector3 from) override;
    // Opens a chest, and with it those for fewer points. `onSuccess` runs before the screen shows it.
    void CollectReward(const std::string& questId, int point, Callback<> onSuccess = {});
    void DisplayAllQuest();  // as far as the player is by now
    // Shows what is in a chest, or hides it again.
    void TogglePreview(const ChestContainerView& chest);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void Reload() override { LoadAll(); }
    void GoToQuest(const std::string& questId) override;

private:
    struct Tab {
        Ref<Toggle> Switch;
        Ref<SceneObject> Content, Badge;
        RECORD(Tab, Switch, Content, Badge)
    };

    void Select(QuestTab tab);
    const Tab& Of(QuestTab tab) const { return _tabs[static_cast<size_t>(tab)]; }
    const Shared::QuestDataModel* QuestOf(QuestTab tab) const;  // null for the campaign
    int CountWaiting(QuestTab tab) const;                       // tasks and chests, or milestones
    bool CanClaimAll() const;

    void AskForProgress();  // for the badge
    void TellSideBar();
    void LoadAll();
    void ShowClaims();  // the badges, and whether there is something to claim
    Routine CountPhases();

    void ClaimAll();
    void ShowGain(Vector3 from);
    Routine FlyMedals(Vector3 from);
    void OnCollected(const HttpRequest::CollectQuestResponse& reply, const std::string& questName, int point);

    std::vector<Tab> _tabs;
    float _tabWidth = 0;  // while all are there
    Ref<QuestPanelView> _dailyQuest, _weeklyQuest;
    Ref<BeginnerQuestUiHandler> _beginnerQuestUiHandler;
    Ref<Countdown> _resetTimerDailyQuest, _resetTimerWeeklyQuest;
    Ref<MilestoneList> _milestones;
    Ref<Button> _claimAllButton;
    Ref<LocalizationObject> _claimAllLabel;
    Ref<SceneObject> _vfxClaimQuestBig;
    Ref<ParticleAttractorManager> _vfxMedalQuest;
    Ref<ChestPopupContainterView> _chestPopupContainerView;

    Inject<QuestDataManager> _quests;
    Inject<QuestRequestManager> _requests;
    Inject<SideUiHandler> _sideBar;
    Inject<AnalyticDataManager> _analytics;

    QuestTab _currentQuestTab = QuestTab::Daily;
    Ref<const ChestContainerView> _previewed;
    RoutineId _medalFlight;

    double _asksAgainAt = 0;  // by the clock's seconds, at the earliest
    bool _isAskingSoon = false, _isTelling = false;
    bool _isClaimingAll = false;      // of a quest's tasks
    bool _isRequestingClaim = false;  // of a chest
};

}  // namespace ZVK
