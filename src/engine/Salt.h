#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

// Random bytes that nobody guesses, none of them zero; and the same as Base64.
std::string GetSalt(size_t length);
std::string GetStringSalt(size_t length);

// CRC-16/ARC, which finds what was damaged by chance: "123456789" gives 0xBB3D.
class Crc16 {
public:
    Crc16();
    uint16_t ComputeChecksum(std::string_view bytes) const;
    std::array<uint8_t, 2> ComputeChecksumBytes(std::string_view bytes) const;  // the low one first

private:
    std::array<uint16_t, 256> _table;
};

}  // namespace Engine
