#include "quests/board/OutgameQuestMenuUiHandler.h"

#include "data/events/EventDataManager.h"
#include "data/player/PlayerTasks.h"
#include "data/quests/QuestDataManager.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/FilledImage.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/GameClock.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/Scheduler.h"
#include "hub/MainMenuController.h"
#include "hub/SideUiHandler.h"
#include "quests/EventBannerView.h"
#include "quests/board/QuestSignals.h"
#include "quests/board/QuestViews.h"
#include "records/Attachments.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"
#include "views/RewardListView.h"
#include "views/TimeLabel.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// ---- A trophy

DEFINE_COMPONENT(
    OutgameQuestRewardView, FIELDS(_amount, _rewards, _claimButton, _whenRunning, _whenReached, _whenClaimed), EVENTS())

void OutgameQuestRewardView::Init(
    OutgameQuestMenuUiHandler& parent, const EventQuestDataModel& quest, const QuestReward& reward) {
    bool isClaimed = _playerTasks->IsCollected(quest.QuestId, reward.Point);
    bool isReached = _playerTasks->CouldClaimReward(quest, reward.Point);
    _amount->SetValue(std::to_string(reward.Point));
    for (const auto& part : _whenRunning) part->SetActive(!isReached && !isClaimed);
    for (const auto& part : _whenReached) part->SetActive(isReached);
    for (const auto& part : _whenClaimed) part->SetActive(isClaimed);
    _rewards->Show(reward.Reward.Rewards, true);
    _claimButton->Clicked.Set({&parent, [&parent, point = reward.Point] { parent.ClaimReward(point); }});
}

// ---- The screen

DEFINE_COMPONENT(OutgameQuestMenuUiHandler,
    FIELDS(_claimAllButton, _informationButton, _toggleReward, _rewardBadge, _questBadge, _rewardContainer,
        _questContainer, _title, _totalPoint, _questTray, _rewardRows, _rewardSlider, _banner, _itemHighlight,
        _textHighlight, _frameHighlight, _timerText, _timerLine),
    EVENTS())

void OutgameQuestMenuUiHandler::OnCreate() {
    QuestScreenUiHandler::OnCreate();
    _toggleReward->Changed.Add(On([this](bool isOn) {
        PlaySfx("SFX_TabMini");
        ShowTab(!isOn);
    }));
    _informationButton->Clicked.Add(On(&OutgameQuestMenuUiHandler::ShowInformation));
    _claimAllButton->Clicked.Add(On(&OutgameQuestMenuUiHandler::ClaimAllPoint));
}

void OutgameQuestMenuUiHandler::ShowEvent(const std::string& eventId, Callback<> onBack) {
    if (!_quests->GetEventQuest(eventId)) return Log::Warning("The event {} has no quest", eventId);
    _eventId = eventId;
    AddBackListener(std::move(onBack));
    _signalManager->Fire(OutgameQuestOpenSignal(EventName()));
    Show();
}

void OutgameQuestMenuUiHandler::OnEnable() {
    _isClaimingAll = _isClaimingReward = false;
    _toggleReward->SetOnQuietly(true);
    ShowTab(false);
    _title->SetValue(_events->GetEventTitle(_eventId));
    StartRoutine(KeepTime());
    _banner->Show(Event());
    SetHighlight();
    Display();
    UpdatePlayerQuestStatus();
}

const EventDataModel* OutgameQuestMenuUiHandler::Event() const { return _events->Item(_eventId); }
const EventQuestDataModel* OutgameQuestMenuUiHandler::Quest() const { return _quests->GetEventQuest(_eventId); }

std::string OutgameQuestMenuUiHandler::EventName() const {
    auto info = GetInfo<NameEventInfo>(Event());
    return info && !info->Name.empty() ? info->Name : _eventId;
}

void OutgameQuestMenuUiHandler::ShowTab(bool areTasks) {
    _questContainer->SetActive(areTasks);
    _rewardContainer->SetActive(!areTasks);
}

