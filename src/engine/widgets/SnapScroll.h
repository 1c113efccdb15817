#pragma once

#include "engine/widgets/ScrollView.h"

namespace Engine {

// A scroll view that comes to rest only where one of its pages stands in the middle. The pages are the active children
// of its content. A flick turns one page.
class SnapScroll : public ScrollView {
    COMPONENT(SnapScroll, ScrollView)
public:
    Event<size_t> PageChanged;

    size_t Page() const { return _page; }
    // Glides there, or is there at once. Pages that don't exist stand for the last one.
    void GoTo(size_t page, bool isAtOnce = false);

    void OnDragEnd(const PointerEvent& event) override;
    bool OnWheel(Vector2 notches) override;

protected:
    void Settle(Vector2& corner, float seconds) override;

private:
    std::vector<float> Places() const;  // where the content's left end is for each page
    void Turn(float way);               // to the next page when the content moves to the left

    size_t _page = 0;
};

}  // namespace Engine
