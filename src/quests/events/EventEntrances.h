#pragma once

#include "foundation/UiSignals.h"
#include "hub/EventWidgets.h"

namespace ZVK {

class BeginnerQuestUiHandler;
class CommunityQuestDataManager;
class CommunityQuestView;
class DailyBonusDataManager;
class DailyBonusUiHandler;
class HubFeatures;
struct IDungeonDoor;
struct IEventDungeons;
struct IEventStores;
struct Landing;
class MainMenuController;
class OutgameQuestMenuUiHandler;
class QuestDataManager;
class QuestMenuUiHandler;

// A way from an event to where it takes place.
struct EventEntrance {
    std::shared_ptr<const Shared::EventDataModel> Event;
    EventType Type;
    std::string Id;   // of the event, or of the part of it that takes place there
    int Waiting = 0;  // things to claim there
    bool IsCompleted = false;
    bool operator==(const EventEntrance&) const = default;
};

// Where the player's events lead, for the screens that list them.
class EventEntrances : public Service, public IInitializable {
public:
    void Initialize() override;

    // Those of the most important event first. One that redirects leads nowhere else, and only to what is there.
    std::vector<EventEntrance> Find() const;
    // Whether the player can go there now. If not, he has been told why.
    bool CanEnter(const EventEntrance& entrance) const;
    // `back` runs once, when he has left again, and `closed` likewise. From a screen with tasks he may go on to where
    // one of them is done: then only `closed` runs.
    // Dungeons and the labyrinth are scenes of their own, which lead back to the list when there is a `back`.
    void Enter(const EventEntrance& entrance, Callback<> back, Callback<> closed = {});

private:
    struct Target;
    static const Target* TargetOf(const Shared::EventDataModel& event);
    bool IsOpen(const Target& target) const;
    void EnterDungeon(const std::string& eventId, bool isFromList, Callback<> refused);
    void EnterFeature(const EventEntrance& entrance);
    void LeadBack(bool isToList);

    Inject<SignalManager> _signalManager;
    Inject<EventDataManager> _events;
    Inject<QuestDataManager> _quests;
    Inject<CommunityQuestDataManager> _communityQuests;
    Inject<DailyBonusDataManager> _dailyBonusData;
    Inject<HubFeatures> _features;
    Inject<MainMenuController> _controller;
    Inject<IEventStores> _eventStores;
    Inject<IEventDungeons> _eventDungeons;
    Inject<IDungeonDoor> _dungeonDoor;
    Inject<Landing> _landing;
    Inject<OutgameQuestMenuUiHandler> _eventQuest;
    Inject<CommunityQuestView> _communityQuest;
    Inject<QuestMenuUiHandler> _questMenu;
    Inject<BeginnerQuestUiHandler> _beginnerQuest;
    Inject<DailyBonusUiHandler> _dailyBonus;

    Ref<BaseUiHandler> _entered;  // a feature's screen, which doesn't tell by itself when it is left
    Callback<> _back, _closed;
    bool _leadsToLabyrinth = false;
};

}  // namespace ZVK
