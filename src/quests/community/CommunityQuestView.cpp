#include "quests/community/CommunityQuestView.h"

#include "data/events/CommunityQuestDataManager.h"
#include "data/events/EventDataManager.h"
#include "engine/Clock.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "quests/EventBannerView.h"
#include "quests/community/CommunityQuestViews.h"
#include "views/TimeLabel.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(CommunityQuestView,
    FIELDS(_banner, _title, _availabilityText, _refreshText, _informationButton, _claimAllButton, _backButton,
        _questItem, _questItemTray),
    EVENTS())

void CommunityQuestView::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add({this, &CommunityQuestView::OnBackButtonPressed});
    _informationButton->Clicked.Add({this,
        [this] { _signalManager->Fire(ShowInformationSignal(InformationType::Community_Quest)); }});
    _claimAllButton->Clicked.Add({this, [this] { Claim({}); }});
}

void CommunityQuestView::ShowCommunityQuest(const std::string& eventId, Callback<> onBack) {
    _eventId = eventId;
    if (!Quest()) return Log::Warning("The event {} has no community quest", eventId);
    _onBack = std::move(onBack);
    Show();
}

void CommunityQuestView::OnEnable() {
    const CommunityQuestEvent* quest = Quest();
    if (!quest) return;
    const EventDataModel* event = _events->Item(_eventId);
    _title->SetValue(_events->GetEventTitle(_eventId));
    _banner->Show(event);
    AvailabilityLabel(_events->GetRemainingTimeAllowNull(_eventId)).ShowIn(*_availabilityText);
    _refreshTime = _quests->GetRefreshTime(*quest);
    _isClaiming = false;
    _claimAllButton->SetInteractable(false);
    SetQuestItem();
    StartRoutine(CountDown());
}

const CommunityQuestEvent* CommunityQuestView::Quest() const {
    const EventDataModel* event = _events->Item(_eventId);
    return event ? _quests->TryGetEventQuest(*event) : nullptr;
}

Routine CommunityQuestView::CountDown() {
    for (;;) {
        const CommunityQuestEvent* quest = Quest();
        if (quest && _clock->UtcNow() >= _refreshTime) {
            _refreshTime = _quests->GetRefreshTime(*quest);
            SetQuestItem();
        }
        TimeSpan left = _refreshTime - _clock->UtcNow();
        _refreshText->SetTagValue("[hour]", std::to_string(left.Hours()));
        _refreshText->SetTagValue("[minute]", std::to_string(left.Minutes()));
        _refreshText->SetTagValue("[second]", std::to_string(left.Seconds()));
        _refreshText->SetStringID(left.TotalHours() >= 1 ? "LABEL_REFRESH_HOUR" : "LABEL_REFRESH_MINUTE");
        co_await Seconds(1);
    }
}

// ---- The goals

void CommunityQuestView::SetQuestItem() {
    if (const CommunityQuestEvent* quest = Quest())
        _quests->GetQuestResult(*quest, {this, [this](std::shared_ptr<CommunityQuestResult> result) {
            if (result) Display(*result);
        }});
}

void CommunityQuestView::Display(const CommunityQuestResult& result) {
    const CommunityQuestEvent* quest = Quest();
    if (!quest || !quest->CommunityQuest || quest->EventId != result.EventId) return;
    const auto& items = quest->CommunityQuest->Items;
    auto records = _quests->GetClaimRecords(*quest);
    while (_questViews.size() < items.size()) _questViews.push_back(_layouts->Copy(*_questItem, *_questItemTray));
    bool isAnyReady = false;
    for (size_t i = 0; i < _questViews.size(); ++i) {
        CommunityQuestItemView& view = *_questViews[i];
        view.Object().SetActive(i < items.size());
        if (i >= items.size()) continue;
        const std::string& id = items[i]->ItemId;
        auto points = std::ranges::find(result.Items, id, &CommunityQuestResultItem::ItemId);
        auto record = std::ranges::find(records, id, &CommunityQuestClaimRecordModel::ItemId);
        view.Initialize(GetQuestDescription(*quest->CommunityQuest, *items[i]), *items[i],
            points == result.Items.end() ? CommunityQuestResultItem() : *points,
            record == records.end() ? nullptr : &*record);
        view.ClaimButton().Clicked.Set({this, [this, id] { Claim(id); }});
        isAnyReady |= view.IsClaimReady();
    }
    _claimAllButton->SetInteractable(isAnyReady && !_isClaiming);
}

void CommunityQuestView::Claim(const std::string& itemId) {
    const CommunityQuestEvent* quest = Quest();
    if (!quest || std::exchange(_isClaiming, true)) return;
    _claimAllButton->SetInteractable(false);
    Callback<> done{this, [this] {
        _isClaiming = false;
        SetQuestItem();
    }};
    if (itemId.empty()) return _quests->ClaimAllQuest(*quest, done, done);
    for (const auto& item : quest->CommunityQuest->Items)
        if (item->ItemId == itemId) return _quests->ClaimQuest(*quest, *item, done, done);
}

}  // namespace ZVK
