#include "engine/Utf8.h"

#include <cstdint>
#include <cstring>

namespace Engine {

size_t CharacterLength(std::string_view text, size_t at) {
    auto byte = [&](size_t i) { return at + i < text.size() ? static_cast<unsigned char>(text[at + i]) : 0; };
    unsigned lead = byte(0), second = byte(1);
    if (lead < 0x80) return at < text.size();
    size_t length = lead < 0xc2 ? 0 : lead < 0xe0 ? 2 : lead < 0xf0 ? 3 : lead < 0xf5 ? 4 : 0;
    for (size_t i = 1; i < length; ++i)
        if ((byte(i) & 0xc0) != 0x80) return 0;
    // Longer than needed, half of a surrogate pair, or beyond the last character.
    if ((lead == 0xe0 && second < 0xa0) || (lead == 0xed && second >= 0xa0)) return 0;
    if ((lead == 0xf0 && second < 0x90) || (lead == 0xf4 && second >= 0x90)) return 0;
    return length;
}

// Where the first byte stands that isn't UTF-8.
static size_t FindFault(std::string_view bytes, size_t at) {
    while (at < bytes.size()) {
        uint64_t eight;  // mostly plain ASCII
        if (at + sizeof eight <= bytes.size()) {
            std::memcpy(&eight, bytes.data() + at, sizeof eight);
            if (!(eight & 0x8080808080808080)) {
                at += sizeof eight;
                continue;
            }
        }
        size_t length = CharacterLength(bytes, at);
        if (!length) break;
        at += length;
    }
    return at;
}

bool IsUtf8(std::string_view bytes) { return FindFault(bytes, 0) == bytes.size(); }

std::string ToUtf8(std::string_view bytes) {
    std::string text;
    for (size_t at = 0; at < bytes.size(); ++at) {
        size_t fault = FindFault(bytes, at);
        text += bytes.substr(at, fault - at);
        if (fault < bytes.size()) text += "\uFFFD";
        at = fault;
    }
    return text;
}

}  // namespace Engine
