#include "engine/DrawList.h"

namespace Engine {

void DrawList::PaintOn(Canvas& canvas) {
    for (const Step& step : _steps) {
        switch (step.What) {
            case Act::Clear: canvas.Clear(step.Tint); break;
            case Act::Draw: canvas.Draw(step.Shown, step.Place, step.Size, step.Tint, step.Blending); break;
            case Act::Fill: canvas.Fill(step.Place, step.Size, step.Tint, step.Blending); break;
            case Act::DrawFan:
                canvas.DrawFan(step.Shown, step.Place, step.Size,
                    std::span(_corners).subspan(step.From, step.To - step.From), step.Tint, step.Blending);
                break;
            case Act::PushClip: canvas.PushClip(step.Clip); break;
            case Act::PopClip: canvas.PopClip(); break;
        }
    }
    _steps.clear();
    _corners.clear();
}

void DrawList::Clear(Color color) {
    if (_openClips == 0) {  // whatever was there before is never seen
        _steps.clear();
        _corners.clear();
    }
    _steps.push_back({.What = Act::Clear, .Tint = color});
}

void DrawList::Draw(const Picture& picture, const Affine& place, Vector2 size, Color tint, Blend blend) {
    _steps.push_back({Act::Draw, blend, picture, place, size, tint});
}

void DrawList::Fill(const Affine& place, Vector2 size, Color color, Blend blend) {
    _steps.push_back({Act::Fill, blend, {}, place, size, color});
}

void DrawList::DrawFan(const Picture& picture, const Affine& place, Vector2 size, std::span<const Vector2> corners,
    Color tint, Blend blend) {
    size_t from = _corners.size();
    _corners.insert(_corners.end(), corners.begin(), corners.end());
    _steps.push_back({Act::DrawFan, blend, picture, place, size, tint, {}, from, _corners.size()});
}

void DrawList::PushClip(const Rect& area) {
    ++_openClips;
    _steps.push_back({.What = Act::PushClip, .Clip = area});
}

void DrawList::PopClip() {
    --_openClips;
    _steps.push_back({.What = Act::PopClip});
}

}  // namespace Engine
