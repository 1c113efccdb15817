#pragma once

#include "engine/Container.h"
#include "engine/Event.h"
#include "engine/Json.h"
#include "integrations/account/QuarnAccountModels.h"

#include <map>

namespace Quarn::Account::Sdk {

using namespace Engine;

// Hears of everything that the library has to say, always in texts.
struct IAccountNativeListener {
    virtual ~IAccountNativeListener() = default;
    virtual void NativeOnCallback(const std::string& payload) = 0;
    virtual void NativeOnAuthStateChanged(const std::string& state) = 0;
    virtual void NativeOnAuthorized(const std::string& state) = 0;
    virtual void NativeOnAuthCleared(const std::string& state) = 0;
    virtual void NativeOnAuthRefreshed(const std::string& state) = 0;
    virtual void NativeOnError(const std::string& error) = 0;
};

// The service's own library on this device. A release binds the platform's; TrialAccountNative stands in for it.
struct IAccountNative {
    virtual ~IAccountNative() = default;
    // The first argument is the id that the answer carries.
    virtual void Call(
        IAccountNativeListener& listener, std::string_view method, const std::vector<std::string>& arguments) = 0;
    virtual std::string Ask(std::string_view method) = 0;
};

// Callbacks that wait for their answer, by an id that nobody guesses. Each is called once at most.
class ActionWrapper {
public:
    using Action = Callback<const std::string&>;
    std::string AddAction(Action action);
    Action PopAction(const std::string& identifier);
    void ClearActions() { _actions.clear(); }

private:
    std::map<std::string, Action> _actions;
};

// The account service: signs players in on its own page, and keeps their authorisation on the device. Asks are answered
// once, refused ones at once; the events tell what nobody asked for.
class QuarnAccount : public Service, public IAccountNativeListener {
public:
    Event<AuthState> OnAuthStateChanged, OnAuthorized, OnAuthCleared, OnAuthRefreshed;
    Event<const Error&> OnError;

    bool IsInitialized() const { return _isInitialized; }
    bool IsDisposed() const { return _isDisposed; }

    void Initialize(const QuarnAccountOptions& options, Callback<const AuthStateResult&> done);
    void Login(bool showToast, Callback<const AuthStateResult&> done) { Send("login", {Word(showToast)}, done); }
    void Logout(bool logoutFromBrowser, bool showToast, Callback<const AuthStateResult&> done) {
        Send("logout", {Word(logoutFromBrowser), Word(showToast)}, done);
    }
    void Authorize(Callback<const AuthStateResult&> done) { Send("authorize", {}, done); }
    void RefreshAuth(Callback<const AuthStateResult&> done) { Send("refreshAuth", {}, done); }
    void CheckServerStatus(Callback<const ServerStatusResult&> done) { Send("checkServerStatus", {}, done); }
    // With `ensureFresh`, an authorisation that has run out is renewed before.
    void GetUserInfo(bool ensureFresh, Callback<const UserInfoResult&> done) {
        Send("getUserInfo", {Word(ensureFresh)}, done);
    }
    void GetAccessToken(bool ensureFresh, Callback<const AccessTokenResult&> done) {
        Send("getAccessToken", {Word(ensureFresh)}, done);
    }
    void GetIdToken(bool ensureFresh, Callback<const IdTokenResult&> done) {
        Send("getIdToken", {Word(ensureFresh)}, done);
    }
    void Dispose(Callback<const Result&> done);

    AuthState ClearAuth() { return AskState("clearAuth"); }
    AuthState GetAuthState() { return AskState("getAuthState"); }
    std::vector<std::string> GetScopes();
    std::string GetRefreshToken() { return Refusal() ? "" : _native->Ask("getRefreshToken"); }

    void NativeOnCallback(const std::string& payload) override;
    void NativeOnAuthStateChanged(const std::string& state) override { Tell(OnAuthStateChanged, state); }
    void NativeOnAuthorized(const std::string& state) override { Tell(OnAuthorized, state); }
    void NativeOnAuthCleared(const std::string& state) override { Tell(OnAuthCleared, state); }
    void NativeOnAuthRefreshed(const std::string& state) override { Tell(OnAuthRefreshed, state); }
    void NativeOnError(const std::string& error) override;

private:
    static std::string Word(bool value) { return value ? "true" : "false"; }
    std::optional<Error> FindRefusal() const;
    bool Refusal();  // tells of it, too
    AuthState AskState(std::string_view method);
    static void Tell(Event<AuthState>& event, const std::string& state);

    template <class R>
    ActionWrapper::Action JsonFlatten(Callback<const R&> done) {
        return On([done](const std::string& text) {
            R result;
            ReadJson(text, *R::Record().Type, &result);
            done(result);
        });
    }
    template <class R>
    void Send(std::string_view method, std::vector<std::string> arguments, Callback<const R&> done) {
        if (auto refusal = FindRefusal()) {
            R result;
            result.error = std::move(refusal);
            return done(result);
        }
        arguments.insert(arguments.begin(), _actions.AddAction(JsonFlatten(std::move(done))));
        _native->Call(*this, method, arguments);
    }

    Inject<IAccountNative> _native;
    ActionWrapper _actions;
    bool _isInitialized = false, _isDisposed = false;
};

}  // namespace Quarn::Account::Sdk
