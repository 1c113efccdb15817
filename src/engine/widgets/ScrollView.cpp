#include "engine/widgets/ScrollView.h"

#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/widgets/Arranger.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(ScrollView, FIELDS(IsHorizontal, IsVertical, HasInertia, Ends, _content), EVENTS())

namespace {

constexpr float wheelStep = 96;

// How far content gives way that is pulled `pull` beyond its end, in a view of this length.
float Yield(float pull, float length) {
    return std::copysign((1 - 1 / (std::abs(pull) * 0.55f / std::max(length, 1.f) + 1)) * length, pull);
}

}  // namespace

Vector2 ScrollView::ToView(Vector2 place) const {
    const Affine& toScreen = _content->Parent()->ToScreen();
    return toScreen.Determinant() != 0 ? toScreen.Inverse() * place : Vector2();
}

Vector2 ScrollView::Travel() const {
    Vector2 travel = _content->Size() - _content->Parent()->Size();
    return {std::max(0.f, travel.X), std::max(0.f, travel.Y)};
}

Vector2 ScrollView::Position() const {
    Vector2 corner = CornerOf(*_content), travel = Travel();
    return {travel.X > 0 ? -corner.X / travel.X : 0, travel.Y > 0 ? 1 + corner.Y / travel.Y : 0};
}

void ScrollView::SetHorizontalPosition(float x) {
    _screen->Arrange();  // the content may just have grown
    _speed = {};
    MoveCorner(*_content, {-Travel().X * std::clamp(x, 0.f, 1.f), CornerOf(*_content).Y});
}

void ScrollView::SetVerticalPosition(float y) {
    _screen->Arrange();
    _speed = {};
    MoveCorner(*_content, {CornerOf(*_content).X, Travel().Y * (std::clamp(y, 0.f, 1.f) - 1)});
}

// ---- Dragging

bool ScrollView::OnCatch() {
    constexpr float Slow = 200;  // nearly at rest: there one aims at what stands on it
    bool glides = _speed.Length() > Slow;
    if (!_isDragged) _speed = {};  // else another finger is about to throw it
    return glides;
}

bool ScrollView::WantsDrag(const PointerEvent& event) {
    Vector2 way = event.Place - event.PressedAt;
    return std::abs(way.X) > std::abs(way.Y) ? IsHorizontal : IsVertical;
}

void ScrollView::OnDragStart(const PointerEvent& event) {
    _isDragged = true;
    _speed = {};
    _grip = CornerOf(*_content) - ToView(event.Place);
}

void ScrollView::OnDrag(const PointerEvent& event) {
    Vector2 corner = CornerOf(*_content), wanted = ToView(event.Place) + _grip, travel = Travel();
    Vector2 view = _content->Parent()->Size();
    auto follow = [this](float wanted, float travel, float view) {
        float inBounds = std::clamp(wanted, -travel, 0.f);
        return Ends == ScrollEnds::Clamped ? inBounds : inBounds + Yield(wanted - inBounds, view);
    };
    if (IsHorizontal) corner.X = follow(wanted.X, travel.X, view.X);
    if (IsVertical) corner.Y = follow(wanted.Y, travel.Y, view.Y);
    MoveCorner(*_content, corner);
}

void ScrollView::OnDragEnd(const PointerEvent&) {
    _isDragged = false;
    if (!HasInertia) _speed = {};
}

bool ScrollView::OnWheel(Vector2 notches) {
    Vector2 corner = CornerOf(*_content), travel = Travel();
    if (IsVertical)
        corner.Y = std::clamp(corner.Y + notches.Y * wheelStep, -travel.Y, 0.f);
    else
        corner.X = std::clamp(corner.X + (notches.Y - notches.X) * wheelStep, -travel.X, 0.f);
    _speed = {};
    return MoveCorner(*_content, corner);
}

void ScrollView::OnDisable() {
    _isDragged = false;
    _speed = {};
}

// ---- Moving on by itself

void ScrollView::Glide(float& corner, float& speed, float travel, float seconds) const {
    float bound = std::clamp(corner, -travel, 0.f), over = corner - bound;
    if (over == 0) {
        float kept = std::exp(-2 * seconds);  // of the speed
        corner += speed * (1 - kept) / 2;
        speed = std::abs(speed) < 10 ? 0 : speed * kept;
        if (Ends == ScrollEnds::Clamped) corner = std::clamp(corner, -travel, 0.f);
    } else if (Ends == ScrollEnds::Clamped || (std::abs(over) < 0.5f && std::abs(speed) < 20)) {
        corner = bound;
        speed = 0;
    } else {  // a spring that doesn't swing
        constexpr float stiffness = 18;
        float kept = std::exp(-stiffness * seconds), pull = speed + stiffness * over;
        corner = bound + (over + pull * seconds) * kept;
        speed = (speed - stiffness * pull * seconds) * kept;
    }
}

void ScrollView::Settle(Vector2& corner, float seconds) {
    Vector2 travel = Travel();
    if (IsHorizontal) Glide(corner.X, _speed.X, travel.X, seconds);
    if (IsVertical) Glide(corner.Y, _speed.Y, travel.Y, seconds);
}

void ScrollView::LateUpdate() {
    float seconds = _time->UnscaledDelta;
    Vector2 before = CornerOf(*_content), corner = before, travel = Travel();
    if (_isDragged && seconds > 0) {
        // Of the last tenth of a second: a finger that rests before it lets go throws nothing.
        Vector2 now = (corner - _lastCorner) * (1 / seconds);
        _speed += (now - _speed) * std::min(1.f, seconds * 10);
    } else if (!_isDragged) {
        Settle(corner, seconds);
        if (corner != before && MoveCorner(*_content, corner)) corner = CornerOf(*_content);
    }
    if (corner == _lastCorner && travel == _lastTravel) return;
    _lastCorner = corner;
    _lastTravel = travel;
    Scrolled(Position());
}

}  // namespace Engine
