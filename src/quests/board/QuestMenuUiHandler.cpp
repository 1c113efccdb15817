#include "quests/board/QuestMenuUiHandler.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerTasks.h"
#include "data/quests/QuestDataManager.h"
#include "data/requests/QuestRequests.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/GameClock.h"
#include "foundation/GameDays.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RewardSum.h"
#include "foundation/SceneComponents.h"
#include "foundation/Scheduler.h"
#include "hub/SideUiHandler.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "quests/board/BeginnerQuestUiHandler.h"
#include "quests/board/MilestoneList.h"
#include "quests/board/QuestChests.h"
#include "quests/board/QuestSignals.h"
#include "records/Attachments.h"
#include "views/Countdown.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(QuestMenuUiHandler,
    FIELDS(_tabs, _dailyQuest, _weeklyQuest, _beginnerQuestUiHandler, _resetTimerDailyQuest, _resetTimerWeeklyQuest,
        _milestones, _claimAllButton, _claimAllLabel, _vfxClaimQuestBig, _vfxMedalQuest, _chestPopupContainerView),
    EVENTS())

namespace {

constexpr double SecondsBetweenRequests = 5;

}  // namespace

void QuestMenuUiHandler::Initialize() { _features->Add(HubFeature::Quest, this); }

void QuestMenuUiHandler::OnCreate() {
    QuestScreenUiHandler::OnCreate();
    _tabWidth = _tabs.front().Switch->Object().GetRect().SizeDelta.X;
    for (size_t tab = 0; tab < _tabs.size(); ++tab)
        _tabs[tab].Switch->Changed.Add(On([this, tab](bool isOn) {
            if (!isOn) return;
            PlaySfx("SFX_TabMini");
            Select(static_cast<QuestTab>(tab));
        }));
    _claimAllButton->Clicked.Add(On(&QuestMenuUiHandler::ClaimAll));
    _milestones->Changed.Add(On(&QuestMenuUiHandler::ShowClaims));
}

void QuestMenuUiHandler::OnEnable() {
    // Answers to claims of an earlier visit may never come.
    _isClaimingAll = _isRequestingClaim = false;
    _vfxClaimQuestBig->SetActive(false);
    _vfxMedalQuest->Object().SetActive(false);
    bool hasBeginnerQuests = _quests->IsOnBeginnerQuest() && !_beginnerQuestUiHandler->HasFinishLastPhase();
    Of(QuestTab::Beginner).Switch->Object().SetActive(hasBeginnerQuests);
    for (const Tab& tab : _tabs) {  // three take the room of four
        RectPose rect = tab.Switch->Object().GetRect();
        rect.SizeDelta.X = hasBeginnerQuests ? _tabWidth : _tabWidth * 4 / 3;
        tab.Switch->Object().SetRect(rect);
    }
    Select(QuestTab::Daily);
    DisplayAllQuest();
    LoadAll();
    StartRoutine(CountPhases());
}

void QuestMenuUiHandler::Open(const std::string& questId) {
    Show();
    if (!questId.empty()) GoToQuest(questId);
}

void QuestMenuUiHandler::GoToQuest(const std::string& questId) {
    for (QuestTab tab : {QuestTab::Beginner, QuestTab::Daily, QuestTab::Weekly}) {
        const QuestDataModel* quest = QuestOf(tab);
        if (quest && quest->QuestId == questId) Select(tab);
    }
}

void QuestMenuUiHandler::ShowBeginnerQuest() {
    Show();
    Select(QuestTab::Beginner);
}

// What is in a chest closes before the screen does.
void QuestMenuUiHandler::OnBackButtonPressed() {
    if (_chestPopupContainerView->Object().IsActive()) return _chestPopupContainerView->Hide();
    QuestScreenUiHandler::OnBackButtonPressed();
}

