#pragma once

#include <string>

namespace Kelv {

// Signs what is sent, so that the service can tell who sent it.
struct IAuthorizer {
    virtual ~IAuthorizer() = default;
    virtual std::string BuildToken(const std::string& input) const = 0;
    bool Verify(const std::string& input, const std::string& token) const;
};

// Without a salt they have nothing to sign with, and throw.
class HMACAuthorizer : public IAuthorizer {
public:
    explicit HMACAuthorizer(std::string salt);
    std::string BuildToken(const std::string& input) const override;

private:
    std::string _salt;
};
class SHA1Authorizer : public IAuthorizer {
public:
    explicit SHA1Authorizer(std::string salt);
    std::string BuildToken(const std::string& input) const override;

private:
    std::string _salt;
};

}  // namespace Kelv
