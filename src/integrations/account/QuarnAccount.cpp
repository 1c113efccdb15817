#include "integrations/account/QuarnAccount.h"

#include "engine/Digest.h"

#include <charconv>
#include <iterator>
#include <sstream>

namespace Quarn::Account::Sdk {

std::string ActionWrapper::AddAction(Action action) {
    std::string id = NewGuid();
    _actions[id] = std::move(action);
    return id;
}

ActionWrapper::Action ActionWrapper::PopAction(const std::string& identifier) {
    auto node = _actions.extract(identifier);
    return node ? std::move(node.mapped()) : Action();
}

std::optional<Error> QuarnAccount::FindRefusal() const {
    if (!_isInitialized) return Error::Of(ErrorCode::NOT_INITIALIZED, "Current SDK is not initialized");
    if (_isDisposed) return Error::Of(ErrorCode::IS_DISPOSED, "Current SDK has been disposed");
    return {};
}

bool QuarnAccount::Refusal() {
    auto refusal = FindRefusal();
    if (refusal) OnError(*refusal);
    return refusal.has_value();
}

void QuarnAccount::Initialize(const QuarnAccountOptions& options, Callback<const AuthStateResult&> done) {
    if (_isInitialized) {
        AuthStateResult result;
        result.error = Error::Of(ErrorCode::ALREADY_INITIALIZED, "Current SDK is already initialized");
        return done(result);
    }
    _isInitialized = true;
    _isDisposed = false;
    Callback<const AuthStateResult&> answered = On([this, done](const AuthStateResult& result) {
        done(result);
        if (result.IsError()) _isInitialized = false;  // it may be tried again
    });
    Send("initialize",
        {std::string(NameOf(options.Environment)), options.ClientId, options.Scope, options.RedirectUrl,
            options.EndSessionRedirectUrl},
        answered);
}

void QuarnAccount::Dispose(Callback<const Result&> done) {
    Callback<const Result&> answered = On([this, done](const Result& result) {
        done(result);
        _isInitialized = false;
    });
    if (FindRefusal()) return Send("dispose", {}, done);
    Send("dispose", {}, answered);
    _isDisposed = true;
}

AuthState QuarnAccount::AskState(std::string_view method) {
    if (Refusal()) return AuthState::Unauthorized;
    int32_t state = 0;
    std::string text = _native->Ask(method);
    std::from_chars(text.data(), text.data() + text.size(), state);
    return static_cast<AuthState>(state);
}

std::vector<std::string> QuarnAccount::GetScopes() {
    if (Refusal()) return {};
    std::istringstream words(_native->Ask("getScopes"));
    return {std::istream_iterator<std::string>(words), {}};
}

void QuarnAccount::NativeOnCallback(const std::string& payload) {
    if (auto answer = ReadJson<CallbackPayload>(payload)) _actions.PopAction(answer->identifier)(answer->value);
}

void QuarnAccount::Tell(Event<AuthState>& event, const std::string& state) {
    int32_t number = 0;
    auto [end, error] = std::from_chars(state.data(), state.data() + state.size(), number);
    if (error == std::errc() && end == state.data() + state.size()) event(static_cast<AuthState>(number));
}

void QuarnAccount::NativeOnError(const std::string& text) {
    if (auto error = ReadJson<Error>(text)) OnError(*error);
}

}  // namespace Quarn::Account::Sdk
