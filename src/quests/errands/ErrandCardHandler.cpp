#include "quests/errands/ErrandCardHandler.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "views/Countdown.h"
#include "views/InventoryItemView.h"

namespace ZVK {

DEFINE_COMPONENT(ErrandCardHandler,
    FIELDS(GoButton, SpeedUpButton, ClaimButton, _errandNameText, _stars, _rewardItemIcon, _states, _durationText,
        _timeLeft, _expires, _progressBar),
    EVENTS())

void ShowReward(InventoryItemView& view, const Shared::ErrandDataModel& errand, SignalManager& signals) {
    const auto& rewards = errand.Rewards.Rewards;
    if (rewards.empty()) return view.SetCurrency(Shared::CurrencyType::Gold);  // the usual picture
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

TimeSpan ErrandCardHandler::TimeLeft() const { return ZVK::TimeLeft(*_record, _clock->UtcNow()); }

void ErrandCardHandler::Update() {
    if (!IsCountingDownTimeLeft()) return;
    _progressBar->SetValue(static_cast<float>(1 - TimeLeft().TotalMinutes() / std::max(1, _errand->Time)));
}

void ErrandCardHandler::SetErrandCardStatus() {
    ErrandState state = StateOf(_record.get(), _clock->UtcNow());
    for (size_t i = 0; i < _states.size(); ++i) _states[i]->SetActive(i == static_cast<size_t>(state));
    if (state == ErrandState::Running)
        _timeLeft->CountTo(_clock->UtcNow() + TimeLeft(), On([this] { OnErrandComplete(); }));
    if (state == ErrandState::Completed) _expires->CountTo(GetExpireTime(*_record), On([this] { OnErrandExpired(); }));
}

}  // namespace ZVK
