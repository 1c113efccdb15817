#include "quests/events/EventEntrances.h"

#include "data/campaign/ChronicleSignals.h"
#include "data/events/CommunityQuestDataManager.h"
#include "data/events/EventDataManager.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/Landing.h"
#include "data/quests/QuestDataManager.h"
#include "engine/SceneObject.h"
#include "foundation/PopupSignals.h"
#include "hub/HubFeatures.h"
#include "hub/HubSignals.h"
#include "hub/MainMenuController.h"
#include "hub/daily/DailyBonusUiHandler.h"
#include "quests/board/BeginnerQuestUiHandler.h"
#include "quests/board/OutgameQuestMenuUiHandler.h"
#include "quests/board/QuestMenuUiHandler.h"
#include "quests/community/CommunityQuestView.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// Events about a feature of the game, by the name that the server gives it.
struct EventEntrances::Target {
    std::string_view Name;
    EventType Type;
    HubFeature Feature;
};

const EventEntrances::Target* EventEntrances::TargetOf(const EventDataModel& event) {
    static constexpr Target targets[] = {
        {"labyrinth", EventType::Labyrinth, HubFeature::Labyrinth},
        {"beginner_quest", EventType::BeginnerQuest, HubFeature::Quest},
        {"campaign", EventType::Campaign, HubFeature::Episode},
        {"summoning", EventType::Summoning, HubFeature::Gacha},
        {"chronicles", EventType::Chronicle, HubFeature::Episode},
        {"daily_login", EventType::DailyLogin, {}},
        {"fightclub", EventType::FightClub, HubFeature::FightClub},
    };
    auto redirect = GetInfo<EventRedirect>(&event);
    auto target = redirect ? std::ranges::find(targets, redirect->Target, &Target::Name) : std::end(targets);
    return target == std::end(targets) ? nullptr : target;
}

namespace {

const std::string& ParentOf(const std::shared_ptr<EventDataModel>& part) {
    return dynamic_cast<const SubEventDataModel&>(*part).ParentEventId;
}

constexpr int DaysOfFirstWeek = 7;

}  // namespace

// ---- What there is

std::vector<EventEntrance> EventEntrances::Find() const {
    auto events = _events->MainEvents();
    std::erase_if(events, [this](const auto& event) {
        return _events->IsOver(*event) || !_events->IsEventMeetsRequirement(event->EventId);
    });
    std::ranges::stable_sort(events, std::greater(), [](const auto& event) { return Priority(*event); });

    auto parts = _events->SubEvents();
    std::vector<EventEntrance> found;
    for (const auto& event : events) {
        if (GetInfo<EventRedirect>(event.get())) {
            if (const Target* target = TargetOf(*event); target && IsOpen(*target))
                found.push_back({event, target->Type, event->EventId});
            continue;
        }
        auto quest = _quests->GetEventQuest(event->EventId);
        if (quest && !_quests->HasFinishQuest(quest))
            found.push_back({event, EventType::OutgameQuest, event->EventId, _quests->QuestNotificationCount(*quest)});
        auto part = std::ranges::find(parts, event->EventId, ParentOf);
        if (part != parts.end() && _eventDungeons->IsDungeonAvailable((*part)->EventId))
            found.push_back(
                {event, EventType::Tower, (*part)->EventId, 0, _eventDungeons->WasDungeonCompleted((*part)->EventId)});
        if (_eventStores->IsStoreAvailable(event->EventId))
            found.push_back({event, EventType::EventStore, event->EventId});
        auto community = part == parts.end() ? nullptr : _communityQuests->TryGetEventQuest(**part);
        if (community && !_communityQuests->HasFinishQuest(*community))
            found.push_back({event, EventType::CommunityQuest, (*part)->EventId});
    }
    return found;
}

// What belongs to a player's first weeks passes.
bool EventEntrances::IsOpen(const Target& target) const {
    if (target.Type == EventType::DailyLogin) return _dailyBonusData->LoginDay() <= DaysOfFirstWeek;
    if (target.Type == EventType::BeginnerQuest)
        return _quests->IsOnBeginnerQuest() && !_beginnerQuest->HasFinishLastPhase();
    return _features->Find(target.Feature) != nullptr;
}

// ---- The way there

