#include "hub/daily/DisplayPlayerIncomeHandler.h"

#include "data/player/PlayerDataManager.h"
#include "engine/Format.h"
#include "engine/Settings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/DeviceCulture.h"
#include "foundation/GameClock.h"
#include "foundation/GameState.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/RecordRules.h"
#include "foundation/UiLayerSaverService.h"
#include "hub/daily/TreasureChestHandler.h"
#include "story/CampaignPlayer.h"
#include "views/RewardListView.h"

#include <algorithm>
#include <cmath>

namespace ZVK {

using namespace Shared;

// ---- The popup

DEFINE_COMPONENT(DisplayPlayerIncomeHandler,
    FIELDS(_textTimer, _textCoinPerMinute, _textSoulPerMinute, _textExpPerMinute, _rewards, _nothing,
        _collectPassiveIncome, _close),
    EVENTS())

void DisplayPlayerIncomeHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _collectPassiveIncome->Clicked.Add(On(&DisplayPlayerIncomeHandler::CollectAndClose));
    _close->Clicked.Add(On([this] { Cancel(); }));
}

void DisplayPlayerIncomeHandler::Show() {
    BasePopupUiHandler::Show();
    _signalManager->Fire(WindowOpenedActivitySignal("passive_income_window"));
}

int DisplayPlayerIncomeHandler::SecondsUntilFull() const {
    return _gifts->IsHasBenefit() ? PassiveIncomeCapWithBenefit : PassiveIncomeCap;
}

void DisplayPlayerIncomeHandler::DisplayPlayerIncome() {
    if (_audioManager) _audioManager->PlaySfx("SFX_ChestOpen");
    double since = (_clock->UtcNow() - _player->Player().PassiveIncome.LastClaim).TotalSeconds();
    int cap = SecondsUntilFull();
    auto elapsed = TimeSpan::FromSeconds(std::clamp<double>(since, 0, cap));
    _textTimer->SetValue(
        Format("{:02}:{:02}:{:02}/{:02}:00:00", elapsed.Hours(), elapsed.Minutes(), elapsed.Seconds(), cap / 3600));
    const SegmentDataModel* segment = _campaign->GetCurrentSegment();
    if (!segment) return;
    _rewards->Clear();
    for (const auto& text : {_textCoinPerMinute, _textSoulPerMinute, _textExpPerMinute})
        text->SetTagValue("[value]", "0");
    for (const auto& source : segment->PassiveIncome.Incomes) {
        auto income = dynamic_cast<const CurrencyPassiveIncome*>(source.get());
        if (!income) continue;
        for (auto [type, text] : {std::pair(CurrencyType::Gold, &_textCoinPerMinute),
                 std::pair(CurrencyType::Soul, &_textSoulPerMinute), std::pair(CurrencyType::XP, &_textExpPerMinute)})
            if (income->Type == type) {
                double perMinute = static_cast<double>(income->Amount) * income->Chance * IncomesPerMinute;
                (*text)->SetTagValue("[value]", perMinute < 1 ? InDeviceCulture(Format("{:.1f}", perMinute))
                                                              : ToCurrency(static_cast<int>(std::lround(perMinute))));
            }
    }
}

void DisplayPlayerIncomeHandler::DisplayRewardsPassiveIncome(const RewardItems& rewards) {
    RewardItems shown;
    for (const auto& reward : rewards) {
        auto currency = dynamic_cast<const CurrencyRewardItem*>(reward.get());
        if (currency && currency->Type == CurrencyType::Gold) _isZeroIncome = reward->Amount < 1;
        if (currency && reward->Amount < 1) continue;
        shown.push_back(reward);
    }
    _rewards->Show(shown, true);
    _nothing->SetActive(shown.empty());
}

void DisplayPlayerIncomeHandler::CollectAndClose() {
    FadeOut();
    _signalManager->Fire(CollectPassiveIncomeActivitySignal());
    _chest->CollectChest();
    _collectHandler();
}

// ---- The notice

DEFINE_COMPONENT(PassiveIncomeNotifHandler, FIELDS(_incomeNotifContainer, _prevIncomeText, _curIncomeText), EVENTS())

constexpr char ShownIncome[] = "PlayerPassiveIncome";  // gold a minute

void PassiveIncomeNotifHandler::ResetPassiveIncomeNotifState(bool check) {
    _hasCheckedNotification = false;
    if (check) DoPassiveIncomeNotificationCheck();
}

void PassiveIncomeNotifHandler::DoPassiveIncomeNotificationCheck() {
    bool isFirst = !std::exchange(_hasCheckedNotification, true);
    float current = GetCurrentIncome(), previous = _settings->GetFloat(ShownIncome, current);
    bool isNew = isFirst && previous != current;
    _incomeNotifContainer->SetActive(isNew);
    // Behind a question that leads away nobody would have seen it.
    if (isFirst && _uiLayers->GetCurrentUiLayer() == UiLayer::Main) _settings->SetFloat(ShownIncome, current);
    if (!isNew) return;
    std::string perMinute = Localize("PASSIVE_INCOME", "PER_MINUTE");
    _prevIncomeText->SetValue("+" + ToCurrency(previous) + perMinute);
    _curIncomeText->SetValue("+" + ToCurrency(current) + perMinute);
}

float PassiveIncomeNotifHandler::GetCurrentIncome() const {
    if (const SegmentDataModel* segment = _campaign->GetCurrentSegment())
        for (const auto& source : segment->PassiveIncome.Incomes)
            if (auto income = dynamic_cast<const CurrencyPassiveIncome*>(source.get()))
                return income->Type == CurrencyType::Gold ? static_cast<float>(income->Amount * IncomesPerMinute) : 0;
    return 0;
}

}  // namespace ZVK
