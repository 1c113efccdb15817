#pragma once

#include "engine/Layouts.h"

#include <vector>

namespace Engine {

// A few rows, or cells, for as many things as there are; for hundreds there is `LongList`. The layout names the
// template, and copies of it stand beside it. They are used again.
//
//     Rows<QuestView> _rows;
//     _rows.Show(tasks.size(), [&](QuestView& row, size_t place) { row.Init(*tasks[place]); });
template <class T>
class Rows {
public:
    // Shows `count` of them, each filled by `fill(row, place)`.
    template <class F>
    void Show(size_t count, F fill) {
        _count = 0;
        while (_count < count) Add([&](T& row) { fill(row, _count - 1); });
        for (size_t i = count; i < _rows.size(); ++i) _rows[i]->Object().SetActive(false);
    }
    // Shows one more, filled by `fill(row)`.
    template <class F>
    void Add(F fill) {
        if (_count == _rows.size()) _rows.push_back(_layouts->Copy(*_row, *_row->Object().Parent()));
        T& row = *_rows[_count++];
        row.Object().SetActive(true);
        fill(row);
    }
    void Clear() {
        Show(0, [](T&, size_t) {});
    }

    // Those that are shown.
    size_t Count() const { return _count; }
    T& operator[](size_t place) const { return *_rows[place]; }

private:
    friend struct Detail::CustomField<Rows<T>>;

    Ref<T> _row;  // the template
    std::vector<Ref<T>> _rows;
    size_t _count = 0;
    Inject<Layouts> _layouts;
};

namespace Detail {

template <class T>
struct CustomField<Rows<T>> {
    static constexpr FieldType Describe() {
        return {.Kind = FieldKind::Reference, .Size = sizeof(Rows<T>), .Assign = [](void* field, SceneObject& target) {
                    return FieldTypeOf<Ref<T>>.Assign(&static_cast<Rows<T>*>(field)->_row, target);
                }};
    }
};

}  // namespace Detail
}  // namespace Engine
