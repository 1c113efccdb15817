#pragma once

#include "engine/widgets/Arranger.h"

#include <vector>

namespace Engine {

struct Margins {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;
    RECORD(Margins, Left, Top, Right, Bottom)
};

// Base of the components that place a widget's children one after the other, in their order. Inactive children are left
// out, and so are those that stretch along with the widget, such as its background.
class LayoutGroup : public Arranger, public IMeasured {
    COMPONENT(LayoutGroup, Arranger)
public:
    Margins Padding;
    Vector2 Align;  // where the children stand when there is room left: 0;0 at the upper left, 1;1 at the lower right

protected:
    // The spot of the child that is placed as the `index`th.
    Spot& SpotAt(size_t index) {
        if (index >= _spots.size()) _spots.resize(index + 1);
        return _spots[index];
    }
    // Forgets where the others stood, which may since have been placed as earlier ones.
    void KeepSpots(size_t count) { _spots.resize(count); }

private:
    std::vector<Spot> _spots;
};

// Base of rows and columns. Children keep their size; one that stretches across the line (in a column: "wide") stays as
// wide as the line is.
class Line : public LayoutGroup {
    COMPONENT(Line, LayoutGroup)
public:
    float Spacing = 0;

    bool Arrange() override;
    Vector2 NeededSize(float width) const override;

private:
    virtual bool RunsDown() const = 0;
};

// Children from left to right.
class Row : public Line {
    COMPONENT(Row, Line)
    bool RunsDown() const override { return false; }
};

// Children from top to bottom.
class Column : public Line {
    COMPONENT(Column, Line)
    bool RunsDown() const override { return true; }
};

// Children in rows of equal cells, whose size they take.
class Grid : public LayoutGroup {
    COMPONENT(Grid, LayoutGroup)
public:
    Vector2 Cell{100, 100}, Spacing;
    int Columns = 0;  // 0: as many as fit

    bool Arrange() override;
    Vector2 NeededSize(float width) const override;

private:
    int Count() const;
    int ColumnsIn(float width, int count) const;
    Vector2 SizeOf(int columns, int count) const;  // with the padding
};

}  // namespace Engine
