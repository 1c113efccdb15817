#pragma once

#include "engine/Record.h"

#include <string>

// How the account service of the local game server speaks: JSON over HTTP, below `ServerUrlPreset::AccountUrl`.

namespace ZVK {

// To "login" and "register".
struct AccountLogin {
    std::string email, password;
    RECORD(AccountLogin, email, password)
};
// To "refresh" and "logout".
struct AccountRefresh {
    std::string refresh_token;
    RECORD(AccountRefresh, refresh_token)
};
struct AccountTokens {
    std::string subject;  // by which the game knows the account; the same for ever, and nobody guesses it
    std::string email;
    std::string access_token, refresh_token;
    int64_t access_until = 0, refresh_until = 0;  // in seconds since 1970
    int64_t given_at = 0;                         // by the server's clock; the device's may be another
    RECORD(AccountTokens, subject, email, access_token, refresh_token, access_until, refresh_until, given_at)
};

}  // namespace ZVK
