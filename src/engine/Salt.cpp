#include "engine/Salt.h"

#include "engine/Digest.h"

namespace Engine {

std::string GetSalt(size_t length) {
    std::string salt;
    while (salt.size() < length) {
        salt += RandomBytes(length - salt.size());
        std::erase(salt, '\0');
    }
    return salt;
}

std::string GetStringSalt(size_t length) { return ToBase64(GetSalt(length)); }

Crc16::Crc16() {
    for (uint16_t i = 0; i < _table.size(); ++i) {
        uint16_t value = i;
        for (int bit = 0; bit < 8; ++bit) value = static_cast<uint16_t>(value >> 1 ^ (value & 1 ? 0xA001 : 0));
        _table[i] = value;
    }
}

uint16_t Crc16::ComputeChecksum(std::string_view bytes) const {
    uint16_t sum = 0;
    for (unsigned char byte : bytes) sum = static_cast<uint16_t>(_table[(sum ^ byte) & 0xFF] ^ sum >> 8);
    return sum;
}

std::array<uint8_t, 2> Crc16::ComputeChecksumBytes(std::string_view bytes) const {
    uint16_t sum = ComputeChecksum(bytes);
    return {static_cast<uint8_t>(sum), static_cast<uint8_t>(sum >> 8)};
}

}  // namespace Engine
