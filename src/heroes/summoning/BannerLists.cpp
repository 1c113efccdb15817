#include "heroes/summoning/BannerLists.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/SnapScroll.h"
#include "engine/widgets/Toggle.h"
#include "foundation/GameClock.h"
#include "foundation/IAudioManager.h"
#include "heroes/summoning/BigBannerView.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

namespace {

// The one in the middle and its neighbours.
bool IsNear(size_t a, size_t b) { return a < b + 2 && b < a + 2; }

}  // namespace

// ---- Thumbnails

DEFINE_COMPONENT(SmallBannerView, FIELDS(ChildFitter, _illustration, _rimGlow, _endDate), EVENTS())

void SmallBannerView::SetSummonData(const Shared::SummonDataModel& summon) {
    _endDate->SetValue(GetAvailability(summon, _clock->UtcNow()));
    _sprites->LoadSprite(GetBundle(summon), GetBanner(summon) + "_Thumbnail", _iconManager->Into(*_illustration));
}

void SmallBannerView::SetRimGlow(bool isChosen) { _rimGlow->SetActive(isChosen); }

DEFINE_COMPONENT(
    SmallBannerHandler, FIELDS(_root, _smallBannerViews, _pagination, _leftBannerArrow, _rightBannerArrow), EVENTS())

void SmallBannerHandler::Show(const SummonBanners& banners) {
    _count = banners.size();
    for (size_t i = 0; i < _smallBannerViews.size(); ++i) {
        _smallBannerViews[i]->Object().SetActive(i < _count);
        if (i < _count) _smallBannerViews[i]->SetSummonData(*banners[i]);
    }
    for (size_t i = 0; i < _pagination.size(); ++i) _pagination[i]->Object().SetActive(i < _count);
}

void SmallBannerHandler::ActivePage(size_t index) {
    if (!_rest) _rest = _root->Position();
    float step = _smallBannerViews[1]->Object().Position().X - _smallBannerViews[0]->Object().Position().X;
    _root->SetPosition(*_rest - Vector3{step * static_cast<float>(index), 0});
    for (size_t i = 0; i < _smallBannerViews.size(); ++i) {
        _smallBannerViews[i]->SetRimGlow(i == index);
        _smallBannerViews[i]->ChildFitter->SetActive(IsNear(i, index));
    }
    for (size_t i = 0; i < _pagination.size(); ++i) _pagination[i]->SetOnQuietly(i == index);
    _leftBannerArrow->Object().SetActive(index > 0);
    _rightBannerArrow->Object().SetActive(index + 1 < _count);
}

// ---- Banners

DEFINE_COMPONENT(BigBannerHandler, FIELDS(_banners, _scrollSnap, _smallBannerHandler), EVENTS())

void BigBannerHandler::OnCreate() {
    _scrollSnap->PageChanged.Add(On([this](size_t) {
        if (_audioManager) _audioManager->PlaySfx("SFX_SummonSwipe");
        ChangeBanner();
    }));
    _smallBannerHandler->LeftArrow().Clicked.Add(
        On([this] { _scrollSnap->GoTo(std::max<size_t>(_scrollSnap->Page(), 1) - 1); }));
    _smallBannerHandler->RightArrow().Clicked.Add(On([this] { _scrollSnap->GoTo(_scrollSnap->Page() + 1); }));
    size_t place = 0;
    for (const auto& thumbnail : _smallBannerHandler->Thumbnails())
        thumbnail->Object().Get<Button>()->Clicked.Add(On([this, i = place++] { _scrollSnap->GoTo(i); }));
}

void BigBannerHandler::Show(const SummonBanners& banners, size_t first) {
    _banners.Show(banners.size(), [&](BigBannerView& banner, size_t place) { banner.SetSummonData(banners[place]); });
    _smallBannerHandler->Show(banners);
    Snap(first);
}

std::string BigBannerHandler::ShownId() const {
    size_t index = _scrollSnap->Page();
    return index < _banners.Count() ? _banners[index].SummonId() : "";
}

void BigBannerHandler::Snap(size_t index) {
    _scrollSnap->GoTo(index, true);
    ChangeBanner();
}

void BigBannerHandler::ChangeBanner() {
    size_t index = _scrollSnap->Page();
    _smallBannerHandler->ActivePage(index);
    for (size_t i = 0; i < _banners.Count(); ++i) _banners[i].ChildFitter->SetActive(IsNear(i, index));
}

void BigBannerHandler::SetDraggable(bool isDraggable) { _scrollSnap->IsHorizontal = isDraggable; }

void BigBannerHandler::Invalidate() {
    for (size_t i = 0; i < _banners.Count(); ++i) _banners[i].Invalidate();
}

std::optional<size_t> BigBannerHandler::FindSpiritBanner() const {
    for (size_t i = 0; i < _banners.Count(); ++i)
        if (_banners[i].IsSpiritBanner()) return i;
    return {};
}

}  // namespace ZVK
