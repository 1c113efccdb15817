#pragma once

#include "foundation/BaseUiHandler.h"
#include "quests/events/EventEntrances.h"

namespace Engine {
class Layouts;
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
    Ref<EventOfferBannerView> _banner;  // the template
    Ref<SceneObject> _indicators;
    Ref<Engine::Toggle> _indicator;  // likewise
    Ref<Button> _previousButton, _nextButton, _openButton, _closeButton;
    Ref<Engine::Toggle> _showNextDayToggle;

    Inject<EventEntrances> _entrances;
    Inject<EventOfferManager> _manager;
    Inject<Layouts> _layouts;
    std::vector<EventEntrance> _offered;
    std::vector<Ref<EventOfferBannerView>> _bannerViews;
    std::vector<Ref<Engine::Toggle>> _indicatorToggles;
    Callback<> _next;
};

}  // namespace ZVK
