#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "quests/events/EventEntrances.h"

namespace Engine {
class SnapScroll;
class Toggle;
}  // namespace Engine

namespace ZVK {

class EventOfferManager;
class GameClock;

// One event among those offered.
class EventOfferBannerView : public Component {
    COMPONENT(EventOfferBannerView, Component)
public:
    void Initialize(const EventEntrance& entrance);

private:
    Ref<LocalizationObject> _availabilityText;
    Ref<Text> _name, _kind;
    Ref<Image> _bannerImage;
    Inject<EventDataManager> _events;
    Inject<IconManager> _iconManager;
    Inject<GameClock> _clock;
};

// The events on offer, one on each page, with a button that leads there.
class EventOfferView : public BasePopupUiHandler {
    COMPONENT(EventOfferView, BasePopupUiHandler)
public:
    // False when there is nothing to offer. `next` runs when the player is done with it, wherever it has led him.
    bool ShowEventBanner(Callback<> next);
    void Hide() override;
    void Cancel() override { BasePopupUiHandler::Cancel(std::exchange(_next, {})); }

protected:
    void OnCreate() override;

private:
    void ShowPage(size_t page);
    void OpenEvent();

    Ref<SnapScroll> _banners;
    Rows<EventOfferBannerView> _bannerViews;
    Rows<Engine::Toggle> _indicatorToggles;
    Ref<Button> _previousButton, _nextButton, _openButton, _closeButton;
    Ref<Engine::Toggle> _showNextDayToggle;

    Inject<EventEntrances> _entrances;
    Inject<EventOfferManager> _manager;
    std::vector<EventEntrance> _offered;
    Callback<> _next;
};

}  // namespace ZVK
