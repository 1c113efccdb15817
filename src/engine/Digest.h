#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Digests come as bytes: `ToHex(Sha256(body))`.
std::string Sha256(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::string Md5(std::string_view bytes);
std::string HmacSha1(std::string_view key, std::string_view bytes);

std::string Scrypt(std::string_view password, std::string_view salt);  // slow, for passwords that are kept

std::string RandomBytes(size_t count);  // that nobody guesses

std::string RandomId();  // 32 hexadecimal digits that nobody guesses, and nobody draws twice
std::string NewGuid();   // likewise, in the form that services ask for: 5f0c1a9e-1c7b-4d6a-9b2f-0123456789ab

std::string ToHex(std::string_view bytes);  // in lower case
std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // empty when it isn't Base64

}  // namespace Engine
