#pragma once

#include "engine/Graphic.h"
#include "engine/Pictures.h"

#include <string>

namespace Engine {

class Theme;

// Text in one of the theme's styles, set again only when something about it has changed.
class Text : public Graphic {
    COMPONENT(Text, Graphic)
public:
    const std::string& Value() const { return _value; }
    void SetValue(std::string value);
    void SetStyle(std::string style);
    // The id of the link at a place in the widget, or an empty text.
    std::string_view LinkAt(Vector2 place) const;
    // What the text covers when it is as wide as it likes, or no wider than `width`.
    Vector2 PreferredSize(float width = 0) const;

    void Draw(DrawPass& pass) override;
    void TakeState(const Component& original) override;

private:
    void Set(float scale);

    std::string _value;
    std::string _style = "body";  // of the theme
    TextAlign _align = TextAlign::Center;
    float _vertical = 0.5f;  // where the lines stand: 0 at the top, 1 at the bottom
    bool _wraps = true;
    bool _shrinksToFit = false;
    bool _hasTags = true;  // off for text that players wrote

    Inject<Graphics> _graphics;
    Inject<Theme> _theme;
    Inject<Pictures> _pictures;
    TextBlock _block;
    Vector2 _blockPlace;    // of its upper left corner in the widget
    Vector2 _blockSize;     // the widget's size that it was set for
    float _blockScale = 0;  // likewise; 0 means that it has to be set again
};

}  // namespace Engine