void OutgameQuestMenuUiHandler::ShowInformation() {
    auto lore = GetInfo<EventLoreInfo>(Event());
    _signalManager->Fire(
        lore ? ShowInformationSignal(lore->Lore) : ShowInformationSignal(InformationType::Event_Quest));
}

// ---- The head

void OutgameQuestMenuUiHandler::SetTimer() {
    DateTime now = _clock->UtcNow();
    auto end = GetEndTime(Event(), now);
    _timerLine->SetActive(end.has_value());
    AvailabilityLabel(end ? std::optional(*end - now) : std::nullopt).ShowIn(*_timerText);
}

// Some events end in the middle of the day.
Routine OutgameQuestMenuUiHandler::KeepTime() {
    while (true) {
        SetTimer();
        co_await Seconds(1);
    }
}

namespace {

std::string Colored(const std::string& name) { return Format("<color=#ffb140>{0}</color>", name); }

}  // namespace

void OutgameQuestMenuUiHandler::SetHighlight() {
    _frameHighlight->Object().SetActive(false);
    _icons->Show(*_frameHighlight, nullptr);
    _itemHighlight->Object().SetActive(false);
    _textHighlight->SetValue("");
    auto show = [this](const std::string& name, const std::string& format) {
        if (!name.empty()) _textHighlight->SetValue(Format(format, Colored(name)));
    };
    const EventDataModel* event = Event();
    if (auto pair = GetInfo<AvatarFrameHighlightInfo>(event)) {
        SetHighlight(*pair, GetEventHighlightItem(*event));
    } else if (auto highlight = GetInfo<ItemHighlightInfo>(event)) {
        const std::string& id = highlight->ItemId;
        show(_shards->GetItemName(id), GetEventHighlightItem(*event));
        _itemHighlight->Object().SetActive(!id.empty());
        auto reward = std::make_shared<GameItemRewardItem>(id, 1);
        _itemHighlight->Init(reward.get(), On([this, reward] { _signalManager->Fire(DisplayTooltipPopup(reward)); }));
    } else if (auto currency = GetInfo<CurrencyHighlightInfo>(event)) {
        show(ToGameTerm(currency->CurrencyType), GetEventHighlightCurrency(*event));
        _itemHighlight->Object().SetActive(true);
        _itemHighlight->SetCurrency(currency->CurrencyType);
        _itemHighlight->SetOnClick({});
    }
}

void OutgameQuestMenuUiHandler::SetHighlight(const AvatarFrameHighlightInfo& highlight, const std::string& format) {
    auto avatar = dynamic_cast<const AvatarDataModel*>(_items->GetItemData(highlight.AvatarId));
    auto frame = dynamic_cast<const FrameDataModel*>(_items->GetItemData(highlight.FrameId));
    _textHighlight->SetValue(
        Format(format, Colored(avatar ? avatar->Name : "") + " & " + Colored(frame ? frame->Name : "")));
    _itemHighlight->Object().SetActive(avatar != nullptr);
    if (avatar) _itemHighlight->SetAvatar(highlight.AvatarId);
    _itemHighlight->SetOnClick({});
    if (!frame) return;
    _icons->GetFrameIcon(
        highlight.FrameId, _icons->Into(*_frameHighlight, On([this] { _frameHighlight->Object().SetActive(true); })));
}

// ---- The lists

void OutgameQuestMenuUiHandler::UpdatePlayerQuestStatus() {
    _playerTasks->UpdateQuestStatus(On([this](std::shared_ptr<GetPlayerQuestStatusResponse> reply) {
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.quest_get_failed");
        Display();
    }));
}

