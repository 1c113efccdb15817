#include "hub/daily/DailyBonusCardHandler.h"

#include "bundles/AssetBundleLoader.h"
#include "data/items/ItemDataLibrary.h"
#include "data/player/DailyBonusDataManager.h"
#include "engine/Animator.h"
#include "engine/Layouts.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "hub/daily/DailyBonusUiHandler.h"
#include "views/IconManager.h"
#include "views/InventoryItemView.h"

#include <algorithm>

namespace ZVK {

namespace {

// What a row says of its reward, in the player's language.
Shared::DetailInfo InLanguage(const Shared::DetailInfo& written) {
    Shared::DetailInfo detail = written;
    auto say = [&](std::string& text, const char* part) {
        text = Localize("DAILY_BONUS", ToUpper(written.IconId) + part, text);
    };
    say(detail.Name, "_NAME");
    say(detail.Type, "_TYPE");
    say(detail.Description, "_DESCRIPTION");
    return detail;
}

}  // namespace

// ---- A card

DEFINE_COMPONENT(DailyBonusCardHandler,
    FIELDS(_dayText, _todayStyle, _todayNameStyle, _claimedStamp, _rewardItem, _currentDayFlag, _otherDays, _button,
        _animator, _target, _name, _kind),
    EVENTS())

void DailyBonusCardHandler::SetupDailyBonusCard(
    DailyBonusUiHandler& screen, const Shared::DailyLoginDataModel& row, bool isMainReward) {
    ResetDailyBonusCard();
    Object().SetActive(true);
    _screen = &screen;
    _loginDataModel = row;
    _isMainRewardCard = isMainReward;

    // After the first four weeks the days of each week are counted anew.
    _dayText->SetTagValue("[day]", std::to_string(row.Day > 28 ? (row.Day - 1) % 7 + 1 : row.Day));
    SetRewardIcon(row.Reward);

    bool isClaimed = row.Day < _dailyBonus->LoginDay();
    bool isClaimable = row.Day == _dailyBonus->LoginDay() && screen.IsRewardWaiting();
    SetClaimed(isClaimed);
    if (!isClaimed) SetCurrentDayFlag(isClaimable);
    if (isClaimable)
        _button->Clicked.Set(On([this] {
            _screen->ClaimReward(*this, On([this] {
                SetCurrentDayFlag(false);
                SetClaimed(true);
            }));
        }));
    else
        _button->Clicked.Set(On(&DailyBonusCardHandler::ShowTooltip));
}

void DailyBonusCardHandler::ResetDailyBonusCard() {
    EndLoading();
    SetCurrentDayFlag(false);
    _loginDataModel = {};
    _rewardItem->Reset();
    _claimedStamp->SetActive(false);
    Object().SetActive(false);
}

void DailyBonusCardHandler::SetRewardIcon(const Shared::RewardDataModel& reward) {
    auto detail = GetInfo<Shared::DetailInfo>(_loginDataModel.Infos);
    if (_name) _name->SetValue(detail ? InLanguage(*detail).Name : NameOf(reward));
    if (_kind) _kind->SetValue(detail ? InLanguage(*detail).Type : "");
    if (_kind) _rewardItem->Object().SetActive(!detail);  // a hero stands beside it in person
    if (detail) return _rewardItem->SetItemId(detail->IconId);
    if (reward.Rewards.empty()) return _rewardItem->Reset();

    const Shared::RewardItem* shown = reward.Rewards.back().get();
    auto item = dynamic_cast<const Shared::GameItemRewardItem*>(shown);
    if (_target) {
        auto currency = dynamic_cast<const Shared::CurrencyRewardItem*>(shown);
        std::string what(item ? item->ItemId : currency ? ZVK::NameOf(currency->Type) : "");
        if (!what.empty()) _target->SetId(what + std::to_string(shown->Amount));
    }
    if (item && Item::IsShard(item->ItemId)) {
        _isLoading = true;
        _signalManager->Fire(LoadAssetStartSignal());
        _rewardItem->SetShard(item->ItemId, On(&DailyBonusCardHandler::EndLoading));
    } else {
        _rewardItem->Init(shown);
    }
    _rewardItem->Amount->SetValue(std::to_string(shown->Amount));  // in full
    _rewardItem->Amount->Object().SetActive(true);
}

std::string DailyBonusCardHandler::NameOf(const Shared::RewardDataModel& reward) const {
    return _shardHelper->GetRewardName(reward.Rewards.empty() ? nullptr : reward.Rewards.back().get());
}

void DailyBonusCardHandler::EndLoading() {
    if (std::exchange(_isLoading, false)) _signalManager->Fire(LoadAssetEndSignal());
}

void DailyBonusCardHandler::SetClaimed(bool isClaimed) {
    _claimedStamp->SetActive(isClaimed);
    if (isClaimed) _animator->SetTrigger("Claimed");
    _button->SetInteractable(!isClaimed);
}

void DailyBonusCardHandler::SetCurrentDayFlag(bool isToday) {
    for (const auto& part : _currentDayFlag) part->SetActive(isToday);
    for (const auto& part : _otherDays) part->SetActive(!isToday);
    _dayText->Object().Get<Text>()->SetStyleInstead(isToday ? _todayStyle : "");
    if (_name) _name->SetStyleInstead(isToday ? _todayNameStyle : "");
}

void DailyBonusCardHandler::ShowTooltip() {
    if (_screen->Object().IsLeaving) return;
    _screen->StayOpen();
    if (auto info = GetInfo<Shared::DetailInfo>(_loginDataModel.Infos)) {
        Shared::DetailInfo detail = InLanguage(*info);
        _signalManager->Fire(DisplayTooltipPopup(detail.Name, detail.Type, detail.IconId, detail.Description));
    } else if (!_loginDataModel.Reward.Rewards.empty()) {
        _signalManager->Fire(DisplayTooltipPopup(_loginDataModel.Reward.Rewards.back()));
    }
}

// ---- A row of them

DEFINE_COMPONENT(DailyBonusBulkHandler,
    FIELDS(_handlesMultiple, _card, _cardParent, _dailyBonusCardHandler, _bonusCardBanner), EVENTS())

void DailyBonusBulkHandler::SetupDailyBonusBulk(DailyBonusUiHandler& screen, const Rows& rows, bool isMainReward) {
    ResetDailyBonusBulk();
    if (rows.empty() || (!_handlesMultiple && rows.size() > 1)) return;
    _isMainRewardBulk = isMainReward && !_handlesMultiple;
    Object().SetActive(true);
    for (size_t i = 0; i < rows.size(); ++i) {
        DailyBonusCardHandler& card = _handlesMultiple ? GetDailyBonusCard() : *_dailyBonusCardHandler;
        if (_handlesMultiple) card.Object().SetSiblingIndex(i);
        card.SetupDailyBonusCard(screen, rows[i], _isMainRewardBulk);
        _activeDailyBonusCards.push_back(&card);
    }
}

void DailyBonusBulkHandler::SetupBanner(const Sprite& banner) {
    if (!banner || !_bonusCardBanner) return;
    _bonusCardBanner->Object().SetActive(true);
    _bonusCardBanner->Shown = banner;
}

void DailyBonusBulkHandler::ResetDailyBonusBulk() {
    for (const auto& card : _dailyBonusCards) card->ResetDailyBonusCard();
    _activeDailyBonusCards.clear();
    if (_bonusCardBanner) _bonusCardBanner->Object().SetActive(false);
    Object().SetActive(false);
}

DailyBonusCardHandler& DailyBonusBulkHandler::GetDailyBonusCard() {
    auto free = std::ranges::find_if(_dailyBonusCards, [](const auto& card) { return !card->Object().IsActive(); });
    if (free != _dailyBonusCards.end()) return **free;
    return *_dailyBonusCards.emplace_back(_layouts->Copy(*_card, *_cardParent));
}

}  // namespace ZVK
