#include "heroes/chronicles/ChronicleSegmentListUIHandler.h"

#include "data/campaign/ChronicleSignals.h"
#include "data/heroes/HeroDataLibrary.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/ChronicleOpeningUIHandler.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/RecordTexts.h"
#include "heroes/chronicles/ChronicleBannerUIHandler.h"
#include "hub/MainMenuController.h"
#include "story/ChroniclePlayer.h"
#include "views/RewardListView.h"

namespace ZVK {

// ---- A segment

DEFINE_COMPONENT(ChronicleSegmentView,
    FIELDS(_number, _title, _storyIcon, _battleIcon, _checkMark, _lock, _glow, _rewards, _button), EVENTS())

void ChronicleSegmentView::SetView(
    const Shared::ChronicleDataModel& chronicle, const Shared::ChronicleSegment& segment, int number) {
    const std::string& id = chronicle.ChronicleId;
    _isCompleted = _chronicles->IsSegmentCompleted(id, segment.SegmentId);
    bool isReachable = _chronicles->IsSegmentReachable(chronicle, segment.SegmentId);
    bool isOpen = _isCompleted || (isReachable && _chronicles->IsPlayable(id));
    bool isStory = dynamic_cast<const Shared::ChronicleSceneContent*>(segment.Content.get()) != nullptr;
    _number->SetValue(std::to_string(number));
    _title->SetValue(GetChronicleEpisode(chronicle, segment));
    _storyIcon->SetActive(isStory);
    _battleIcon->SetActive(!isStory);
    _checkMark->SetActive(_isCompleted);
    _lock->SetActive(!isOpen);
    _glow->SetActive(isReachable && !_isCompleted);  // the one to go on with
    _button->SetInteractable(isOpen);
    _rewards->Show(segment.Reward.Rewards, true);
    _rewards->SetTaken(_isCompleted);
}

// ---- The page

DEFINE_COMPONENT(ChronicleSegmentListUIHandler, FIELDS(_banner, _scroll, _cells, _opening), EVENTS())

void ChronicleSegmentListUIHandler::OnCreate() {
    _opening->TapButton().Clicked.Add(On([this] { Begin(_chronicle->FirstSegment); }));
}

void ChronicleSegmentListUIHandler::Init(ChronicleDataManager::ChronicleModel chronicle) {
    if (!chronicle) return;
    bool isAnother = !_chronicle || _chronicle->ChronicleId != chronicle->ChronicleId;
    _chronicle = std::move(chronicle);
    _banner->Init(_chronicle, false);
    size_t count = _chronicle->Segments.size(), next = 0;
    _cells.Show(count, [&](ChronicleSegmentView& cell, size_t place) {
        const auto& segment = _chronicle->Segments.begin()[static_cast<std::ptrdiff_t>(place)].second;
        cell.SetView(*_chronicle, *segment, static_cast<int>(place) + 1);
        cell.PlayButton().Clicked.Set(On([this, place] { Play(place); }));
        if (cell.IsCompleted()) next = place + 1;
    });
    bool hasMoved = std::exchange(_next, next) != next;
    if ((isAnother || hasMoved) && count > 1)
        StartRoutine(YieldScrollRect(
            _scroll, 1 - static_cast<float>(std::min(next, count - 1)) / static_cast<float>(count - 1), true));
}

void ChronicleSegmentListUIHandler::Play(size_t place) {
    const std::string& id = _chronicle->ChronicleId;
    const auto& [segmentId, segment] = _chronicle->Segments.begin()[static_cast<std::ptrdiff_t>(place)];
    if (segmentId == _chronicle->FirstSegment && _chronicles->IsPlayable(id) &&
        !_chronicles->IsSegmentCompleted(id, segmentId))
        ShowOpening(*segment);
    else
        Begin(segmentId);
}

void ChronicleSegmentListUIHandler::ShowOpening(const Shared::ChronicleSegment& first) {
    if (_opening->Object().IsActive()) return;
    auto named = std::make_shared<Shared::ChronicleDataModel>(*_chronicle);
    for (std::string& hero : named->RelatedHeroes)
        if (auto front = _heroes->TryGetHeroFrontData(hero)) hero = Hero::DisplayName(*front);
    named->FirstSegment = GetChronicleEpisode(*_chronicle, first);
    _opening->SetChronicle(std::move(named));
    _opening->FadeIn();
}

// The story covers the page, which is there again when it ends.
void ChronicleSegmentListUIHandler::Begin(const std::string& segmentId) {
    const std::string& id = _chronicle->ChronicleId;
    if (!_chronicles->IsPlayable(id) && !_chronicles->IsSegmentCompleted(id, segmentId)) {
        if (_opening->Object().IsActive()) _opening->CloseScreen();
        _chronicles->Refresh();  // it was free until a moment ago
        return Init(_chronicle);
    }
    if (std::exchange(_isLeaving, true)) return;
    _signalManager->Fire(PrepareChronicleVNPlaySignal());
    _signalManager->Fire(GlobalFadeOutSignal(On([this, segmentId] {
        if (_opening->Object().IsActive()) _opening->Hide();
        _signalManager->Fire(ChronicleVNPlaySignal(_chronicle->ChronicleId));
        _player->PlayChronicleSegmentIndividually(_chronicle, segmentId, On([this] {
            _isLeaving = false;
            _controller->PlayBgm();
        }),
            On([this] { _isLeaving = false; }));
    })));
}

}  // namespace ZVK
