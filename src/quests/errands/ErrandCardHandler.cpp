#include "quests/errands/ErrandCardHandler.h"

#include "engine/Clock.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "views/InventoryItemView.h"

namespace ZVK {

DEFINE_COMPONENT(ErrandCardHandler,
    FIELDS(GoButton, SpeedUpButton, ClaimButton, _errandNameText, _stars, _rewardItemIcon, _states, _durationText,
        _expiresText, _progressBar, _progressBarText),
    EVENTS())

void ShowReward(InventoryItemView& view, const Shared::ErrandDataModel& errand, SignalManager& signals) {
    const auto& rewards = errand.Rewards.Rewards;
    if (rewards.empty()) return view.Init(nullptr);
    view.Init(rewards.front().get(),
        {&view, [&signals, reward = rewards.front()] { signals.Fire(DisplayTooltipPopup(reward)); }});
}

void ErrandCardHandler::InitErrandCard(ErrandModel errand, Record record) {
    _errand = std::move(errand);
    _record = std::move(record);
    _errandNameText->SetValue(GetTitle(*_errand));
    _stars->SetValue(Stars(_errand->Tier));
    _durationText->SetTagValue("[minute]", std::to_string(_errand->Time));
    ShowReward(*_rewardItemIcon, *_errand, *_signalManager);
    SetErrandCardStatus();
}

TimeSpan ErrandCardHandler::TimeLeft() const { return ZVK::TimeLeft(*_errand, *_record, _clock->UtcNow()); }

void ErrandCardHandler::Update() {
    int64_t second = _clock->UtcNow().UnixSeconds();
    if (_record && second != std::exchange(_shownSecond, second)) SetErrandCardStatus();
    if (IsCountingDownTimeLeft() && TimeLeft() <= TimeSpan()) OnErrandComplete();
}

void ErrandCardHandler::SetErrandCardStatus() {
    auto state = static_cast<size_t>(StateOf(_record.get(), _clock->UtcNow()));
    for (size_t i = 0; i < _states.size(); ++i) _states[i]->SetActive(i == state);
    if (!_record) return;
    if (_record->Complete) return ShowExpiry();
    auto left = std::max<int64_t>(0, TimeLeft().Ticks / TimeSpan::PerSecond);
    _progressBarText->SetValue(Format("{0:02} : {1:02} : {2:02}", left / 3600, left / 60 % 60, left % 60));
    _progressBar->SetValue(static_cast<float>(1 - TimeLeft().TotalMinutes() / std::max(1, _errand->Time)));
}

void ErrandCardHandler::ShowExpiry() {
    TimeSpan left = GetExpireTime(*_record) - _clock->UtcNow();
    bool isLong = left >= TimeSpan::FromHours(1);
    _expiresText->SetTagValue("[hour]", std::to_string(static_cast<int>(left.TotalHours())));
    _expiresText->SetTagValue("[minute]", std::to_string(static_cast<int>(left.TotalMinutes())));
    _expiresText->SetStringID(isLong ? "LABEL_EXPIRES_HOUR" : "LABEL_EXPIRES_MINUTE");
}

}  // namespace ZVK