void EventEntrances::Initialize() {
    _signalManager->Subscribe<EventDataUpdatedSignal>(this, [this] { _eventDungeons->LoadDungeons({}); });
    _signalManager->Subscribe<CloseUISignal>(this, [this](const CloseUISignal& closed) {
        if (!_entered || closed.UI != _entered || _entered->Object().IsActive()) return;
        _entered = nullptr;
        _back.RunOnce();
        _closed.RunOnce();
    });
    // From the episodes to a hero's page, or from the summons to the inbox: that isn't the way back.
    auto goOn = [this] {
        _entered = nullptr;
        _back = {};
        _closed.RunOnce();
    };
    _signalManager->Subscribe<ChronicleOpenSignal>(this, goOn);
    _signalManager->Subscribe<SummonsToInboxSignal>(this, goOn);
    _signalManager->Subscribe<OpenSubMenuSignal>(this, [this](const OpenSubMenuSignal& opened) {
        if (std::exchange(_leadsToLabyrinth, false) && opened.SubMenu == SubMenu::Labyrinth)
            LeadBack(static_cast<bool>(_back));
    });
}

bool EventEntrances::CanEnter(const EventEntrance& entrance) const {
    bool isLabyrinth = entrance.Type == EventType::Labyrinth, isClub = entrance.Type == EventType::FightClub;
    bool isLocked = (isLabyrinth && _controller->CheckLabyrinthLock()) || (isClub && _controller->CheckArenaLock());
    if (isLocked)
        _signalManager->Fire(
            ShowLockedFeaturePopupSignal(isLabyrinth ? TutorialMenuLock::LABYRINTH : TutorialMenuLock::ARENA));
    return !isLocked;
}

void EventEntrances::Enter(const EventEntrance& entrance, Callback<> back, Callback<> closed) {
    Callback<> left = On([back, closed] {
        back();
        closed();
    });
    switch (entrance.Type) {
        case EventType::Tower: return EnterDungeon(entrance.Id, static_cast<bool>(back), std::move(left));
        case EventType::OutgameQuest:
            _eventQuest->ShowEvent(entrance.Id, std::move(back));
            return _eventQuest->AddCloseListener(std::move(closed));
        case EventType::BeginnerQuest:
            _questMenu->ShowBeginnerQuest();
            _questMenu->AddBackListener(std::move(back));
            return _questMenu->AddCloseListener(std::move(closed));
        case EventType::EventStore: return _eventStores->ShowStore(entrance.Id, std::move(left));
        case EventType::CommunityQuest: return _communityQuest->ShowCommunityQuest(entrance.Id, std::move(left));
        case EventType::DailyLogin:
            _dailyBonus->AddBackListener(std::move(left));
            return _dailyBonus->ShowWithoutQueue();
        default:
            _entered = _features->Find(TargetOf(*entrance.Event)->Feature)->Screen();
            _back = std::move(back);
            _closed = std::move(closed);
            EnterFeature(entrance);
    }
}

// After a scene of its own the main menu begins anew, where the player came from.
void EventEntrances::LeadBack(bool isToList) {
    _landing->FooterIdx = MainTabScreen::Campaign;
    _landing->QuickMenu = isToList ? QuickMenu::EVENTLIST : QuickMenu::NONE;
}

void EventEntrances::EnterDungeon(const std::string& eventId, bool isFromList, Callback<> refused) {
    _dungeonDoor->EnterTowerDungeon(eventId, On([this, isFromList] {
        _controller->ShowSubMenu(SubMenu::DungeonTower, false);
        LeadBack(isFromList);
    }),
        std::move(refused));
}

void EventEntrances::EnterFeature(const EventEntrance& entrance) {
    const EventRedirect& redirect = *GetInfo<EventRedirect>(entrance.Event.get());
    if (entrance.Type == EventType::Summoning)
        _controller->ShowSummonSubMenu(redirect.Data);
    else if (entrance.Type == EventType::Labyrinth) {
        _leadsToLabyrinth = true;
        _controller->ShowSubMenu(SubMenu::Labyrinth, false, {}, On([this] {
            _leadsToLabyrinth = false;
            _back.RunOnce();
            _closed.RunOnce();
        }));
    } else if (entrance.Type == EventType::FightClub)
        _controller->ShowSubMenu(SubMenu::FightClub, true);
    else
        _features->Find(HubFeature::Episode)->Open(redirect.Target);
}

}  // namespace ZVK
