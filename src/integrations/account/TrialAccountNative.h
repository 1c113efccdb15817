#pragma once

#include "engine/Clock.h"
#include "engine/Http.h"
#include "engine/Routine.h"
#include "engine/Settings.h"
#include "foundation/SignalManager.h"
#include "integrations/account/QuarnAccount.h"
#include "records/AccountService.h"

namespace ZVK {
struct ServerUrlPreset;
}

namespace QXT {

using namespace Engine;

// Asks whoever draws it for the sheet on which the player logs in.
struct ShowAccountSheetSignal : ZVK::ISignal {
    // Sends what was typed. `answered` gets an empty text when that was right, or else the id of what was wrong.
    using Send = Callback<bool, const ZVK::AccountLogin&, Callback<const std::string&>>;  // true for a new account
    ShowAccountSheetSignal(Send send, Callback<> closed) : OnSend(std::move(send)), OnClose(std::move(closed)) {}
    Send OnSend;
    Callback<> OnClose;  // without having logged in
};

// Stands in for the account service's library, over the accounts of the local game server. Tokens are kept in the
// protected store only, and never reach the log. A release binds the platform's library in its place.
class TrialAccountNative : public Service, public Quarn::Account::Sdk::IAccountNative {
public:
    void Call(Quarn::Account::Sdk::IAccountNativeListener& listener, std::string_view method,
        const std::vector<std::string>& arguments) override;
    std::string Ask(std::string_view method) override;

private:
    using Listener = Quarn::Account::Sdk::IAccountNativeListener;
    using ErrorCode = Quarn::Account::Sdk::ErrorCode;
    static constexpr char KEYWORD[] = "_Account_Tokens_";
    static constexpr int Patience = 10;  // seconds

    Quarn::Account::Sdk::AuthState State() const;
    void Login(Listener& listener, const std::string& id);
    void Logout(Listener& listener, const std::string& id);
    // Runs with authorisation that still counts, or answers with why there is none.
    void WithFresh(Listener& listener, const std::string& id, bool isNeeded, Callback<> action);

    template <class R>
    void Answer(Listener& listener, const std::string& id, const R& result) const {
        listener.NativeOnCallback(WriteJson(Quarn::Account::Sdk::CallbackPayload{id, WriteJson(result)}));
    }
    void AnswerState(Listener& listener, const std::string& id) const;
    void Refuse(Listener& listener, const std::string& id, ErrorCode code, const std::string& message) const;

    // `answered` gets the status, 0 for none.
    Routine Send(std::string path, std::string body, Callback<int, std::shared_ptr<ZVK::AccountTokens>> answered);
    void Keep(const ZVK::AccountTokens& tokens);

    Inject<RoutineRunner> _routines;
    Inject<Http> _http;
    Inject<Clock> _clock;
    Inject<ProtectedSettings> _protected;
    Inject<ZVK::SignalManager> _signalManager;
    Inject<const ZVK::ServerUrlPreset> _urls;
    ZVK::AccountTokens _tokens;
    bool _isAsking = false;  // the sheet is open
};

}  // namespace QXT
