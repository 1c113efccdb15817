#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace Engine {

// How many bytes the character takes that begins at `at`; 0 where the bytes aren't UTF-8.
size_t CharacterLength(std::string_view text, size_t at);

// The text with U+FFFD for every byte that isn't UTF-8.
std::string ToUtf8(std::string_view bytes);
bool IsUtf8(std::string_view bytes);

}  // namespace Engine
