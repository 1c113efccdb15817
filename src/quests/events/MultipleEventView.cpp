#include "quests/events/MultipleEventView.h"

#include "data/events/EventDataManager.h"
#include "data/player/Landing.h"
#include "data/player/PlayerProgress.h"
#include "engine/Layouts.h"
#include "engine/Time.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Toggle.h"
#include "foundation/IAudioManager.h"
#include "hub/MainMenuController.h"

#include <algorithm>
#include <numeric>

namespace ZVK {

DEFINE_COMPONENT(
    MultipleEventView, FIELDS(_dailyEvent, _beginnerEvent, _card, _noAvailableEventLabelObject, _backButton), EVENTS())

// ---- For the main menu

void MultipleEventView::Initialize() { _features->Add(HubFeature::EventList, this); }

void MultipleEventView::Open(const std::string&) { Show(_playerProgress->Place() <= CampaignPlaces::IntroEnd); }

void MultipleEventView::GetNotification(Callback<int> answer) {
    auto entrances = _entrances->Find();
    answer(std::accumulate(entrances.begin(), entrances.end(), 0,
        [](int count, const EventEntrance& entrance) { return count + entrance.Waiting; }));
}

// ---- The screen

void MultipleEventView::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] { CloseScreen(); }));
    for (const Tab* tab : {&_dailyEvent, &_beginnerEvent})
        tab->Toggle->Changed.Add(On([this, tab](bool isOn) {
            if (!isOn) return;
            if (_audioManager) _audioManager->PlaySfx("SFX_TabMini");
            ShowTab(*tab);
        }));
}

void MultipleEventView::Show(bool isForBeginners) {
    BaseScreenUiHandler::Show();
    LeadHome();  // before there is a still of what lies below
    ShowTab(isForBeginners ? _beginnerEvent : _dailyEvent);
    ShowCards(_entrances->Find());
}

// From some events the player comes back on another tab.
void MultipleEventView::LeadHome() {
    if (_landing->FooterIdx != MainTabScreen::Campaign) _controller->ChangeMainMenuTo(MainTabScreen::Campaign, true);
}

// Events end and others begin, also while somebody looks on.
void MultipleEventView::Update() {
    LeadHome();
    if (_time->UnscaledNow < _looksAgainAt || Object().IsLeaving) return;
    _looksAgainAt = _time->UnscaledNow + 1;
    if (auto entrances = _entrances->Find(); entrances != _shown) ShowCards(std::move(entrances));
}

void MultipleEventView::ShowCards(std::vector<EventEntrance> entrances) {
    for (const auto& card : _eventButtons) card->Object().Destroy();
    _eventButtons.clear();
    _shown = std::move(entrances);
    for (const EventEntrance& entrance : _shown) AddCard(entrance);
    bool isAnyForBeginners = std::ranges::any_of(_shown, &MultipleEventView::IsForBeginners);
    _noAvailableEventLabelObject->SetActive(_events->MainEvents().empty());
    _dailyEvent.Toggle->Object().SetActive(_playerProgress->Place() >= CampaignPlaces::FreePlay);
    _beginnerEvent.Toggle->Object().SetActive(isAnyForBeginners);
    if (!isAnyForBeginners) ShowTab(_dailyEvent);
}

void MultipleEventView::ShowTab(const Tab& tab) {
    tab.Toggle->SetOnQuietly(true);
    for (const Tab* one : {&_dailyEvent, &_beginnerEvent}) one->Panel->SetActive(one == &tab);
}

bool MultipleEventView::IsForBeginners(const EventEntrance& entrance) {
    return entrance.Type == EventType::BeginnerQuest || entrance.Type == EventType::DailyLogin ||
           IsBeginner(*entrance.Event);
}

void MultipleEventView::AddCard(const EventEntrance& entrance) {
    bool isForBeginners = IsForBeginners(entrance);
    auto card = _layouts->Copy(*_card, *(isForBeginners ? _beginnerEvent : _dailyEvent).Tray);
    card->Object().SetActive(true);
    card->Initialize(*entrance.Event, entrance.Type);
    card->SetNotification(entrance.Waiting);
    card->SetCompleted(entrance.IsCompleted);
    card->SetOnClick(On([this, entrance, isForBeginners] {
        if (!_entrances->CanEnter(entrance)) return;
        Callback<> enter = On([this, entrance, isForBeginners] {
            _entrances->Enter(entrance, On([this, isForBeginners] { Show(isForBeginners); }));
        });
        // The curtain falls over it.
        bool isElsewhere = entrance.Type == EventType::Tower || entrance.Type == EventType::Labyrinth;
        isElsewhere ? enter() : CloseScreen(enter);
    }));
    _eventButtons.push_back(card);
}

}  // namespace ZVK