void OutgameQuestMenuUiHandler::Display() {
    const EventQuestDataModel* quest = Quest();
    if (!quest) return;
    _totalPoint->SetValue(std::to_string(_playerTasks->GetQuestPoint(quest->QuestId)));
    _questTray->Show(*this, *quest, InEventOrder(*quest, *_playerTasks));
    bool canClaim = CountClaims(*quest, *_playerTasks) > 0;
    _questBadge->SetActive(canClaim);
    _claimAllButton->SetInteractable(!_isClaimingAll && canClaim);

    auto rewards = quest->Rewards;
    std::ranges::stable_sort(rewards, {}, &QuestReward::Point);
    _rewardBadge->SetActive(std::ranges::any_of(
        rewards, [&](const QuestReward& reward) { return _playerTasks->CouldClaimReward(*quest, reward.Point); }));
    size_t claimed = 0;
    _rewardRows.Show(rewards.size(), [&](OutgameQuestRewardView& row, size_t place) {
        row.Init(*this, *quest, rewards[place]);
        claimed += _playerTasks->IsCollected(quest->QuestId, rewards[place].Point);
    });
    _rewardSlider->Amount = rewards.empty() ? 0 : static_cast<float>(claimed) / static_cast<float>(rewards.size());
    _sideBar->CheckQuestNotifs();
}

// ---- Claims

void OutgameQuestMenuUiHandler::ClaimPoint(
    const std::string& questId, const std::shared_ptr<QuestItem>& task, Vector3 /*from*/) {
    if (_isClaimingAll) return;
    PlaySfx("SFX_ButtonAccept");
    _playerTasks->ClaimQuestPoint(
        questId, task->QuestItemId, On([this, task](std::shared_ptr<ClaimQuestResponse> reply) {
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.quest_claim_point_failed");
            PlayClaimEffect();
            Display();
            HoldWays();
            _signalManager->Fire(OutgameQuestClaimSignal(EventName(), task->Description));
        }));
}

void OutgameQuestMenuUiHandler::ClaimAllPoint() {
    const EventQuestDataModel* quest = Quest();
    if (!quest || std::exchange(_isClaimingAll, true)) return;
    PlaySfx("SFX_ButtonAccept");
    _claimAllButton->SetInteractable(false);
    _playerTasks->ClaimAllQuestPoint(quest->QuestId, On([this](std::shared_ptr<ClaimQuestResponse> reply) {
        _isClaimingAll = false;
        Display();
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.quest_claim_point_failed");
        PlayClaimEffect();
    }));
}

void OutgameQuestMenuUiHandler::ClaimReward(int point) {
    const EventQuestDataModel* quest = Quest();
    if (!quest || std::exchange(_isClaimingReward, true)) return;
    PlaySfx("SFX_ButtonAccept");
    _playerTasks->CollectQuestReward(
        quest->QuestId, point, On([this, point, id = quest->QuestId](std::shared_ptr<CollectQuestResponse> reply) {
            _isClaimingReward = false;
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.quest_claim_reward_failed");
            Display();
            auto attached = reply->Get<RewardsAttachment>();
            if (!attached) return;
            const RewardItems& rewards = attached->Rewards.Rewards;
            _signalManager->Fire(DisplayRewardPopupSignal(rewards));
            _signalManager->Fire(OutgameQuestTrophyClaimSignal(EventName(), point));
            IterateRewardItems(rewards, [&](int32_t amount, const std::string& name) {
                _signalManager->Fire(OutgameQuestRewardAnalyticSignal(amount, name, id));
            });
        }));
}

// ---- The way to a task

void OutgameQuestMenuUiHandler::RedirectElsewhere(QuestRedirection target) {
    auto later = [this](Callback<> action) { _scheduler->AddScheduledAction(0.4f, std::move(action)); };
    switch (target) {
        case QuestRedirection::Quest:
        case QuestRedirection::Dungeon:
            if (!_features->FindOrTell(HubFeature::EventSelection)) return;
            GoToTab(MainTabScreen::City);
            return later(On([this] { _controller->OpenEventSelection(); }));
        case QuestRedirection::PremiumStore:
            if (!_features->FindOrTell(HubFeature::Deals)) return;  // tasks ask for those, not for diamonds
            FadeOut();
            return later(On([this] { _features->Open(HubFeature::Deals); }));
        default: return FadeOut();
    }
}

}  // namespace ZVK
