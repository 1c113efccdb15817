#pragma once

#include "engine/Record.h"

#include <limits>
#include <optional>
#include <string>
#include <vector>

// What the account service's library says, as it travels in texts.

namespace Quarn::Account::Sdk {

enum class ErrorCode {
    INTERNAL_ERROR = 0,
    NETWORK_ERROR = 1,
    MISSING_PARAMS = 2,
    CONFIG_NOT_VALID = 3,
    ALREADY_AUTHORIZED = 4,
    ALREADY_UNAUTHORIZED = 5,
    NEEDS_AUTHORIZED = 6,
    NEEDS_UNAUTHORIZED = 7,
    SERVER_ERROR = 8,
    FAILED_TO_SAVE = 9,
    NOT_INITIALIZED = 10,
    ALREADY_INITIALIZED = 11,
    IS_DISPOSED = 12,
    IS_IN_AUTH_PROCESS = 1000,
    USER_CANCELED_AUTH = 1001,
    USER_DENIED_AUTH = 1002,
    TOKEN_EXPIRED = 2000,
    NO_REFRESH_TOKEN = 2001,
    OAUTH_INVALID_GRANT = 2002,
    IS_IN_END_SESSION_PROCESS = 3000,
    APP_NOT_SUPPORT_END_SESSION = 3001,
    SERVER_NOT_SUPPORT_END_SESSION = 3002,
    USER_CANCELED_END_SESSION = 3003,
};

enum class AuthState : int32_t { Unauthorized, Authorized, AuthorizedNeedsRefresh, AuthorizedExpired };
enum class ServerStatus : int32_t { Unhealthy, Degraded, Healthy, Unknown };
ENUM_NAMES(ServerStatus, Unhealthy, Degraded, Healthy, Unknown)
enum class Environment { PRODUCTION, SANDBOX, STAGING, DEVELOPMENT };
ENUM_NAMES(Environment, PRODUCTION, SANDBOX, STAGING, DEVELOPMENT)

struct Error {
    static constexpr int32_t None = std::numeric_limits<int32_t>::min();
    int32_t code = None;
    std::string message, error;  // for players, and as the library has it
    RECORD(Error, code, message, error)

    static Error Of(ErrorCode code, std::string message) {
        return {static_cast<int32_t>(code), std::move(message), ""};
    }
};

struct Result {
    std::optional<Error> error;
    RECORD(Result, error)
    bool IsError() const { return error && error->code != Error::None; }
};
struct AuthStateResult : Result {
    int32_t authState = 0;
    RECORD_OF(AuthStateResult, Result, authState)
};
struct ServerStatusResult : Result {
    int32_t serverStatus = 0;
    RECORD_OF(ServerStatusResult, Result, serverStatus)
};

struct UserInfo {
    std::string raw_json, subject, name, preferred_username, nickname, email;
    RECORD(UserInfo, raw_json, subject, name, preferred_username, nickname, email)
};
struct UserInfoResult : Result {
    std::optional<UserInfo> userInfo;
    RECORD_OF(UserInfoResult, Result, userInfo)
};
struct AccessToken {
    std::string access_token;
    int64_t expiration_time = 0;
    std::string subject, issuer;
    std::vector<std::string> scopes;
    RECORD(AccessToken, access_token, expiration_time, subject, issuer, scopes)
};
struct AccessTokenResult : Result {
    std::optional<AccessToken> accessToken;
    RECORD_OF(AccessTokenResult, Result, accessToken)
};
struct IdToken {
    std::string id_token;
    int64_t expiration_time = 0;
    std::string subject;
    RECORD(IdToken, id_token, expiration_time, subject)
};
struct IdTokenResult : Result {
    std::optional<IdToken> idToken;
    RECORD_OF(IdTokenResult, Result, idToken)
};

// An answer: whose it is, and the text of its record.
struct CallbackPayload {
    std::string identifier, value;
    RECORD(CallbackPayload, identifier, value)
};

struct QuarnAccountOptions {
    Sdk::Environment Environment = Sdk::Environment::PRODUCTION;
    std::string ClientId, Scope, RedirectUrl, EndSessionRedirectUrl;
};

}  // namespace Quarn::Account::Sdk
