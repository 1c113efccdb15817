#include "heroes/summoning/BigBannerView.h"

#include "data/player/PlayerDataManager.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/GameClock.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "heroes/summoning/GachaMenuUiHandler.h"
#include "hub/HubFeatures.h"
#include "views/Countdown.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(BigBannerView,
    FIELDS(ChildFitter, _illustration, _name, _description, _endContainer, _availability, _highlightRoot,
        _highlightText, _openGachaRatePopup, _buttonContainer, _buttonCandleContainer, _single, _tenfold,
        _rollSpiritSummon, _spiritGachaCost, _playerResource, _playerResourceIcon, _playerResourceAmount, _target,
        _targetMultiple),
    EVENTS())

void BigBannerView::OnCreate() {
    for (const auto& single : {_single.Button, _rollSpiritSummon})
        single->Clicked.Add(On([this] { Draw(SummonDrawType::Single); }));
    _tenfold.Button->Clicked.Add(On([this] { Draw(SummonDrawType::Tenfold); }));
    _openGachaRatePopup->Clicked.Add(On([this] { _menu->ShowRatePopup(_summonData); }));
    _playerResource->Clicked.Add(On([this] {
        std::string ticket = GetSummonCostItemId(*_summonData);
        _signalManager->Fire(
            DisplayTooltipPopup(std::make_shared<GameItemRewardItem>(ticket, _player->GetItemCount(ticket))));
    }));
}

void BigBannerView::SetSummonData(std::shared_ptr<const SummonDataModel> summon) {
    _summonData = std::move(summon);
    Invalidate();
}

SummonCostData BigBannerView::CostOf(SummonDrawType drawType) const {
    return GetSummonCost(_player->Player(), drawType, _summonData->Costs);
}

bool BigBannerView::IsSpiritBanner() const {
    return _summonData && IsPaidWithSpirit(CostOf(SummonDrawType::Single).Cost);
}

// ---- What is shown

void BigBannerView::Update() {
    if (!_summonData) return;
    if (std::exchange(_isInvalid, false)) Redraw();
}

void BigBannerView::Redraw() {
    _name->SetValue(GetName(*_summonData));
    _description->SetValue(GetDesc(*_summonData));
    _sprites->LoadSprite(GetBundle(*_summonData), GetBanner(*_summonData), _iconManager->Into(*_illustration));
    std::string highlight = GetHighlight(*_summonData);
    _highlightText->SetValue(highlight);
    _highlightRoot->SetActive(!highlight.empty());

    bool isSpirit = IsSpiritBanner();
    _buttonContainer->SetActive(!isSpirit);
    _buttonCandleContainer->SetActive(isSpirit);
    if (isSpirit) {
        _spiritGachaCost->SetValue(ToCurrency(std::abs(CostOf(SummonDrawType::Single).Cost->CostItem->Amount)));
    } else {
        ShowDrawButton(_single, SummonDrawType::Single);
        ShowDrawButton(_tenfold, SummonDrawType::Tenfold);
    }
    ShowOwnedTickets();
    ShowEndTime();
    _target->SetId("single_button_" + _summonData->SummonId);
    _targetMultiple->SetId("multiple_button_" + _summonData->SummonId);
    StartRoutine(TellOpened());
}

void BigBannerView::ShowDrawButton(const DrawButton& button, SummonDrawType drawType) {
    auto [cost, couldAfford] = CostOf(drawType);
    button.Root->SetActive(cost != nullptr);
    if (!cost) return;
    int amount = std::abs(cost->CostItem->Amount);
    bool isItem = dynamic_cast<const GameItemRewardItem*>(cost->CostItem.get());
    _iconManager->SetRewardIcon(*button.Icon, cost->CostItem.get());
    button.Cost->SetValue(PurseAmount::Write(amount));  // as exact as the purse above
    button.Glow->SetActive(!isItem || couldAfford);

    auto spirit = GetSummonPipeline<SpiritPointRewardAction>(*_summonData);
    button.Bonus->SetActive(spirit != nullptr);
    if (spirit)
        button.BonusText->SetValue(
            Format(Localize("SUMMONING", "LABEL_BONUS"), spirit->Point * static_cast<float>(drawType)));
}

// The screen's header shows the usual tickets.
void BigBannerView::ShowOwnedTickets() {
    std::string ticket = GetSummonCostItemId(*_summonData);
    bool isShown = !IsSpiritBanner() && !ticket.empty() && ticket != SummonTicket && ticket != PlatinumTicket;
    _playerResource->Object().SetActive(isShown);
    if (!isShown) return;
    _playerResourceAmount->SetValue(std::to_string(_player->GetItemCount(ticket)));
    _iconManager->LoadItemIcon(ticket, _iconManager->Into(*_playerResourceIcon));
}

void BigBannerView::ShowEndTime() {
    DateTime now = _clock->UtcNow();
    auto end = GetEndTime(*_summonData, now);
    _endContainer->SetActive(end.has_value());
    if (!end) return;
    Callback<> renew = On([this] { _menu->RenewBanners(); });
    _availability->CountTo(*end, *end > now ? renew : Callback<>());
}

Routine BigBannerView::TellOpened() {
    co_await Seconds(1);
    if (_menu->Object().IsLeaving) co_return;  // a lesson would point at what has gone
    _signalManager->Fire(WindowOpenedActivitySignal("summon_zivi_screen_" + _summonData->SummonId));
}

// ---- Drawing

void BigBannerView::Draw(SummonDrawType drawType) {
    if (!_summonData) return;
    bool isSingle = drawType == SummonDrawType::Single;
    _signalManager->Fire(ButtonClickedSignal(isSingle ? "single_summon_gacha" : "ten_summon_gacha"));
    auto [cost, couldAfford] = CostOf(drawType);
    if (couldAfford) return _menu->RequestSummon(drawType, _summonData);
    _menu->TellFailure();
    if (IsPaidWithSpirit(cost)) return _signalManager->Fire(ShowPopupSignal("popup.summon_insufficient_spirit_point"));
    // Tickets come with the deals, diamonds have a shelf of their own.
    const Shared::RewardItem* missing = cost ? cost->CostItem.get() : nullptr;
    bool isTicket = dynamic_cast<const Shared::GameItemRewardItem*>(missing);
    HubFeature shelf = isTicket ? HubFeature::Deals : HubFeature::PremiumShop;
    Callback<> getMore = On([this, shelf] { _features->Open(shelf); });
    if (auto currency = dynamic_cast<const Shared::CurrencyRewardItem*>(missing))
        return _features->TellMissing({currency->Type}, getMore);
    _signalManager->Fire(ShowInsufficientResourcePopupSignal::FromRewardItem(*_itemLibrary, missing, getMore));
}

}  // namespace ZVK
