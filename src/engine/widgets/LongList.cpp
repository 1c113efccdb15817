#include "engine/widgets/LongList.h"

#include "engine/Layouts.h"
#include "engine/widgets/ScrollView.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(LongList, FIELDS(_row, _padding, _spacing, _columns, _centresFew), EVENTS())

void LongList::SetCount(size_t count) {
    _count = count;
    _isStale = true;
}

SceneObject* LongList::RowAt(size_t index) const {
    return index >= _first && index < _end ? _shown[index % _shown.size()].get() : nullptr;
}

Vector2 LongList::PlaceOf(size_t index) const {
    size_t columns = static_cast<size_t>(_columns);
    Vector2 cell{static_cast<float>(index % columns), static_cast<float>(index / columns)};
    if (_centresFew && _count < columns) cell.X += static_cast<float>(columns - _count) / 2;
    return Vector2{_padding.Left, _padding.Top} + cell * (_row->Size() + _spacing);
}

void LongList::ScrollTo(size_t index) {
    Rebuild();
    float most = std::max(0.f, Object().Size().Y - Object().Parent()->Size().Y);
    MoveCorner(Object(), {CornerOf(Object()).X, -std::min(PlaceOf(index).Y - _padding.Top, most)});
    if (auto view = Object().GetAbove<ScrollView>()) view->StopMoving();
}

bool LongList::Arrange() {
    size_t columns = static_cast<size_t>(_columns), lines = (_count + columns - 1) / columns;
    Vector2 size = _row->Size();
    float step = std::max(1.f, size.Y + _spacing.Y), window = Object().Parent()->Size().Y;
    float length = PlaceOf(lines * columns).Y - (lines ? _spacing.Y : 0) + _padding.Bottom;
    bool hasMoved = Resize(Object(), {Object().Size().X, length});

    float above = std::max(0.f, -CornerOf(Object()).Y - _padding.Top) / step;
    size_t first = std::min(static_cast<size_t>(above) * columns, _count);
    size_t room = (static_cast<size_t>(window / step) + 2) * columns;
    size_t end = std::min(first + room, _count);
    if (first == _first && end == _end && !_isStale) return hasMoved;

    size_t firstBefore = std::exchange(_first, first), endBefore = std::exchange(_end, end);
    bool isStale = std::exchange(_isStale, false);
    while (_shown.size() < std::min(room, _count)) {
        _shown.push_back(_layouts->Copy(*_row, Object()));
        isStale = true;  // their order is another now
    }
    for (size_t i = first; i < end; ++i) {
        if (!isStale && i >= firstBefore && i < endBefore) continue;
        SceneObject& row = *_shown[i % _shown.size()];
        Vector2 place = PlaceOf(i);
        // A row as wide as the list keeps its margins.
        if (row.GetRect().AnchorMin.X != row.GetRect().AnchorMax.X) place.X = CornerOf(row).X;
        MoveCorner(row, place);
        row.SetActive(true);
        _fill(row, i);
    }
    for (size_t i = end; i < first + _shown.size(); ++i) _shown[i % _shown.size()]->SetActive(false);
    return true;
}

}  // namespace Engine
