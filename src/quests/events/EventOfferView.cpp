#include "quests/events/EventOfferView.h"

#include "data/events/EventDataManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/SnapScroll.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationObject.h"
#include "quests/events/EventOfferManager.h"
#include "views/IconManager.h"
#include "views/TimeLabel.h"

namespace ZVK {

// ---- A banner

DEFINE_COMPONENT(EventOfferBannerView, FIELDS(_availabilityText, _name, _kind, _bannerImage), EVENTS())

void EventOfferBannerView::Initialize(const EventEntrance& entrance) {
    const Shared::EventDataModel& event = *entrance.Event;
    DateTime now = _clock->UtcNow();
    auto end = GetEndTime(&event, now);
    AvailabilityLabel(end ? std::optional(*end - now) : std::nullopt).ShowIn(*_availabilityText);
    _name->SetValue(PartName(*_events, event.EventId, entrance.Type));
    _kind->SetValue(KindName(entrance.Type));
    _events->LoadEventPicture(&event, entrance.Type == EventType::EventStore ? "banner_offer_store" : "banner_offer",
        _iconManager->Into(*_bannerImage));
}

// ---- All of them

DEFINE_COMPONENT(EventOfferView,
    FIELDS(_banners, _bannerViews, _indicatorToggles, _previousButton, _nextButton, _openButton, _closeButton,
        _showNextDayToggle),
    EVENTS())

void EventOfferView::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _closeButton->Clicked.Add(On(&EventOfferView::Cancel));
    _openButton->Clicked.Add(On(&EventOfferView::OpenEvent));
    _previousButton->Clicked.Add(On([this] { _banners->GoTo(_banners->Page() - 1); }));
    _nextButton->Clicked.Add(On([this] { _banners->GoTo(_banners->Page() + 1); }));
    _banners->PageChanged.Add(On(&EventOfferView::ShowPage));
}

bool EventOfferView::ShowEventBanner(Callback<> next) {
    _offered = _entrances->Find();
    if (_offered.empty()) return false;
    _next = std::move(next);
    _bannerViews.Show(_offered.size(), [this](auto& banner, size_t page) { banner.Initialize(_offered[page]); });
    _indicatorToggles.Show(_offered.size(), [](auto&, size_t) {});
    Show();
    _banners->GoTo(0, true);
    ShowPage(0);
    return true;
}

void EventOfferView::ShowPage(size_t page) {
    _previousButton->Object().SetActive(page > 0);
    _nextButton->Object().SetActive(page + 1 < _offered.size());
    for (size_t i = 0; i < _indicatorToggles.Count(); ++i) _indicatorToggles[i].SetOnQuietly(i == page);
}

void EventOfferView::OpenEvent() {
    GiveWay(On([this, entrance = _offered[_banners->Page()], next = std::exchange(_next, {})] {
        Callback<> closed{_manager.get(), [this, next] { _manager->ContinueAtHome(next); }};
        if (_entrances->CanEnter(entrance))
            _entrances->Enter(entrance, {}, closed);
        else
            closed();
    }));
}

void EventOfferView::Hide() {
    _manager->SetCooldown(_showNextDayToggle->IsOn());
    BasePopupUiHandler::Hide();
}

}  // namespace ZVK
