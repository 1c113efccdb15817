#include "integrations/account/QuarnAccountImplementor.h"

#include "engine/Log.h"
#include "integrations/DebugManager.h"
#include "integrations/account/AccountManager.h"

namespace QXT {

using namespace Quarn::Account::Sdk;

namespace {

AccountError ErrorOf(const Quarn::Account::Sdk::Error& error) {
    return {VendorError, VendorAccountError{error.code, error.message}};
}

AccountLoginState ConvertAuthStateToLoginState(AuthState state) {
    auto value = static_cast<int>(state);
    return value >= 0 && value <= 3 ? static_cast<AccountLoginState>(value) : AccountLoginState::Unknown;
}

}  // namespace

// ---- The service itself

void QuarnAccountIntegrator::Init(Callback<> ready) {
    if (_account->IsInitialized()) return ready();
    auto config = _content->Read("_QuarnAccount_/QuarnAccountConfig.json")
                      ? _content->Load<QuarnAccountConfig>("_QuarnAccount_/QuarnAccountConfig")
                      : LoadConfig<QuarnAccountConfig>(*_content, "QuarnAccount");
    const QuarnAccountAppConfig& app = config->android.Get(_app->ENVIRONMENT);
    const char* tab = "QXT/Thirdparty/QuarnAccount";
    _debug->AddInspector("Client Id", tab, [id = app.clientId] { return id; });
    _debug->AddInspector("Scope", tab, [scope = app.scope] { return scope; });
    _debug->AddInspector("Redirect Uri", tab, [uri = app.redirectUri] { return uri; });
    auto environment = static_cast<Quarn::Account::Sdk::Environment>(std::clamp(app.environment, 0, 3));
    _account->Initialize({environment, app.clientId, app.scope, app.redirectUri, app.endSessionRedirectUri},
        On([this, ready](const AuthStateResult& result) {
            if (result.IsError()) return OnInitError(*result.error);
            _isReady = true;
            ready();
        }));
}

// ---- Accounts

void QuarnAccountImplementor::InitSDK() {
    _integrator->OnInitError.Add(On([this](const Error& error) {
        OnVendorInitError(ErrorOf(error));
        if (_isLoggingIn) FailLogin(ErrorOf(error));
    }));
    _integrator->Init();
    _account->OnAuthStateChanged.Add(
        On([this](AuthState state) { OnVendorLoginStateChanged(ConvertAuthStateToLoginState(state)); }));
    _account->OnError.Add(On([this](const Error& error) { OnVendorError(ErrorOf(error)); }));
}

void QuarnAccountImplementor::Login() {
    _userIdCache.clear();
    _accessTokenCache.clear();
    _isLoggingIn = true;
    _integrator->Init(On([this] {
        bool showToast = LoadConfig<AccountConfig>(*_content, "Account")->quarnAccount.showToast;
        _account->Login(showToast, On([this](const AuthStateResult& result) {
            if (result.IsError()) return FailLogin(ErrorOf(*result.error));
            AskForTokens();
        }));
    }));
}

// They come in any order.
void QuarnAccountImplementor::AskForTokens() {
    _account->GetIdToken(true, On([this](const IdTokenResult& result) {
        if (result.IsError()) return FailLogin(ErrorOf(*result.error));
        Collect(result.idToken ? result.idToken->subject : "", "");
    }));
    _account->GetAccessToken(true, On([this](const AccessTokenResult& result) {
        if (result.IsError()) return FailLogin(ErrorOf(*result.error));
        Collect("", result.accessToken ? result.accessToken->access_token : "");
    }));
}

void QuarnAccountImplementor::Collect(const std::string& userId, const std::string& accessToken) {
    if (!_isLoggingIn) return;
    if (!userId.empty()) _userIdCache = userId;
    if (!accessToken.empty()) _accessTokenCache = accessToken;
    if (_userIdCache.empty() || _accessTokenCache.empty()) return;
    Log::Info("Quarn Account Login Status : Success");
    _isLoggingIn = false;
    OnVendorLoginSuccess({std::exchange(_userIdCache, {}), std::exchange(_accessTokenCache, {})});
}

void QuarnAccountImplementor::FailLogin(const AccountError& error) {
    _userIdCache.clear();
    _accessTokenCache.clear();
    if (std::exchange(_isLoggingIn, false)) OnVendorLoginFailed(error);
}

void QuarnAccountImplementor::Logout() {
    auto config = LoadConfig<AccountConfig>(*_content, "Account")->quarnAccount;
    _account->Logout(config.enableBrowserLogout, config.showToast, On([this](const AuthStateResult& result) {
        if (result.IsError()) return OnVendorLogoutFailed(ErrorOf(*result.error));
        OnVendorLogoutSuccess();
    }));
}

bool QuarnAccountImplementor::IsLoggedIn() const {
    AuthState state = _account->GetAuthState();
    return state == AuthState::Authorized || state == AuthState::AuthorizedNeedsRefresh;
}

AccountLoginState QuarnAccountImplementor::GetLoginState() const {
    return ConvertAuthStateToLoginState(_account->GetAuthState());
}

void QuarnAccountImplementor::FetchAccountProfile() {
    _account->GetUserInfo(true, On([this](const UserInfoResult& result) {
        if (result.IsError()) return OnVendorGetAccountProfileFailed(ErrorOf(*result.error));
        if (!result.userInfo)
            return OnVendorGetAccountProfileFailed({AccountProfileNullFromVendor, VendorAccountError()});
        const UserInfo& info = *result.userInfo;
        OnVendorGetAccountProfileSuccess({.Id = _accounts->GetAccountId(AccountVendor::Quarn),
            .Name = info.preferred_username,
            .FirstName = info.nickname,
            .LastName = info.name,
            .Email = info.email});
    }));
}

void QuarnAccountImplementor::FetchAccountPicture(int, int) {
    OnVendorGetAccountPictureFailed(
        {VendorCustomError, VendorAccountError{-1, "QuarnAccount does not support Account Picture yet"}});
}

void QuarnAccountImplementor::GetServerStatus(OnGetServerStatusResult onResult) {
    _account->CheckServerStatus(On([onResult](const ServerStatusResult& result) {
        if (result.IsError()) return onResult(false, "Error", ErrorOf(*result.error));
        auto status = static_cast<ServerStatus>(result.serverStatus);
        onResult(status == ServerStatus::Healthy, std::string(NameOf(status)), std::nullopt);
    }));
}

}  // namespace QXT
