#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class EventDataManager;
class GameClock;
class IconManager;
class LocalizationObject;
struct ISpriteLoader;

namespace Shared {
struct EventDataModel;
}

// What an event leads to.
enum class EventType {
    OutgameQuest,
    Tower,
    EventStore,
    Chronicle,
    Campaign,
    BeginnerQuest,
    Labyrinth,
    FightClub,
    DailyLogin,
    Summoning,
    CommunityQuest
};
ENUM_NAMES(EventType, OutgameQuest, Tower, EventStore, Chronicle, Campaign, BeginnerQuest, Labyrinth, FightClub,
    DailyLogin, Summoning, CommunityQuest)

std::string KindName(EventType type);  // "Event store"
// The event's, unless this part of it has a name of its own, as its store may.
std::string PartName(const EventDataManager& events, const std::string& eventId, EventType type);

// An event among others: its banner, its name, what it leads to, and how long it lasts. Whoever lists events says what
// a tap does.
class MultipleEventItemView : public Component {
    COMPONENT(MultipleEventItemView, Component)
public:
    void Initialize(const Shared::EventDataModel& event, EventType type);
    void SetOnClick(Callback<> action);
    void SetNotification(int count);
    void SetCompleted(bool isCompleted);

private:
    void SetImage(const Shared::EventDataModel& event, EventType type);
    void SetTagIcon(EventType type);
    void SetAvailability(const Shared::EventDataModel& event);

    Ref<Image> _image, _badge;
    Ref<Button> _button;
    Ref<LocalizationObject> _availability;  // with the tag "[value]"
    Ref<SceneObject> _notification, _completed;
    Ref<Text> _notificationText, _name, _questTypeTag;
    Inject<EventDataManager> _eventDataManager;
    Inject<ISpriteLoader> _sprites;
    Inject<IconManager> _iconManager;
    Inject<GameClock> _clock;
};

}  // namespace ZVK
