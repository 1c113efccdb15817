#include "shell/front/VersionManager.h"

#include "engine/Digest.h"
#include "foundation/ClientIdentity.h"

namespace ZVK {

VersionManager::VersionManager() { _identity->SaltedClientVersion = SaltedClientVersion(); }

std::string VersionManager::SaltedClientVersion() const {
    constexpr const char* blanks = " \t\r\n";
    std::string number = std::to_string(ClientVersionNumber()), salt = _settings->clientSalt;
    salt.erase(salt.find_last_not_of(blanks) + 1);
    salt.erase(0, salt.find_first_not_of(blanks));
    return salt.empty() ? number : ToBase64(Md5(salt + number));
}

int VersionManager::ServerVersionNumber() const { return _identity->ServerVersion; }

void VersionManager::SetServerVersion(std::string version, int number) {
    _serverVersion = std::move(version);
    _identity->ServerVersion = number;
}

}  // namespace ZVK
