#include "engine/widgets/LayoutGroups.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(LayoutGroup, FIELDS(Padding, Align), EVENTS())
DEFINE_COMPONENT(Line, FIELDS(Spacing), EVENTS())
DEFINE_COMPONENT(Row, FIELDS(), EVENTS())
DEFINE_COMPONENT(Column, FIELDS(), EVENTS())
DEFINE_COMPONENT(Grid, FIELDS(Cell, Spacing, Columns), EVENTS())

namespace {

using Axis = float Vector2::*;

Vector2 Before(const Margins& padding) { return {padding.Left, padding.Top}; }
Vector2 Around(const Margins& padding) { return {padding.Left + padding.Right, padding.Top + padding.Bottom}; }

bool IsStretched(const SceneObject& child, Axis axis) {
    return child.GetRect().AnchorMin.*axis != child.GetRect().AnchorMax.*axis;
}
bool IsInLine(const SceneObject& child, Axis along) {
    return child.IsActive() && child.GetLife() && !IsStretched(child, along);
}
bool IsInGrid(const SceneObject& child) {
    return child.IsActive() && child.GetLife() && !(IsStretched(child, &Vector2::X) && IsStretched(child, &Vector2::Y));
}

}  // namespace

// ---- Rows and columns

Vector2 Line::NeededSize(float) const {
    Axis along = RunsDown() ? &Vector2::Y : &Vector2::X, across = RunsDown() ? &Vector2::X : &Vector2::Y;
    Vector2 needed;
    float gap = 0;
    for (const auto& child : Object().Children()) {
        if (!IsInLine(*child, along)) continue;
        Vector2 size = child->Size();
        needed.*along += std::exchange(gap, Spacing) + size.*along;
        if (!IsStretched(*child, across)) needed.*across = std::max(needed.*across, size.*across);
    }
    return needed + Around(Padding);
}

bool Line::Arrange() {
    Axis along = RunsDown() ? &Vector2::Y : &Vector2::X, across = RunsDown() ? &Vector2::X : &Vector2::Y;
    Vector2 room = Object().Size(), free = room - NeededSize(0), inner = room - Around(Padding);
    Vector2 corner = Before(Padding);
    corner.*along += free.*along * Align.*along;
    bool hasMoved = false;
    size_t index = 0;
    for (const auto& child : Object().Children()) {
        if (!IsInLine(*child, along)) continue;
        Vector2 size = child->Size(), place = corner;
        if (IsStretched(*child, across))
            place.*across = CornerOf(*child).*across;
        else
            place.*across += (inner.*across - size.*across) * Align.*across;
        hasMoved |= SpotAt(index++).Put(*child, place);
        corner.*along += size.*along + Spacing;
    }
    KeepSpots(index);
    return hasMoved;
}

// ---- Grids

int Grid::ColumnsIn(float width, int count) const {
    if (Columns > 0) return Columns;
    float fitting = (width - Padding.Left - Padding.Right + Spacing.X + 0.01f) / std::max(1.f, Cell.X + Spacing.X);
    return std::clamp(static_cast<int>(fitting), 1, std::max(1, count));
}

Vector2 Grid::SizeOf(int columns, int count) const {
    Vector2 cells{static_cast<float>(std::min(columns, count)), static_cast<float>((count + columns - 1) / columns)};
    Vector2 gaps{std::max(0.f, cells.X - 1), std::max(0.f, cells.Y - 1)};
    return Around(Padding) + cells * Cell + gaps * Spacing;
}

int Grid::Count() const {
    auto& children = Object().Children();
    return static_cast<int>(std::count_if(children.begin(), children.end(), [](auto& c) { return IsInGrid(*c); }));
}

Vector2 Grid::NeededSize(float width) const {
    int count = Count();
    return SizeOf(ColumnsIn(width > 0 ? width : 1e6f, count), count);
}

bool Grid::Arrange() {
    Vector2 size = Object().Size();
    int count = Count(), columns = ColumnsIn(size.X, count), index = 0;
    Vector2 first = Before(Padding) + (size - SizeOf(columns, count)) * Align;
    bool hasMoved = false;
    for (const auto& child : Object().Children()) {
        if (!IsInGrid(*child)) continue;
        Vector2 cell{static_cast<float>(index % columns), static_cast<float>(index / columns)};
        hasMoved |= Resize(*child, Cell);
        hasMoved |= SpotAt(static_cast<size_t>(index++)).Put(*child, first + cell * (Cell + Spacing));
    }
    KeepSpots(static_cast<size_t>(index));
    return hasMoved;
}

}  // namespace Engine
