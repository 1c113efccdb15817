#pragma once

#include "engine/Event.h"

#include <string_view>

namespace Engine {

class Component;

// The keys that the client knows. Everything else arrives as text.
enum class Key : uint8_t { Back, Enter, Tab, Erase, Delete, Left, Right, Home, End };

// Keys of the device and the keyboard. Fingers and the mouse go through `Pointer`.
class Input : public Service {
public:
    // Whether the key was let go in this frame. The device's back key is Escape on a keyboard.
    bool WasReleased(Key key) const { return _released >> static_cast<int>(key) & 1; }

    Event<Key> KeyPressed;  // again and again while a key is held
    Event<std::string_view> TextTyped;
    Ref<Component> TypingInto;  // the one field that keys and text are for, if any

    void Press(Key key) { KeyPressed(key); }
    void Release(Key key) { _released |= 1u << static_cast<int>(key); }
    void EndFrame() { _released = 0; }

private:
    uint32_t _released = 0;
};

}  // namespace Engine
