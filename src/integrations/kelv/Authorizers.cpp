#include "integrations/kelv/Authorizers.h"

#include "engine/Digest.h"

#include <stdexcept>

namespace Kelv {

namespace {

std::string CheckSalt(std::string salt) {
    if (salt.empty()) throw std::invalid_argument("Salt cannot be null or empty");
    return salt;
}

}  // namespace

// Digests of both take the same time to compare, however much of a wrong token is right.
bool IAuthorizer::Verify(const std::string& input, const std::string& token) const {
    return Engine::Sha256(BuildToken(input)) == Engine::Sha256(token);
}

HMACAuthorizer::HMACAuthorizer(std::string salt) : _salt(CheckSalt(std::move(salt))) {}
std::string HMACAuthorizer::BuildToken(const std::string& input) const {
    return Engine::ToHex(Engine::HmacSha1(_salt, input));
}

SHA1Authorizer::SHA1Authorizer(std::string salt) : _salt(CheckSalt(std::move(salt))) {}
std::string SHA1Authorizer::BuildToken(const std::string& input) const {
    return Engine::ToHex(Engine::Sha1(input + _salt));
}

}  // namespace Kelv
