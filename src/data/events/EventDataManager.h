#pragma once

#include "data/events/EventDataModelExtensions.h"
#include "engine/Pictures.h"
#include "foundation/SignalManager.h"

namespace ZVK {

class DailyBonusDataManager;
class GameClock;
class PlayerDataManager;
class PlayerProgress;
class QuestDataManager;
struct EventRequestManager;
struct ISpriteLoader;

// Asks for the events anew. `EventDataUpdatedSignal` tells when they have come.
struct UpdateEventDataSignal : ISignal {};

// The events that the server has switched on for this player, and which of them to show.
class EventDataManager : public Service, public IInitializable {
public:
    using Event = std::shared_ptr<Shared::EventDataModel>;

    void Initialize() override;
    void Init();

    const std::vector<Event>& Events() const { return _events; }  // with those that belong to another
    std::vector<Event> MainEvents() const;
    std::vector<Event> SubEvents() const;
    bool AnyAvailable() const { return !_events.empty(); }

    // Null for an unknown id; all that follows then says no, or nothing.
    const Shared::EventDataModel* Item(std::string_view eventId) const;
    bool IsAvailable(std::string_view eventId) const;  // main events only
    bool IsAvailabilityNoLimit(std::string_view eventId) const;
    bool IsAvailableWithTimeLimit(std::string_view eventId) const;
    // Whether the player has come far enough for it, and not beyond it.
    bool IsEventUnlocked(std::string_view eventId) const;
    bool IsEventMeetsRequirement(std::string_view eventId) const;
    // What keeps the player out of it, or out of the event that it belongs to; null when nothing does.
    const Shared::EventRequirement* GetUnmetRequirement(std::string_view eventId) const;
    std::string GetEventName(std::string_view eventId) const;
    std::string GetEventTitle(std::string_view eventId) const;  // its name in the player's language

    // Below zero once it is over; nothing for one without an end.
    std::optional<TimeSpan> GetRemainingTime(const Shared::EventDataModel* event) const;
    std::optional<TimeSpan> GetRemainingTimeAllowNull(std::string_view eventId) const;
    TimeSpan GetRemainingTime(std::string_view eventId) const;
    // It has ended since the events came, or its hours haven't begun.
    bool IsOver(const Shared::EventDataModel& event) const;

    // The event to feature, or null.
    const Shared::EventDataModel* GetHighestPriority(bool isIgnoredStarterBoost) const;

    // A picture from the event's bundle, such as "banner", or the usual one's for an event that has none. Answers once,
    // with null when there is no picture.
    void LoadEventPicture(const Shared::EventDataModel* event, const std::string& asset, Callback<Sprite> done);
    void LoadEventBanner(const Shared::EventDataModel* event, bool isSecondary, Callback<Sprite> done);
    void LoadEventBanner(std::string_view eventId, bool isSecondary, Callback<Sprite> done) {
        LoadEventBanner(Item(eventId), isSecondary, std::move(done));
    }

private:
    const Shared::EventDataModel* FindMain(std::string_view eventId) const;
    std::optional<TimeSpan> GetRemainingTimeOf(const Shared::SubEventDataModel& event) const;
    bool IsMet(const Shared::EventRequirement* requirement) const;

    Inject<SignalManager> _signalManager;
    Inject<EventRequestManager> _requestManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _playerProgress;
    Inject<DailyBonusDataManager> _dailyBonus;
    Inject<QuestDataManager> _quests;
    Inject<ISpriteLoader> _sprites;
    Inject<GameClock> _clock;

    std::vector<Event> _events;
};

}  // namespace ZVK