void QuestMenuUiHandler::Select(QuestTab tab) {
    _currentQuestTab = tab;
    Of(tab).Switch->SetOnQuietly(true);
    for (const Tab& other : _tabs) other.Content->SetActive(&other == &Of(tab));
    bool isCampaign = tab == QuestTab::Campaign;
    _claimAllLabel->SetStringID(isCampaign ? "LABEL_CLAIM_ALL_CAMPAIGN_QUEST" : "LABEL_CLAIM_ALL_POINT_QUEST");
    _chestPopupContainerView->Hide();
    if (isCampaign) Of(tab).Content->Get<ScrollView>()->SetVerticalPosition(1);  // what is reached stands first
    ShowClaims();
}

// ---- What there is to claim

const QuestDataModel* QuestMenuUiHandler::QuestOf(QuestTab tab) const {
    switch (tab) {
        case QuestTab::Beginner: return _beginnerQuestUiHandler->CurrentQuest();
        case QuestTab::Daily: return _quests->GetQuestByName("Daily");
        case QuestTab::Weekly: return _quests->GetQuestByName("Weekly");
        case QuestTab::Campaign: return nullptr;
    }
    return nullptr;
}

int QuestMenuUiHandler::CountWaiting(QuestTab tab) const {
    if (tab == QuestTab::Campaign) return static_cast<int>(_milestones->Reached().size());
    if (tab == QuestTab::Beginner) return _beginnerQuestUiHandler->TotalNotif();
    const QuestDataModel* quest = QuestOf(tab);
    return quest ? _quests->QuestNotificationCount(*quest) : 0;
}

bool QuestMenuUiHandler::CanClaimAll() const {
    if (_isClaimingAll || CountWaiting(_currentQuestTab) == 0) return false;
    const QuestDataModel* quest = QuestOf(_currentQuestTab);
    return !quest || CountClaims(*quest, *_playerTasks) > 0;
}

int QuestMenuUiHandler::TotalNotif() const {
    int total = 0;
    for (size_t tab = 0; tab < _tabs.size(); ++tab) total += CountWaiting(static_cast<QuestTab>(tab));
    return total;
}

bool QuestMenuUiHandler::Holds(CurrencyType currency) const {
    auto waiting = RewardsOf(_milestones->Reached());
    for (QuestTab tab : {QuestTab::Beginner, QuestTab::Daily, QuestTab::Weekly}) {
        const QuestDataModel* quest = QuestOf(tab);
        if (!quest || CountWaiting(tab) == 0) continue;
        int points = _playerTasks->GetQuestPoint(quest->QuestId);
        for (const auto& task : quest->Items)  // what they bring may open a chest
            if (_playerTasks->CouldClaimQuestItem(*quest, *task)) points += task->Point;
        for (const QuestReward& chest : quest->Rewards)
            if (chest.Point <= points && !_playerTasks->IsCollected(quest->QuestId, chest.Point))
                AddUp(waiting, chest.Reward.Rewards);
    }
    return std::ranges::any_of(waiting, [&](const auto& reward) {
        auto sum = dynamic_cast<const CurrencyRewardItem*>(reward.get());
        return sum && sum->Type == currency;
    });
}

std::string QuestMenuUiHandler::BeginnerQuestID() const { return _beginnerQuestUiHandler->GetBeginnerQuestId(); }

void QuestMenuUiHandler::GetNotification(Callback<int> answer) {
    answer(TotalNotif());
    if (_isTelling || IsActiveAndEnabled()) return;  // the open screen asks by itself
    double wait = _asksAgainAt - _clock->Seconds();
    if (wait <= 0) return AskForProgress();
    if (std::exchange(_isAskingSoon, true)) return;
    _scheduler->AddScheduledAction(static_cast<float>(wait), On(&QuestMenuUiHandler::AskForProgress));
}

