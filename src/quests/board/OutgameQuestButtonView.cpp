#include "quests/board/OutgameQuestButtonView.h"

#include "data/events/EventDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/quests/QuestDataManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "quests/board/OutgameQuestMenuUiHandler.h"
#include "quests/board/QuestSignals.h"
#include "views/TimeLabel.h"

namespace ZVK {

DEFINE_COMPONENT(OutgameQuestButtonView, FIELDS(_button, _name, _timestamp, _questId), EVENTS())

void OutgameQuestButtonView::OnCreate() {
    _button->Clicked.Add(On([this] {
        if (auto quest = Quest()) _screen->ShowEvent(quest->EventId);
    }));
    _signalManager->Subscribe<LoadQuestDataDoneSignal>(this, &OutgameQuestButtonView::Refresh);
    _signalManager->Subscribe<EventDataUpdatedSignal>(this, &OutgameQuestButtonView::Refresh);
    _signalManager->Subscribe<OutgameQuestTrophyClaimSignal>(this, &OutgameQuestButtonView::Refresh);
    _signalManager->Fire(ListenOnLanguageChangedSignal(On([this](Language) { Refresh(); })));
}

const Shared::EventQuestDataModel* OutgameQuestButtonView::Quest() const {
    auto quest = dynamic_cast<const Shared::EventQuestDataModel*>(_questDataManager->GetQuest(_questId));
    bool isOpen = quest && _playerProgress->IsInFreePlay() && _eventDataManager->IsAvailable(quest->EventId) &&
                  !_questDataManager->HasFinishQuest(quest);
    return isOpen ? quest : nullptr;
}

void OutgameQuestButtonView::Refresh() {
    const Shared::EventQuestDataModel* quest = Quest();
    Object().SetActive(quest != nullptr);
    if (!quest) return;
    _name->SetValue(_eventDataManager->GetEventTitle(quest->EventId));
    DateTime now = _clock->UtcNow();
    auto end = GetEndTime(_eventDataManager->Item(quest->EventId), now);
    if (!end) return _timestamp->SetStringID("LABEL_NO_LIMIT");
    if (*end - now < TimeSpan::FromSeconds(1)) return _timestamp->SetStringID("LABEL_NONE");
    InLargestUnit("LABEL_", *end - now).ShowIn(*_timestamp);
}

}  // namespace ZVK
