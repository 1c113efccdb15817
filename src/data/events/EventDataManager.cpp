#include "data/events/EventDataManager.h"

#include "data/player/DailyBonusDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/quests/QuestDataManager.h"
#include "data/requests/EventRequests.h"
#include "engine/Log.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationManager.h"
#include "foundation/SpriteLoader.h"
#include "foundation/StringExtensions.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

namespace {

// The events of the first days: the beginner's quest, and the daily bonus.
constexpr std::string_view ChapterZeroEvents[] = {
    "fcf31f8ece4644139ac79ff69c1b99c7", "31d559f96b2d41e5acb8e1b21eebfc18"};
constexpr std::string_view StarterBoost = "d7567b388825490d875ee99e5f998d75";

template <class Kind>
std::vector<EventDataManager::Event> Only(std::vector<EventDataManager::Event> events) {
    std::erase_if(events, [](const auto& event) { return !dynamic_cast<const Kind*>(event.get()); });
    return events;
}

template <class T>
const T* AvailabilityOf(const EventDataModel* event) {
    return event ? dynamic_cast<const T*>(event->Availability.get()) : nullptr;
}

}  // namespace

// ---- The download

void EventDataManager::Initialize() {
    _signalManager->Subscribe<UpdateEventDataSignal>(this, [this] { Init(); });
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this] { Init(); });
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, [this] { Init(); });
}

void EventDataManager::Init() {
    if (_requestManager->GetAvailable.IsRequesting()) return;
    _requestManager->GetAvailable({_player->PlayerId()}, On([this](std::shared_ptr<GetEventResponse> reply) {
        if (!reply->IsSuccess) return;
        _events = reply->Events;
        for (const Event& event : SubEvents())
            if (auto parent = FindMain(static_cast<const SubEventDataModel&>(*event).ParentEventId))
                event->Infos = parent->Infos;
        _signalManager->Fire(EventDataUpdatedSignal(_events));
    }));
}

std::vector<EventDataManager::Event> EventDataManager::MainEvents() const { return Only<MainEventDataModel>(_events); }
std::vector<EventDataManager::Event> EventDataManager::SubEvents() const { return Only<SubEventDataModel>(_events); }

// ---- Single events

const EventDataModel* EventDataManager::Item(std::string_view eventId) const {
    auto found = std::ranges::find(_events, eventId, [](const auto& event) { return event->EventId; });
    return found == _events.end() ? nullptr : found->get();
}
const EventDataModel* EventDataManager::FindMain(std::string_view eventId) const {
    return dynamic_cast<const MainEventDataModel*>(Item(eventId));
}

bool EventDataManager::IsAvailable(std::string_view eventId) const {
    return ZVK::IsAvailable(FindMain(eventId), _clock->UtcNow());
}
bool EventDataManager::IsAvailabilityNoLimit(std::string_view eventId) const {
    return AvailabilityOf<NoLimitAvailability>(Item(eventId)) != nullptr;
}
bool EventDataManager::IsAvailableWithTimeLimit(std::string_view eventId) const {
    return AvailabilityOf<TimeAvailability>(Item(eventId)) != nullptr;
}

bool EventDataManager::IsEventUnlocked(std::string_view eventId) const {
    if (!_player->IsPlayerDataAvailable()) return false;
    if (eventId == ChapterZeroEvents[0]) {
        const QuestDataModel* last = _quests->GetQuest("BQ-007");
        return last && !_quests->HasFinishQuest(last) && _quests->IsOnBeginnerQuest();
    }
    if (eventId == ChapterZeroEvents[1]) return _dailyBonus->LoginDay() - 1 < 7;
    if (_playerProgress->Place() < CampaignPlaces::FreePlay) return false;
    const EventQuestDataModel* quest = FindMain(eventId) ? _quests->GetEventQuest(eventId) : nullptr;
    return !quest || !_quests->HasFinishQuest(quest);
}

bool EventDataManager::IsEventMeetsRequirement(std::string_view eventId) const {
    const EventDataModel* event = FindMain(eventId);
    return event && std::ranges::all_of(
                        event->Requirements, [this](const auto& requirement) { return IsMet(requirement.get()); });
}