void QuestMenuUiHandler::AskForProgress() {
    _isAskingSoon = false;
    _asksAgainAt = _clock->Seconds() + SecondsBetweenRequests;
    _playerTasks->UpdateQuestStatus(On([this](auto) { TellSideBar(); }), Loading::Quiet);
    _requests->GetMilestone.Quietly({_player->PlayerId()}, On([this](std::shared_ptr<GetMilestoneResponse> reply) {
        if (!reply->IsSuccess || !reply->Milestone) return;
        if (IsActiveAndEnabled()) return;  // it has asked by itself
        _milestones->Keep(reply->Milestone->Milestones);
        TellSideBar();
    }));
}

void QuestMenuUiHandler::TellSideBar() {
    _isTelling = true;
    _sideBar->CheckQuestNotifs();
    _isTelling = false;
}

void QuestMenuUiHandler::ShowClaims() {
    for (size_t tab = 0; tab < _tabs.size(); ++tab)
        _tabs[tab].Badge->SetActive(CountWaiting(static_cast<QuestTab>(tab)) > 0);
    _claimAllButton->SetInteractable(CanClaimAll());
    _sideBar->CheckQuestNotifs();
}

// ---- Lists

void QuestMenuUiHandler::LoadAll() {
    _asksAgainAt = _clock->Seconds() + SecondsBetweenRequests;
    _resetTimerDailyQuest->CountTo(EndOfGameDay(_clock->UtcNow()));
    _resetTimerWeeklyQuest->CountTo(EndOfGameWeek(_clock->UtcNow()));
    if (_quests->Quests().empty())
        _quests->Init(On([this](const BaseResponse& reply) {
            if (reply.IsSuccess) DisplayAllQuest();  // otherwise the refused progress tells it
        }));
    _playerTasks->UpdateQuestStatus(On([this](std::shared_ptr<GetPlayerQuestStatusResponse> reply) {
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.quest_get_failed");
        DisplayAllQuest();
    }));
    _milestones->Load();
}

void QuestMenuUiHandler::DisplayAllQuest() {
    if (const QuestDataModel* daily = QuestOf(QuestTab::Daily)) _dailyQuest->Display(*this, *daily, 0);
    if (const QuestDataModel* weekly = QuestOf(QuestTab::Weekly)) _weeklyQuest->Display(*this, *weekly, 0);
    _beginnerQuestUiHandler->DisplayQuest(*this);
    ShowClaims();
}

Routine QuestMenuUiHandler::CountPhases() {
    for (;;) {
        _beginnerQuestUiHandler->ShowTimes();
        co_await Seconds(1);
    }
}

// ---- Tasks

void QuestMenuUiHandler::ClaimPoint(const std::string& questId, const std::shared_ptr<QuestItem>& task, Vector3 from) {
    if (_isClaimingAll) return;
    PlaySfx("SFX_ButtonAccept");
    _playerTasks->ClaimQuestPoint(
        questId, task->QuestItemId, On([this, questId, task, from](std::shared_ptr<ClaimQuestResponse> reply) {
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.quest_claim_point_failed");
            ShowGain(from);
            DisplayAllQuest();
            HoldWays();
            _analytics->TrackQuest_Complete(task->Description);
            _signalManager->Fire(ClaimQuestSuccessSignal(questId));
        }));
}

void QuestMenuUiHandler::ClaimAll() {
    if (_currentQuestTab == QuestTab::Campaign) return _milestones->ClaimAll();
    const QuestDataModel* quest = QuestOf(_currentQuestTab);
    if (!quest || std::exchange(_isClaimingAll, true)) return;
    PlaySfx("SFX_ButtonAccept");
    ShowClaims();
    _playerTasks->ClaimAllQuestPoint(
        quest->QuestId, On([this, questId = quest->QuestId](std::shared_ptr<ClaimQuestResponse> reply) {
            _isClaimingAll = false;
            if (reply->IsSuccess) ShowGain(_claimAllButton->Object().WorldPosition());
            DisplayAllQuest();
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.quest_claim_point_failed");
            _signalManager->Fire(ClaimQuestSuccessSignal(questId));
        }));
}

