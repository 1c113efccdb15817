#include "quests/community/CommunityQuestView.h"

#include "data/events/CommunityQuestDataManager.h"
#include "data/events/EventDataManager.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "quests/EventBannerView.h"
#include "quests/community/CommunityQuestViews.h"
#include "views/Countdown.h"
#include "views/TimeLabel.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(CommunityQuestView,
    FIELDS(_banner, _title, _availabilityText, _timerLine, _refreshTime, _informationButton, _claimAllButton,
        _backButton, _questViews),
    EVENTS())

void CommunityQuestView::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add(On(&CommunityQuestView::OnBackButtonPressed));
    _informationButton->Clicked.Add(
        On([this] { _signalManager->Fire(ShowInformationSignal(InformationType::Community_Quest)); }));
    _claimAllButton->Clicked.Add(On([this] { Claim({}); }));
}

void CommunityQuestView::ShowCommunityQuest(const std::string& eventId, Callback<> onBack) {
    if (std::exchange(_eventId, eventId) != eventId) _questViews.Clear();  // another event's goals
    if (!Quest()) return Log::Warning("The event {} has no community quest", eventId);
    SetWayBack(std::move(onBack));
    Show();
}

void CommunityQuestView::OnEnable() {
    const CommunityQuestEvent* quest = Quest();
    if (!quest) return;
    const EventDataModel* event = _events->Item(_eventId);
    _title->SetValue(_events->GetEventTitle(_eventId));
    _banner->Show(event);
    auto timeLeft = _events->GetRemainingTimeAllowNull(_eventId);
    _timerLine->SetActive(timeLeft.has_value());
    AvailabilityLabel(timeLeft).ShowIn(*_availabilityText);
    _isClaiming = false;
    _claimAllButton->SetInteractable(false);
    Display();
    BeginCount();
}

const CommunityQuestEvent* CommunityQuestView::Quest() const {
    const EventDataModel* event = _events->Item(_eventId);
    return event ? _quests->TryGetEventQuest(*event) : nullptr;
}

// ---- The goals

void CommunityQuestView::BeginCount() {
    const CommunityQuestEvent* quest = Quest();
    if (!quest || _events->IsOver(*_events->Item(_eventId))) return;
    SetQuestItem();
    _refreshTime->CountTo(_quests->GetRefreshTime(*quest), On(&CommunityQuestView::BeginCount));
}

void CommunityQuestView::SetQuestItem() {
    if (const CommunityQuestEvent* quest = Quest())
        _quests->GetQuestResult(*quest, On([this](std::shared_ptr<CommunityQuestResult> result) {
            if (!result) return;
            _result = std::move(result);
            Display();
        }));
}

void CommunityQuestView::Display() {
    const CommunityQuestEvent* quest = Quest();
    if (!quest || !quest->CommunityQuest || !_result || quest->EventId != _result->EventId) return;
    const auto& items = quest->CommunityQuest->Items;
    auto records = _quests->GetClaimRecords(*quest);
    bool isAnyReady = false;
    _questViews.Show(items.size(), [&](CommunityQuestItemView& view, size_t i) {
        const std::string& id = items[i]->ItemId;
        auto points = std::ranges::find(_result->Items, id, &CommunityQuestResultItem::ItemId);
        auto record = std::ranges::find(records, id, &CommunityQuestClaimRecordModel::ItemId);
        view.Initialize(GetQuestDescription(*quest->CommunityQuest, *items[i]), *items[i],
            points == _result->Items.end() ? CommunityQuestResultItem() : *points,
            record == records.end() ? nullptr : &*record);
        view.ClaimButton().Clicked.Set(On([this, id] { Claim(id); }));
        isAnyReady |= view.IsClaimReady();
    });
    _claimAllButton->SetInteractable(isAnyReady);
}

void CommunityQuestView::Claim(const std::string& itemId) {
    const CommunityQuestEvent* quest = Quest();
    if (!quest || std::exchange(_isClaiming, true)) return;
    auto done = [this](bool isClaimed) {
        _isClaiming = false;
        if (!isClaimed) return;
        Display();  // what has been claimed is known, also when the new count doesn't come
        SetQuestItem();
    };
    Callback<> claimed = On([done] { done(true); }), refused = On([done] { done(false); });
    if (itemId.empty()) return _quests->ClaimAllQuest(*quest, claimed, refused);
    for (const auto& item : quest->CommunityQuest->Items)
        if (item->ItemId == itemId) return _quests->ClaimQuest(*quest, *item, claimed, refused);
}

}  // namespace ZVK
