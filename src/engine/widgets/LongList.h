#pragma once

#include "engine/widgets/LayoutGroups.h"

#include <vector>

namespace Engine {

class Layouts;

// The content of a scroll view that holds any number of equal rows and costs only those in sight. A row is a copy of
// the template; it is filled when it comes into view, and serves another place when it has left.
//
//     _list->SetFill(On([this](SceneObject& row, size_t i) { row.Get<FriendRow>()->Show(_friends[i]); }));
//     _list->SetCount(_friends.size());
class LongList : public Arranger {
    COMPONENT(LongList, Arranger)
public:
    void SetFill(Callback<SceneObject&, size_t> fill) { _fill = std::move(fill); }
    // Fills all rows in sight anew.
    void SetCount(size_t count);
    void Refill() { SetCount(_count); }

    // Null for a row that isn't in sight.
    SceneObject* RowAt(size_t index) const;
    // Brings a row to the upper end of the view, as far as the list goes.
    void ScrollTo(size_t index);

    bool Arrange() override;

private:
    Vector2 PlaceOf(size_t index) const;

    Ref<SceneObject> _row;  // the template, an inactive child
    Margins _padding;
    Vector2 _spacing;
    int32_t _columns = 1;
    bool _centresFew = false;  // when they don't fill a single line

    Inject<Layouts> _layouts;
    Callback<SceneObject&, size_t> _fill;
    size_t _count = 0;
    size_t _first = 0, _end = 0;           // the rows in sight
    std::vector<Ref<SceneObject>> _shown;  // row i is the one at i modulo their number
    bool _isStale = false;
};

}  // namespace Engine