void QuestMenuUiHandler::ShowGain(Vector3 from) {
    _chestPopupContainerView->Hide();
    StopRoutine(_medalFlight);
    _medalFlight = StartRoutine(FlyMedals(from));
}

Routine QuestMenuUiHandler::FlyMedals(Vector3 from) {
    const QuestPanelView& panel = _currentQuestTab == QuestTab::Beginner ? _beginnerQuestUiHandler->Panel()
                                  : _currentQuestTab == QuestTab::Weekly ? *_weeklyQuest
                                                                         : *_dailyQuest;
    SceneObject& medals = _vfxMedalQuest->Object();
    medals.SetActive(false);
    medals.SetWorldPosition(from);
    medals.SetActive(true);
    _vfxMedalQuest->SetTarget(panel.Medal());
    _vfxMedalQuest->Attract = false;
    _vfxMedalQuest->CurTime = 0;
    co_await Seconds(0.2f);
    _vfxMedalQuest->Attract = true;
    co_await Seconds(0.125f);
    PlayClaimEffect();
    co_await Seconds(0.5f);
    _vfxMedalQuest->Object().SetActive(false);
}

// ---- Chests

void QuestMenuUiHandler::TogglePreview(const ChestContainerView& chest) {
    bool isShown = _chestPopupContainerView->Object().IsActive() && _previewed == &chest;
    if (isShown) return _chestPopupContainerView->Hide();
    _previewed = &chest;
    _chestPopupContainerView->Show(chest);
    _signalManager->Fire(ButtonClickedSignal("passive_income_window"));
}

void QuestMenuUiHandler::CollectReward(const std::string& questId, int point, Callback<> onSuccess) {
    const QuestDataModel* quest = _quests->GetQuest(questId);
    if (!quest || std::exchange(_isRequestingClaim, true)) return;
    _chestPopupContainerView->Hide();
    PlaySfx("SFX_ButtonAccept");
    _playerTasks->CollectQuestReward(questId, point,
        On([this, questId, point, onSuccess, name = quest->Name](std::shared_ptr<CollectQuestResponse> reply) {
            _isRequestingClaim = false;
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.quest_claim_reward_failed");
            onSuccess();
            for (QuestPanelView* panel : {_dailyQuest.get(), _weeklyQuest.get(), &_beginnerQuestUiHandler->Panel()})
                panel->TakeAlong(questId, point);
            DisplayAllQuest();
            OnCollected(*reply, name, point);
        }));
}

void QuestMenuUiHandler::OnCollected(const CollectQuestResponse& reply, const std::string& questName, int point) {
    auto attached = reply.Get<RewardsAttachment>();
    if (!attached) return;
    const RewardItems& rewards = attached->Rewards.Rewards;
    auto isNamed = [&](const char* part) { return questName.find(part) != std::string::npos; };
    if (isNamed("Daily")) {
        _analytics->TrackDailyQuest_Complete(std::to_string(point));
        TrackRewardAnalytic<QuestDailyChestAnalyticSignal>(*_signalManager, rewards);
    } else if (isNamed("Weekly")) {
        _analytics->TrackWeeklyQuest_Complete(std::to_string(point));
        TrackRewardAnalytic<QuestWeeklyChestAnalyticSignal>(*_signalManager, rewards);
    } else if (isNamed("Beginner Quest")) {
        TrackRewardAnalytic<QuestBeginnerChestAnalyticSignal>(*_signalManager, rewards);
    }
    _vfxClaimQuestBig->SetActive(true);
    _signalManager->Fire(ClaimChestSuccessSignal());
    _signalManager->Fire(DisplayRewardPopupSignal(rewards, On([this] {
        _vfxClaimQuestBig->SetActive(false);
        // Other quests may ask for chests of this one.
        _playerTasks->UpdateQuestStatus(On([this](auto) { DisplayAllQuest(); }), Loading::Quiet);
    })));
}

}  // namespace ZVK
