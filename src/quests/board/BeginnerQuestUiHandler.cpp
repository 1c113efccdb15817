#include "quests/board/BeginnerQuestUiHandler.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerTasks.h"
#include "data/quests/QuestDataManager.h"
#include "engine/Format.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/StringExtensions.h"
#include "quests/board/QuestChests.h"
#include "quests/board/QuestMenuUiHandler.h"
#include "views/InventoryItemView.h"

#include <algorithm>
#include <cmath>

namespace ZVK {

DEFINE_COMPONENT(BeginnerQuestUiHandler,
    FIELDS(_beginnerQuestsIds, _panel, _questItemContainer, _notice, _mainReward, _mainRewardPoint, _noticeTime,
        _availabilityText, _questPhaseText, _noticePhaseText),
    EVENTS())

// ---- The phases

int BeginnerQuestUiHandler::CurrentPhase() const {
    auto open = std::ranges::find_if(
        _beginnerQuestsIds, [this](const auto& id) { return !_quests->HasFinishQuest(_quests->GetQuest(id)); });
    auto phase = static_cast<int>(open - _beginnerQuestsIds.begin()) + 1;
    return std::min(phase, static_cast<int>(_beginnerQuestsIds.size()));
}

std::string BeginnerQuestUiHandler::GetBeginnerQuestId() const {
    return _quests->IsOnBeginnerQuest() ? _beginnerQuestsIds.at(static_cast<size_t>(CurrentPhase() - 1)) : "";
}

const Shared::QuestDataModel* BeginnerQuestUiHandler::CurrentQuest() const {
    return _quests->GetQuest(GetBeginnerQuestId());
}

bool BeginnerQuestUiHandler::HasFinishLastPhase() const {
    return _quests->HasFinishQuest(_quests->GetQuest(_beginnerQuestsIds.back()));
}

std::string BeginnerQuestUiHandler::FinishTimeKey() const {
    return "BEGINNER_QUEST_LAST_FINISH_TIME_" + _player->PlayerId();
}

std::optional<DateTime> BeginnerQuestUiHandler::NextPhaseTime() const {
    auto finished = _localSettings->LoadUtcDate(FinishTimeKey());
    return finished ? std::optional(ToZVKResetTime(*finished) + TimeSpan::FromDays(1)) : std::nullopt;
}

bool BeginnerQuestUiHandler::OnNotice() const {
    auto next = NextPhaseTime();
    if (!next || HasFinishLastPhase()) return false;
    TimeSpan left = *next - _clock->UtcNow();
    return left > TimeSpan() && left <= TimeSpan::FromDays(1);  // more comes of a clock that was wrong
}

int BeginnerQuestUiHandler::TotalNotif() const {
    const Shared::QuestDataModel* quest = CurrentQuest();
    if (HasFinishLastPhase()) return 0;  // its tasks lead to nothing any more
    return quest && !OnNotice() ? _quests->QuestNotificationCount(*quest) : 0;
}

// ---- What is shown

void BeginnerQuestUiHandler::DisplayQuest(QuestMenuUiHandler& parent) {
    _parent = &parent;
    const Shared::QuestDataModel* quest = CurrentQuest();
    if (!quest) return;
    bool isWaiting = OnNotice();
    _questItemContainer->SetActive(!isWaiting);
    _notice->SetActive(isWaiting);
    _panel->Display(parent, *quest, 1);
    ShowMainReward(parent, *quest);
    std::string phase = Format(Localize("BEGINNER_QUEST", "LABEL_PHASE"), ToOrder(CurrentPhase()), CurrentPhase());
    _questPhaseText->SetValue(phase);
    _noticePhaseText->SetValue(phase);
    ShowTimes();
}

void BeginnerQuestUiHandler::ShowMainReward(QuestMenuUiHandler& parent, const Shared::QuestDataModel& quest) {
    auto main = std::ranges::max_element(quest.Rewards, {}, &Shared::QuestReward::Point);
    bool isThere = main != quest.Rewards.end() && !main->Reward.Rewards.empty();
    _mainReward->Object().SetActive(isThere);
    _mainRewardPoint->SetValue(isThere ? std::to_string(main->Point) : "");
    if (!isThere) return;
    bool canBeClaimed = _playerTasks->CouldClaimReward(quest, main->Point);
    auto reward = main->Reward.Rewards.front();
    _mainReward->Init(
        reward.get(), {&parent, [this, &parent, canBeClaimed, reward, id = quest.QuestId, point = main->Point] {
                           if (!canBeClaimed) return _signalManager->Fire(DisplayTooltipPopup(reward));
                           parent.CollectReward(
                               id, point, On([this] { _localSettings->SaveDate(FinishTimeKey(), _clock->UtcNow()); }));
                       }});
    _mainReward->Notif->SetActive(canBeClaimed);
    _mainReward->Overlay->SetActive(_playerTasks->IsCollected(quest.QuestId, main->Point));
}

void BeginnerQuestUiHandler::ShowTimes() {
    _availabilityText->SetValue(BeginnerQuestEnd(_quests->BeginnerQuestLastDay() - _clock->UtcNow()));
    if (!_notice->IsActive()) return;
    if (!OnNotice()) {
        if (CurrentQuest()) _parent->DisplayAllQuest();  // its claims count again
        return;
    }
    TimeSpan left = *NextPhaseTime() - _clock->UtcNow();
    _noticeTime->SetValue(
        Format("{0}:{1:02}:{2:02}", static_cast<int>(left.TotalHours()), left.Minutes(), left.Seconds()));
}

std::string BeginnerQuestEnd(TimeSpan left) {
    auto say = [](double value, std::string_view unit) {
        constexpr std::string_view usual = "Beginner Quest ends in : <color=#FFB140>{0} {1}(s)<size=42></size></color>";
        return Format(Localize("BEGINNER_QUEST", "LABEL_END", usual), static_cast<int>(std::ceil(value)),
            Localize("BEGINNER_QUEST", ToUpper(unit), unit));
    };
    if (left.TotalDays() >= 1) return say(left.TotalDays(), "Day");
    if (left.TotalHours() >= 1) return say(left.TotalHours(), "Hour");
    if (left.TotalMinutes() >= 1) return say(left.TotalMinutes(), "Minute");
    return say(std::max(0.0, left.TotalSeconds()), "Second");
}

}  // namespace ZVK
