#include "engine/widgets/Text.h"

#include "engine/Screen.h"
#include "engine/Theme.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(Text, FIELDS(_value, _style, _align, _vertical, _wraps, _shrinksToFit, _hasTags), EVENTS())

TextStyle Text::Style() const { return _theme->GetStyle(_styleInstead.empty() ? _style : _styleInstead); }

Vector2 Text::NeededSize(float width) const {
    if (!_wraps) width = 0;
    if (width != _neededFor) {
        _needed = _value.empty() ? Vector2() : _graphics->MeasureText(_value, Style(), width, _hasTags);
        _neededFor = width;
    }
    return _needed;
}

float Text::WidthOf(std::string_view line) const {
    // The setter drops spaces at the end of a line, so something stands behind them.
    TextStyle style = Style();
    return _graphics->MeasureText(std::string(line) + "|", style, 0, false).X -
           _graphics->MeasureText("|", style, 0, false).X;
}

Rect Text::CursorAt(std::string_view line, size_t lineNumber, size_t at) const {
    Vector2 size = Object().Size();
    float height = _graphics->MeasureText("|", Style(), 0, false).Y;
    return {(size.X - WidthOf(line)) * PartOf(_align) + WidthOf(line.substr(0, at)),
        (size.Y - std::max(NeededSize(size.X).Y, height)) * _vertical + height * static_cast<float>(lineNumber), 0,
        height};
}

void Text::TakeState(const Component& original) {
    Graphic::TakeState(original);
    auto& other = static_cast<const Text&>(original);
    SetValue(other._value);
    SetStyle(other._style);
}

std::string_view Text::LinkAt(Vector2 place) const {
    for (const TextBlock::Link& link : _block.Links)
        if (link.Area.Contains(place - _blockPlace)) return link.Id;
    return {};
}

void Text::Set(float scale) {
    Vector2 size = Object().Size();
    TextStyle style = Style();
    float width = _wraps ? size.X : 0;
    if (_shrinksToFit) {
        Vector2 needed = _graphics->MeasureText(_value, style, width, _hasTags);
        while (style.Size > 12 && (needed.X > size.X || needed.Y > size.Y)) {
            style.Size -= 1;
            style.LineHeight *= style.Size / (style.Size + 1);
            needed = _graphics->MeasureText(_value, style, width, _hasTags);
        }
    }
    _block = _graphics->SetText(_value, style, width, _align, _hasTags, scale);
    _sprites.clear();
    for (const TextBlock::Link& sprite : _block.Sprites) _sprites.push_back(_pictures->Get(sprite.Id));
    _blockPlace = {(size.X - _block.Size.X) * PartOf(_align), (size.Y - _block.Size.Y) * _vertical};
    _blockScale = scale;
    _blockSize = size;
}

void Text::DrawLetters(DrawPass& pass, const Affine& drawn) const {
    auto draw = [&] { pass.Target.Draw(_block.Drawn, drawn, _block.Drawn.Size, TintIn(pass), Blend::Normal); };
    if (Written >= 1) return draw();
    float left = 0;
    for (const Rect& row : _block.Rows) left += row.Width;
    left *= Written;
    for (const Rect& row : _block.Rows) {
        if (left <= 0) return;
        // Letters lean a little out of their line's ends, but not out of its height.
        Rect area{row.X - 4, row.Y, left < row.Width ? left + 4 : row.Width + 8, row.Height};
        pass.Target.PushClip((drawn * Affine::Move(-_block.Offset)).Bounds(area));
        draw();
        pass.Target.PopClip();
        left -= row.Width;
    }
}

void Text::Draw(DrawPass& pass) {
    if (_value.empty() || Tint.A * pass.Opacity <= 0) return;
    // Texts aren't set before they come into view. Lines may stand out of their widget.
    Vector2 size = Object().Size(), reach{_wraps ? 100.f : Screen::Design.X, 100};
    if (!pass.Sees(PlaceIn(pass), {-reach.X, -reach.Y, size.X + 2 * reach.X, size.Y + 2 * reach.Y})) return;
    // A text that only grows or shrinks for a moment is stretched, not set again.
    float scale = pass.Sharpness;
    if (scale != _blockScale || size != _blockSize) Set(scale);
    Affine place = PlaceIn(pass) * Affine::Move(_blockPlace);
    // On whole pixels letters stay sharp.
    Affine drawn = place * Affine::Move(_block.Offset);
    if (place.XX == scale && place.XY == 0) {
        drawn.X = std::round(drawn.X);
        drawn.Y = std::round(drawn.Y);
    }
    if (_block.Drawn.Pixels) DrawLetters(pass, drawn);
    for (size_t i = 0; i < _sprites.size(); ++i) {
        const Rect& area = _block.Sprites[i].Area;
        if (_sprites[i])
            pass.Target.Draw(*_sprites[i], place * Affine::Move({area.X, area.Y}), area.Size(),
                Color{1, 1, 1, Tint.A * pass.Opacity}, Blend::Normal);
    }
}

}  // namespace Engine
