#pragma once

#include "engine/Input.h"
#include "engine/widgets/Control.h"
#include "engine/widgets/Text.h"

#include <string>
#include <vector>

namespace Engine {

// A line, or several, that the player types. It has the keyboard from a tap or `Focus` on, until a press elsewhere.
class InputField : public Control {
    COMPONENT(InputField, Control)
public:
    InputField() { _pressedScale = 1; }

    Event<const std::string&> Changed;    // by the player or by code
    Event<const std::string&> Submitted;  // with the enter key
    Event<> Tabbed;                       // with the tab key, for who knows the next field

    const std::string& Value() const { return _value; }
    void SetValue(std::string_view value);
    size_t Length() const;  // in letters, as the limit counts
    void SetLimit(int letters) { _limit = letters; }

    void Focus();
    void Unfocus();
    bool IsFocused() const { return _input->TypingInto == this; }

    void OnTap(const PointerEvent& event) override;

protected:
    void OnCreate() override;
    void OnDisable() override;
    void Update() override;

private:
    struct Line {
        size_t From, To;  // in `_shown`
    };

    void OnKey(Key key);
    void OnTyped(std::string_view text);
    void Erase(size_t from, size_t to);
    void Edited(size_t at);
    void MoveTo(size_t at);
    void Show();
    void BreakLines();
    void ShowCursor();

    std::string _value;
    int32_t _limit = 0;        // in letters; 0: none
    bool _isPassword = false;  // shows dots
    bool _isLong = false;      // breaks into lines, and takes line breaks
    int32_t _lineLimit = 0;    // of those that the player begins himself; 0: none
    Ref<Text> _text;           // fills its parent, which masks what doesn't fit
    Ref<SceneObject> _cursor;  // on the text, at the upper left
    Optional<SceneObject> _hint;

    Inject<Input> _input;
    Inject<Pointer> _pointer;
    Inject<Time> _time;
    size_t _at = 0;      // where the cursor stands in the value
    std::string _shown;  // the value, or its dots
    std::vector<Line> _lines;
    double _movedAt = 0;  // the cursor doesn't blink right after it has moved
};

}  // namespace Engine
