#pragma once

#include "engine/DateTime.h"
#include "records/AccountService.h"

#include <functional>
#include <mutex>

namespace httplib {
class Server;
struct Request;
struct Response;
}  // namespace httplib

namespace Server {

class PlayerStore;

// The account service: who somebody is, whatever device he plays on. It knows nothing of players. Passwords are kept
// with scrypt and salt, tokens as digests, and none of it reaches the log.
//
//     register, login     e-mail and password for tokens; 409 when the one is taken, 401 when either is wrong
//     refresh, logout     a refresh token for new tokens, or for none
//     health              whether the service is up
class Identities {
public:
    // `lock` guards the store. `isUp` is asked before each answer.
    Identities(PlayerStore& store, std::mutex& lock, std::function<Engine::DateTime()> now, std::function<bool()> isUp)
        : _store(store), _lock(lock), _now(std::move(now)), _isUp(std::move(isUp)) {}
    void Serve(httplib::Server& http);

private:
    template <class Body>
    void Add(httplib::Server& http, const char* path, void (Identities::*answer)(const Body&, httplib::Response&));
    void Register(const ZVK::AccountLogin& login, httplib::Response& response);
    void Login(const ZVK::AccountLogin& login, httplib::Response& response);
    void Refresh(const ZVK::AccountRefresh& refresh, httplib::Response& response);
    void Logout(const ZVK::AccountRefresh& refresh, httplib::Response& response);
    void GiveTokens(
        const std::string& subject, const std::string& email, httplib::Response& response, const std::string& old = {});

    PlayerStore& _store;
    std::mutex& _lock;
    std::function<Engine::DateTime()> _now;
    std::function<bool()> _isUp;
};

}  // namespace Server
