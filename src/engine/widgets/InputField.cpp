#include "engine/widgets/InputField.h"

#include "engine/Time.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(InputField, FIELDS(_value, _limit, _isPassword, _isLong, _lineLimit, _text, _cursor, _hint), EVENTS())

namespace {

constexpr std::string_view dot = "•";

bool StartsLetter(char byte) { return (byte & 0xc0) != 0x80; }
size_t After(const std::string& text, size_t at) {
    do ++at;
    while (at < text.size() && !StartsLetter(text[at]));
    return std::min(at, text.size());
}
size_t Before(const std::string& text, size_t at) {
    while (at > 0 && !StartsLetter(text[--at])) {}
    return at;
}
size_t CountLetters(std::string_view text) {
    return static_cast<size_t>(std::count_if(text.begin(), text.end(), StartsLetter));
}

}  // namespace

// ---- The value

size_t InputField::Length() const { return CountLetters(_value); }

void InputField::SetValue(std::string_view value) {
    if (value == _value) return;
    _value = value;
    Edited(_value.size());
}

void InputField::Edited(size_t at) {
    _at = at;
    _movedAt = _time->UnscaledNow;
    Show();
    Changed(std::string(_value));  // a listener may set another
}

void InputField::OnTyped(std::string_view text) {
    if (!IsFocused() || !IsInteractable()) return;
    std::string added;
    size_t room =
        _limit > 0 ? static_cast<size_t>(_limit) - std::min(Length(), static_cast<size_t>(_limit)) : text.size();
    auto breaks = std::ranges::count(_value, '\n');
    for (char byte : text) {
        bool isBreak = byte == '\n' && _isLong && (_lineLimit == 0 || ++breaks < _lineLimit);
        if (static_cast<unsigned char>(byte) < ' ' && !isBreak) continue;
        if (StartsLetter(byte) && room-- == 0) break;
        added += byte;
    }
    if (added.empty()) return;
    _value.insert(_at, added);
    Edited(_at + added.size());
}

void InputField::Erase(size_t from, size_t to) {
    if (from == to) return;
    _value.erase(from, to - from);
    Edited(from);
}

void InputField::OnKey(Key key) {
    if (!IsFocused() || !IsInteractable()) return;
    switch (key) {
        case Key::Erase: return Erase(Before(_value, _at), _at);
        case Key::Delete: return Erase(_at, After(_value, _at));
        case Key::Left: return MoveTo(Before(_value, _at));
        case Key::Right: return MoveTo(After(_value, _at));
        case Key::Home: return MoveTo(0);
        case Key::End: return MoveTo(_value.size());
        case Key::Enter:
            if (_isLong) return OnTyped("\n");
            Unfocus();
            return Submitted(std::string(_value));
        case Key::Tab: return Tabbed();
        case Key::Back: return;
    }
}

// ---- The keyboard

void InputField::OnCreate() {
    _input->KeyPressed.Add(On(&InputField::OnKey));
    _input->TextTyped.Add(On(&InputField::OnTyped));
    _text->SetTags(false);
    Show();
}

void InputField::Focus() {
    if (!IsActiveAndEnabled() || !IsInteractable()) return;
    _input->TypingInto = this;
    MoveTo(_value.size());
}

void InputField::Unfocus() {
    if (IsFocused()) _input->TypingInto = nullptr;
    if (_cursor) _cursor->SetActive(false);
}

void InputField::OnDisable() {
    Control::OnDisable();
    Unfocus();
}

void InputField::Update() {
    if (!IsFocused()) return _cursor->SetActive(false);
    if (_pointer->IsPressed() && !Object().ScreenArea().Contains(_pointer->Place())) return Unfocus();
    if (Object().IsOnItsWayOut()) return Unfocus();
    _cursor->SetActive(std::fmod(_time->UnscaledNow - _movedAt, 1.0) < 0.6);
}

void InputField::OnTap(const PointerEvent& event) {
    if (!IsInteractable()) return;
    Focus();
    // Before the letter whose left side is nearest.
    Vector2 place = _text->Object().ToScreen().Inverse() * event.Place;
    float nearest = 1e9f;
    size_t letter = 0;
    for (size_t number = 0; number < _lines.size(); ++number) {
        Line line = _lines[number];
        std::string_view text = std::string_view(_shown).substr(line.From, line.To - line.From);
        for (size_t at = line.From; at <= line.To; at = at < line.To ? After(_shown, at) : at + 1) {
            Rect cursor = _text->CursorAt(text, number, at - line.From);
            float distance = std::abs(cursor.X - place.X) + 10 * std::abs(cursor.Center().Y - place.Y);
            if (distance >= nearest) continue;
            nearest = distance;
            letter = CountLetters(std::string_view(_shown).substr(0, at));
        }
    }
    size_t at = 0;
    while (letter-- > 0) at = After(_value, at);
    MoveTo(at);
}

// ---- What is seen

void InputField::Show() {
    _shown = _value;
    if (_isPassword) {
        _shown.clear();
        for (size_t i = 0; i < Length(); ++i) _shown += dot;
    }
    BreakLines();
    std::string text;
    for (Line line : _lines) text += _shown.substr(line.From, line.To - line.From) + '\n';
    text.pop_back();
    _text->SetValue(text);
    if (_hint) _hint->SetActive(_value.empty());
    ShowCursor();
}

void InputField::BreakLines() {
    _lines.clear();
    // A little less than the text has, so that it doesn't break them again.
    float room = _text->Object().Size().X * 0.98f;
    size_t from = 0, word = 0;
    for (size_t at = 0; at < _shown.size(); at = After(_shown, at)) {
        if (_shown[at] == '\n') {
            _lines.push_back({from, at});
            from = word = at + 1;
        } else if (_shown[at] == ' ') {
            word = at + 1;
        } else if (_isLong && _text->WidthOf(std::string_view(_shown).substr(from, After(_shown, at) - from)) > room) {
            size_t to = word > from ? word : std::max(at, After(_shown, from));
            _lines.push_back({from, to});
            from = word = to;
        }
    }
    _lines.push_back({from, _shown.size()});
}

void InputField::MoveTo(size_t at) {
    _at = at;
    _movedAt = _time->UnscaledNow;
    ShowCursor();
}

void InputField::ShowCursor() {
    size_t at = _isPassword ? CountLetters(std::string_view(_value).substr(0, _at)) * dot.size() : _at;
    size_t number = _lines.size() - 1;
    while (number > 0 && _lines[number].From > at) --number;
    Line line = _lines[number];
    Rect cursor = _text->CursorAt(
        std::string_view(_shown).substr(line.From, line.To - line.From), number, std::min(at, line.To) - line.From);
    Resize(*_cursor, {3, cursor.Height});
    MoveCorner(*_cursor, {cursor.X, cursor.Y});
    // A text that is larger than the field is pushed to where the cursor is in sight.
    Vector2 size = _text->Object().Size(), needed = _text->NeededSize(size.X), shift = CornerOf(_text->Object());
    auto push = [](float shift, float needed, float room, float from, float to) {
        return needed > room ? std::clamp(shift, -from, std::max(-from, room - to)) : 0;
    };
    MoveCorner(_text->Object(), {push(shift.X, needed.X, size.X, cursor.X, cursor.X + 3),
                                    push(shift.Y, needed.Y, size.Y, cursor.Y, cursor.Bottom())});
}

}  // namespace Engine
