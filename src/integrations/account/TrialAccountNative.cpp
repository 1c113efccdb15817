#include "integrations/account/TrialAccountNative.h"

#include "records/UrlPresets.h"

namespace QXT {

using namespace Quarn::Account::Sdk;

// ---- What it is asked

void TrialAccountNative::Call(Listener& listener, std::string_view method, const std::vector<std::string>& arguments) {
    const std::string& id = arguments[0];
    bool isFresh = arguments.size() > 1 && arguments[1] == "true";
    if (method == "initialize") {
        if (auto kept = ReadJson<ZVK::AccountTokens>(_protected->GetText(KEYWORD))) _tokens = *kept;
        return AnswerState(listener, id);
    }
    if (method == "login") return Login(listener, id);
    if (method == "logout") return Logout(listener, id);
    if (method == "dispose") return Answer(listener, id, Result());
    if (method == "authorize" || method == "refreshAuth")
        return WithFresh(listener, id, true, On([this, &listener, id] { AnswerState(listener, id); }));
    if (method == "checkServerStatus") {
        _routines->Start(this, Send("health", "", On([this, &listener, id](int status, auto) {
            ServerStatusResult result;
            result.serverStatus = static_cast<int32_t>(status == 200 ? ServerStatus::Healthy : ServerStatus::Unhealthy);
            Answer(listener, id, result);
        })));
        return;
    }
    WithFresh(listener, id, isFresh, On([this, &listener, id, method = std::string(method)] {
        if (method == "getUserInfo") {
            UserInfoResult result;
            result.userInfo = {.subject = _tokens.subject, .email = _tokens.email};
            Answer(listener, id, result);
        } else if (method == "getAccessToken") {
            AccessTokenResult result;
            result.accessToken = {_tokens.access_token, _tokens.access_until, _tokens.subject};
            Answer(listener, id, result);
        } else {
            IdTokenResult result;
            result.idToken = {_tokens.subject, _tokens.access_until, _tokens.subject};
            Answer(listener, id, result);
        }
    }));
}

std::string TrialAccountNative::Ask(std::string_view method) {
    if (method == "getScopes") return "openid email";
    if (method == "getRefreshToken") return _tokens.refresh_token;
    if (method == "clearAuth") Keep({});
    return std::to_string(static_cast<int>(State()));
}

AuthState TrialAccountNative::State() const {
    int64_t now = _clock->UtcNow().UnixSeconds();
    return _tokens.refresh_token.empty()  ? AuthState::Unauthorized
           : _tokens.refresh_until <= now ? AuthState::AuthorizedExpired
           : _tokens.access_until <= now  ? AuthState::AuthorizedNeedsRefresh
                                          : AuthState::Authorized;
}

void TrialAccountNative::AnswerState(Listener& listener, const std::string& id) const {
    AuthStateResult result;
    result.authState = static_cast<int32_t>(State());
    Answer(listener, id, result);
}

void TrialAccountNative::Refuse(
    Listener& listener, const std::string& id, ErrorCode code, const std::string& message) const {
    Result result;
    result.error = Error::Of(code, message);
    Answer(listener, id, result);
}

// ---- Logging in and out

void TrialAccountNative::Login(Listener& listener, const std::string& id) {
    if (std::exchange(_isAsking, true))
        return Refuse(listener, id, ErrorCode::IS_IN_AUTH_PROCESS, "Already logging in");
    ShowAccountSheetSignal::Send send{
        this, [this, &listener, id](bool isNew, const ZVK::AccountLogin& login, Callback<const std::string&> answered) {
            _routines->Start(
                this, Send(isNew ? "register" : "login", WriteJson(login),
                          On([this, &listener, id, answered](int status, std::shared_ptr<ZVK::AccountTokens> tokens) {
                              if (!tokens)
                                  return answered(status == 401   ? "LABEL_WRONG"
                                                  : status == 409 ? "LABEL_TAKEN"
                                                  : status == 400 ? "LABEL_INCOMPLETE"
                                                                  : "LABEL_NO_ANSWER");
                              Keep(*tokens);
                              _isAsking = false;
                              answered("");
                              AnswerState(listener, id);
                              listener.NativeOnAuthStateChanged(Ask("getAuthState"));
                          })));
        }};
    _signalManager->Fire(ShowAccountSheetSignal(std::move(send), On([this, &listener, id] {
        _isAsking = false;
        Refuse(listener, id, ErrorCode::USER_CANCELED_AUTH, "The page was closed");
    })));
}

// It counts at once, also when the server doesn't hear of it.
void TrialAccountNative::Logout(Listener& listener, const std::string& id) {
    if (!_tokens.refresh_token.empty())
        _routines->Start(this, Send("logout", WriteJson(ZVK::AccountRefresh{_tokens.refresh_token}), {}));
    Keep({});
    AnswerState(listener, id);
    listener.NativeOnAuthStateChanged(Ask("getAuthState"));
}

void TrialAccountNative::WithFresh(Listener& listener, const std::string& id, bool isNeeded, Callback<> action) {
    AuthState state = State();
    if (state == AuthState::Unauthorized)
        return Refuse(listener, id, ErrorCode::NEEDS_AUTHORIZED, "Nobody has logged in");
    if (!isNeeded || state == AuthState::Authorized) return action();
    _routines->Start(
        this, Send("refresh", WriteJson(ZVK::AccountRefresh{_tokens.refresh_token}),
                  On([this, &listener, id, action](int status, std::shared_ptr<ZVK::AccountTokens> tokens) {
                      if (tokens) {
                          Keep(*tokens);
                          return action();
                      }
                      if (status == 401) Keep({});
                      Refuse(listener, id, status == 401 ? ErrorCode::TOKEN_EXPIRED : ErrorCode::NETWORK_ERROR,
                          status == 401 ? "Please log in again" : "The account service doesn't answer");
                  })));
}

void TrialAccountNative::Keep(const ZVK::AccountTokens& tokens) {
    _tokens = tokens;
    if (tokens.refresh_token.empty())
        _protected->Delete(KEYWORD);
    else
        _protected->SetText(KEYWORD, WriteJson(tokens));
}

Routine TrialAccountNative::Send(
    std::string path, std::string body, Callback<int, std::shared_ptr<ZVK::AccountTokens>> answered) {
    HttpRequest request{.Url = _urls->AccountUrl + path, .Body = body, .Timeout = Patience};
    if (!body.empty()) request.Method = "POST";
    request.Headers["Content-Type"] = "application/json";
    std::shared_ptr<const HttpReply> reply = _http->Send(request);
    const HttpReply* waiting = reply.get();
    co_await Until([waiting] { return waiting->IsDone; });
    std::shared_ptr<ZVK::AccountTokens> tokens;
    if (reply->Status == 200) tokens = ReadJson<ZVK::AccountTokens>(reply->Body);
    if (tokens && tokens->refresh_token.empty()) tokens = nullptr;
    if (tokens && tokens->given_at > 0) {
        int64_t ahead = _clock->UtcNow().UnixSeconds() - tokens->given_at;
        tokens->access_until += ahead;
        tokens->refresh_until += ahead;
    }
    answered(reply->Status, tokens);
}

}  // namespace QXT
