#include "engine/widgets/SnapScroll.h"

#include "engine/Screen.h"
#include "engine/widgets/Arranger.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(SnapScroll, FIELDS(), EVENTS())

std::vector<float> SnapScroll::Places() const {
    std::vector<float> places;
    float middle = Content().Parent()->Size().X / 2;
    for (const auto& page : Content().Children())
        if (page->IsActive())
            places.push_back(std::clamp(middle - CornerOf(*page).X - page->Size().X / 2, -Travel().X, 0.f));
    return places;
}

void SnapScroll::GoTo(size_t page, bool isAtOnce) {
    if (isAtOnce) _screen->Arrange();  // the pages may be new
    std::vector<float> places = Places();
    if (places.empty()) return;
    page = std::min(page, places.size() - 1);
    if (isAtOnce) MoveCorner(Content(), {places[page], CornerOf(Content()).Y});
    if (std::exchange(_page, page) != page) PageChanged(page);
}

void SnapScroll::Turn(float way) { GoTo(way < 0 ? _page + 1 : _page - std::min<size_t>(_page, 1)); }

void SnapScroll::OnDragEnd(const PointerEvent& event) {
    constexpr float flick = 400;  // design pixels a second
    float speed = _speed.X, corner = CornerOf(Content()).X;
    ScrollView::OnDragEnd(event);
    StopMoving();  // it finds its place by itself
    std::vector<float> places = Places();
    if (places.empty()) return;
    if (std::abs(speed) > flick) return Turn(speed);
    auto nearest = std::ranges::min_element(places, {}, [&](float place) { return std::abs(place - corner); });
    GoTo(static_cast<size_t>(nearest - places.begin()));
}

// One page at a time, however many notches come.
bool SnapScroll::OnWheel(Vector2 notches) {
    std::vector<float> places = Places();
    bool rests = _page < places.size() && std::abs(CornerOf(Content()).X - places[_page]) < 1;
    if (IsHorizontal && rests) Turn(notches.Y - notches.X);
    return true;
}

void SnapScroll::Settle(Vector2& corner, float seconds) {
    std::vector<float> places = Places();
    if (places.empty()) return;
    float place = places[std::min(_page, places.size() - 1)], away = (corner.X - place) * std::exp(-14 * seconds);
    corner.X = std::abs(away) < 0.5f ? place : place + away;
}

}  // namespace Engine
