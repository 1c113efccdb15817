#include "store/offers/HomeOffers.h"

#include "data/player/PlayerDataManager.h"
#include "engine/Format.h"
#include "engine/Settings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "foundation/GameClock.h"
#include "foundation/NotificationSignals.h"
#include "foundation/RecordRules.h"
#include "store/offers/LimitedDealsMenuUIHandler.h"
#include "store/offers/SpecialOfferManager.h"
#include "store/offers/SpecialOfferPopups.h"
#include "store/premium/PremiumStoreManager.h"
#include "views/Countdown.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

// ---- Both buttons

DEFINE_COMPONENT(HomeOfferButton, FIELDS(_button, _icon), EVENTS())

void HomeOfferButton::Initialize() {
    _signalManager->Subscribe<PremiumStoreManagerReadySignal>(this, [this] { Calculate(); });
    _signalManager->Subscribe<UpdateSpecialOfferHomeButtonSignal>(this, [this] { Calculate(); });
    _signalManager->Subscribe<PurchaseSpecialOfferSuccessSignal>(this, [this] { Calculate(); });
    Calculate();
}

void HomeOfferButton::OnCreate() {
    _button->Clicked.Add(On([this] { Open(); }));
}

void HomeOfferButton::ShowIcon(const Shared::SpecialOfferDataModel& offer) {
    _iconManager->LoadSpecialOfferIcon(offer, IntoEmpty(*_iconManager, *_icon));
}

// ---- All offers

DEFINE_COMPONENT(LimitedDealsButtonUIHandler, FIELDS(_label, _notification), EVENTS())

void LimitedDealsButtonUIHandler::Calculate() {
    if (!_premiumStoreManager->Ready()) return Hide();
    auto running = _offers->Running();
    if (running.empty()) {
        if (std::exchange(_shownId, "") != "") ScheduleNotification({});  // it may have been bought elsewhere
        return Hide();
    }
    const RunningOffer& first = *std::ranges::min_element(running, {}, &RunningOffer::End);
    Show();
    SetNotification();
    if (std::exchange(_shownId, first.Offered->OfferedId) == first.Offered->OfferedId) return;
    _label->CountTo(first.End, On([this] { _signalManager->Fire(UpdateSpecialOfferHomeButtonSignal()); }));
    ScheduleNotification(first.End);
    ShowIcon(*first.Offer);
}

void LimitedDealsButtonUIHandler::ScheduleNotification(std::optional<DateTime> deadline) {
    for (auto [name, before] : {std::pair("special_offer_30_minutes_left", TimeSpan::FromMinutes(30)),
             {"special_offer_1_day_left", TimeSpan::FromDays(1)}}) {
        _signalManager->Fire(CancelScheduledNotificationSignal(name));
        if (!deadline) continue;
        auto delay = static_cast<int>((*deadline - before - _clock->UtcNow()).TotalSeconds());
        if (delay >= 1) _signalManager->Fire(ScheduleNotificationsSignal(name, delay));
    }
}

// One that was seen speaks for all.
void LimitedDealsButtonUIHandler::SetNotification() {
    bool isSeen = std::ranges::any_of(_offers->Running(), [this](const RunningOffer& running) {
        return _settings->GetInt(IsSeenFlag(running.Offer->SpecialOfferId)) == 1;
    });
    _notification->SetActive(!isSeen);
}

// The game's day has the date on which it ends. Here 21:00 sharp still belongs to the old one.
std::string LimitedDealsButtonUIHandler::IsSeenFlag(const std::string& offerId) const {
    DateTime now = _clock->UtcNow();
    if (now.TimeOfDay() > TimeSpan::FromHours(21)) now = now + TimeSpan::FromDays(1);
    auto day = now.ToCalendar();
    return Format("HAS_SEEN_SPECIAL_OFFER_{}_{}_{}_{}_{}", offerId, _player->PlayerId(), day.Day, day.Month, day.Year);
}

void LimitedDealsButtonUIHandler::Open() {
    for (const RunningOffer& running : _offers->Running())
        _settings->SetInt(IsSeenFlag(running.Offer->SpecialOfferId), 1);
    _limitedDealsMenuUIHandler->Show();
    SetNotification();
}

// ---- A single one

DEFINE_COMPONENT(SpecialOfferButtonUIHandler, FIELDS(), EVENTS())

// While there is only one offer, the button to all of them leads to it.
void SpecialOfferButtonUIHandler::Calculate() {
    OfferPtr first;
    auto all = _premiumStoreManager->Ready() ? _offers->Running() : std::vector<RunningOffer>();
    if (all.size() > 1)
        for (const RunningOffer& running : all)
            if (IsGateway(*running.Offer) && (!first || running.Offer->Priority < first->Priority))
                first = running.Offer;
    if (std::exchange(_storeItem, first) == first) return;
    if (!first) return Hide();
    Show();
    ShowIcon(*first);
}

void SpecialOfferButtonUIHandler::Open() {
    if (_storeItem) _signalManager->Fire(DisplaySpecialOfferPopup(_storeItem, false, true));
}

}  // namespace ZVK