const EventRequirement* EventDataManager::GetUnmetRequirement(std::string_view eventId) const {
    const EventDataModel* event = Item(eventId);
    if (auto part = dynamic_cast<const SubEventDataModel*>(event)) event = FindMain(part->ParentEventId);
    if (!event) return nullptr;
    auto unmet = std::ranges::find_if(event->Requirements, [this](const auto& each) { return !IsMet(each.get()); });
    return unmet == event->Requirements.end() ? nullptr : unmet->get();
}
bool EventDataManager::IsMet(const EventRequirement* requirement) const {
    if (auto place = dynamic_cast<const EventChapterSegmentRequirement*>(requirement))
        return _playerProgress->Place() > CampaignPlace{place->Chapter, place->Segment};
    auto quest = dynamic_cast<const EventCompleteQuestRequirement*>(requirement);
    return quest && _quests->HasFinishQuest(_quests->GetQuest(quest->QuestId));
}

std::string EventDataManager::GetEventName(std::string_view eventId) const {
    const EventDataModel* event = FindMain(eventId);
    auto info = event ? GetInfo<NameEventInfo>(event->Infos) : nullptr;
    return info ? info->Name : "";
}

std::string EventDataManager::GetEventTitle(std::string_view eventId) const {
    // Parts of an event are called like it, unless they have a name of their own.
    auto part = dynamic_cast<const SubEventDataModel*>(Item(eventId));
    auto own = part ? GetInfo<NameEventInfo>(part->InfoOverride) : nullptr;
    if (part && !own) return GetEventTitle(part->ParentEventId);
    return Localize("EVENT", ToUpper(eventId) + "_NAME", own ? own->Name : GetEventName(eventId));
}

// ---- How long they last

std::optional<TimeSpan> EventDataManager::GetRemainingTime(const EventDataModel* event) const {
    if (auto part = dynamic_cast<const SubEventDataModel*>(event)) return GetRemainingTimeOf(*part);
    auto time = AvailabilityOf<TimeAvailability>(event);
    return time ? std::optional(time->End - _clock->UtcNow()) : std::nullopt;
}

std::optional<TimeSpan> EventDataManager::GetRemainingTimeOf(const SubEventDataModel& event) const {
    DateTime now = _clock->UtcNow();
    const EventDataModel* parent = Item(event.ParentEventId);
    if (!ZVK::IsAvailable(parent, now)) return TimeSpan();
    if (AvailabilityOf<NoLimitAvailability>(parent)) return std::nullopt;
    if (dynamic_cast<const SubEventAlwaysAvailable*>(event.SubEventAvailability.get())) {
        auto end = GetEndTime(parent, now);
        return end ? std::optional(*end - now) : std::nullopt;
    }
    auto window = dynamic_cast<const TimeOffsetSubEventAvailability*>(event.SubEventAvailability.get());
    auto time = AvailabilityOf<TimeAvailability>(parent);
    if (!window || !time) return TimeSpan();
    DateTime start = time->Start + window->StartOffset;
    return now < start ? TimeSpan() : start + window->Duration - now;
}

std::optional<TimeSpan> EventDataManager::GetRemainingTimeAllowNull(std::string_view eventId) const {
    return GetRemainingTime(Item(eventId));
}
TimeSpan EventDataManager::GetRemainingTime(std::string_view eventId) const {
    return GetRemainingTimeAllowNull(eventId).value_or(TimeSpan());
}

bool EventDataManager::IsOver(const EventDataModel& event) const {
    auto left = GetRemainingTime(&event);
    return left ? *left <= TimeSpan() : IsOutOfHours(event.Availability.get(), _clock->UtcNow());
}

// ---- What is shown of them

const EventDataModel* EventDataManager::GetHighestPriority(bool isIgnoredStarterBoost) const {
    const EventDataModel* best = nullptr;
    for (const Event& event : MainEvents()) {
        bool isStarterBoost = event->EventId == StarterBoost;
        if (!ZVK::IsAvailable(event.get(), _clock->UtcNow())) continue;
        if (isStarterBoost ? isIgnoredStarterBoost : !IsEventUnlocked(event->EventId)) continue;
        if (!IsEventMeetsRequirement(event->EventId)) continue;
        if (!best || Priority(*event) > Priority(*best)) best = event.get();
    }
    return best;
}

void EventDataManager::LoadEventPicture(const EventDataModel* event, const std::string& asset, Callback<Sprite> done) {
    if (!event) Log::Warning("EventDataModel is null");
    auto info = GetInfo<BundleNameInfo>(event);
    std::string folder = info && !info->Folder.empty() ? info->Folder : "events";
    std::string name = info && !info->Name.empty() ? info->Name : "default";
    _sprites->LoadSprite(folder + "/" + name, asset, std::move(done));
}

void EventDataManager::LoadEventBanner(const EventDataModel* event, bool isSecondary, Callback<Sprite> done) {
    LoadEventPicture(event, isSecondary ? "banner_bg" : "banner", std::move(done));
}

}  // namespace ZVK
