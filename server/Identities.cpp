#include "server/Identities.h"

#include "engine/Digest.h"
#include "engine/Json.h"
#include "server/PlayerStore.h"

#include <algorithm>
#include <httplib.h>

namespace Server {

using namespace Engine;
using namespace ZVK;

namespace {

constexpr int64_t AccessSeconds = 60 * 60, RefreshSeconds = 30 * 24 * 60 * 60;
constexpr size_t ShortestPassword = 8, LongestText = 200;

// Nobody has two accounts because he once wrote a capital.
std::string Plain(std::string email) {
    std::erase_if(email, [](unsigned char c) { return std::isspace(c); });
    for (char& c : email) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return email;
}

bool IsEmail(const std::string& email) {
    size_t at = email.find('@');
    return at != email.npos && at > 0 && at + 1 < email.size() && email.size() <= LongestText;
}

}  // namespace

template <class Body>
void Identities::Add(
    httplib::Server& http, const char* path, void (Identities::*answer)(const Body&, httplib::Response&)) {
    http.Post(path, [this, answer](const httplib::Request& request, httplib::Response& response) {
        response.status = 503;
        if (!_isUp()) return;
        response.status = 400;
        if (auto body = ReadJson<Body>(request.body)) (this->*answer)(*body, response);
    });
}

void Identities::Serve(httplib::Server& http) {
    Add(http, "/account/register", &Identities::Register);
    Add(http, "/account/login", &Identities::Login);
    Add(http, "/account/refresh", &Identities::Refresh);
    Add(http, "/account/logout", &Identities::Logout);
    http.Get("/account/health",
        [this](const httplib::Request&, httplib::Response& response) { response.status = _isUp() ? 200 : 503; });
}

void Identities::Register(const AccountLogin& login, httplib::Response& response) {
    std::string email = Plain(login.email);
    if (!IsEmail(email) || login.password.size() < ShortestPassword || login.password.size() > LongestText) return;
    Identity identity{.Email = email, .Subject = RandomId(), .Salt = RandomId()};
    identity.Password = ToHex(Scrypt(login.password, identity.Salt));
    std::lock_guard lock(_lock);
    response.status = 409;
    if (_store.AddIdentity(identity)) GiveTokens(identity.Subject, email, response);
}

void Identities::Login(const AccountLogin& login, httplib::Response& response) {
    response.status = 401;
    if (login.password.size() > LongestText) return;
    std::string email = Plain(login.email);
    std::optional<Identity> identity;
    {
        std::lock_guard lock(_lock);
        identity = _store.FindIdentity(email);
    }
    // An unknown address takes as long as a wrong password, and digests are compared whole.
    std::string digest = ToHex(Scrypt(login.password, identity ? identity->Salt : "nobody"));
    if (!identity || Sha256(digest) != Sha256(identity->Password)) return;
    std::lock_guard lock(_lock);
    GiveTokens(identity->Subject, email, response);
}

void Identities::Refresh(const AccountRefresh& refresh, httplib::Response& response) {
    std::lock_guard lock(_lock);
    response.status = 401;
    std::string old = ToHex(Sha256(refresh.refresh_token));
    if (auto owner = _store.UseToken(old, _now())) GiveTokens(owner->Subject, owner->Email, response, old);
}

void Identities::Logout(const AccountRefresh& refresh, httplib::Response& response) {
    std::lock_guard lock(_lock);
    std::string token = ToHex(Sha256(refresh.refresh_token));
    _store.UseToken(token, _now());
    _store.DropToken(token);
    response.status = 200;
}

void Identities::GiveTokens(
    const std::string& subject, const std::string& email, httplib::Response& response, const std::string& old) {
    int64_t now = _now().UnixSeconds();
    AccountTokens tokens{.subject = subject,
        .email = email,
        .access_token = RandomId() + RandomId(),
        .refresh_token = RandomId() + RandomId(),
        .access_until = now + AccessSeconds,
        .refresh_until = now + RefreshSeconds,
        .given_at = now};
    _store.KeepToken(ToHex(Sha256(tokens.refresh_token)), email, tokens.refresh_until, old);
    response.status = 200;
    response.set_content(WriteJson(tokens), "application/json");
}

}  // namespace Server
