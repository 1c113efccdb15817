#include "engine/Digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <stdexcept>

namespace Engine {

namespace {

// `fill` writes the digest and its length, and says whether it could.
template <class F>
std::string Take(F fill) {
    unsigned char bytes[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!fill(bytes, &length)) throw std::runtime_error("this digest isn't available");
    return {reinterpret_cast<char*>(bytes), length};
}

std::string DigestOf(std::string_view text, const EVP_MD* kind) {
    return Take([&](unsigned char* out, unsigned* length) {
        return EVP_Digest(text.data(), text.size(), out, length, kind, nullptr);
    });
}

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

}  // namespace

std::string Sha256(std::string_view bytes) { return DigestOf(bytes, EVP_sha256()); }
std::string Sha1(std::string_view bytes) { return DigestOf(bytes, EVP_sha1()); }
std::string Md5(std::string_view bytes) { return DigestOf(bytes, EVP_md5()); }

std::string HmacSha1(std::string_view key, std::string_view bytes) {
    return Take([&](unsigned char* out, unsigned* length) {
        return HMAC(EVP_sha1(), key.data(), static_cast<int>(key.size()), Bytes(bytes), bytes.size(), out, length);
    });
}

std::string Scrypt(std::string_view password, std::string_view salt) {
    constexpr uint64_t cost = 1 << 14, blocks = 8, lanes = 1, memory = 64 << 20;
    std::string digest(32, '\0');
    if (EVP_PBE_scrypt(password.data(), password.size(), Bytes(salt), salt.size(), cost, blocks, lanes, memory,
            reinterpret_cast<unsigned char*>(digest.data()), digest.size()) != 1)
        throw std::runtime_error("scrypt isn't available");
    return digest;
}

std::string RandomBytes(size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1)
        throw std::runtime_error("no random numbers");
    return bytes;
}

std::string RandomId() { return ToHex(RandomBytes(16)); }

std::string NewGuid() {
    std::string bytes = RandomBytes(16);
    // These bits say that all others are random.
    bytes[6] = static_cast<char>((bytes[6] & 0x0f) | 0x40);
    bytes[8] = static_cast<char>((bytes[8] & 0x3f) | 0x80);
    std::string id = ToHex(bytes);
    for (size_t at : {8, 13, 18, 23}) id.insert(at, "-");
    return id;
}

std::string ToHex(std::string_view bytes) {
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    for (unsigned char byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // one more for the end that OpenSSL writes
    text.resize(
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), Bytes(bytes), static_cast<int>(bytes.size())));
    return text;
}

std::string FromBase64(std::string_view text) {
    std::string bytes(text.size() / 4 * 3, '\0');
    int length =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), Bytes(text), static_cast<int>(text.size()));
    size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    bytes.resize(length < 0 ? 0 : static_cast<size_t>(length) - padding);
    return bytes;
}

}  // namespace Engine
