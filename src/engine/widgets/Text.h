#pragma once

#include "engine/Graphic.h"
#include "engine/Pictures.h"
#include "engine/widgets/Arranger.h"

#include <string>

namespace Engine {

class Theme;

// Text in one of the theme's styles, set again only when something about it has changed.
class Text : public Graphic, public IMeasured {
    COMPONENT(Text, Graphic)
public:
    float Written = 1;  // how much of it is there yet, line by line, for texts that are written while one reads

    const std::string& Value() const { return _value; }
    void SetValue(std::string value) { Change(_value, std::move(value)); }
    void SetStyle(std::string style) { Change(_style, std::move(style)); }
    void SetAlign(TextAlign align) { Change(_align, align); }
    // A style that holds until it is set to nothing again: of a chosen tab, or a button that is switched off.
    void SetStyleInstead(std::string style) { Change(_styleInstead, std::move(style)); }
    // Off for text that players wrote: theirs is shown as they typed it.
    void SetTags(bool hasTags) { Change(_hasTags, hasTags); }
    // The id of the link at a place in the widget, or an empty text.
    std::string_view LinkAt(Vector2 place) const;
    // What the text covers when it is as wide as it likes, or no wider than `width`.
    Vector2 NeededSize(float width = 0) const override;

    // For fields that are typed into. They show their lines as they are, so where each letter stands is known: a cursor
    // before letter `at` of a line, in the widget. Places in texts count bytes.
    float WidthOf(std::string_view line) const;  // with the spaces at its end
    Rect CursorAt(std::string_view line, size_t lineNumber, size_t at) const;

    void Draw(DrawPass& pass) override;
    void TakeState(const Component& original) override;

private:
    TextStyle Style() const;
    void Set(float scale);
    void DrawLetters(DrawPass& pass, const Affine& drawn) const;
    template <class T>
    void Change(T& part, T value) {
        if (part == value) return;
        part = std::move(value);
        _blockScale = 0;
        _neededFor = -1;
    }

    std::string _value;
    std::string _style = "body", _styleInstead;  // of the theme
    TextAlign _align = TextAlign::Center;
    float _vertical = 0.5f;  // where the lines stand: 0 at the top, 1 at the bottom
    bool _wraps = true;
    bool _shrinksToFit = false;
    bool _hasTags = true;  // off for text that players wrote

    Inject<Graphics> _graphics;
    Inject<Theme> _theme;
    Inject<Pictures> _pictures;
    TextBlock _block;
    std::vector<Sprite> _sprites;  // of the block
    Vector2 _blockPlace;           // of its upper left corner in the widget
    Vector2 _blockSize;            // the widget's size that it was set for
    float _blockScale = 0;         // likewise; 0 means that it has to be set again
    mutable Vector2 _needed;
    mutable float _neededFor = -1;  // the width that it was measured for
};

}  // namespace Engine
