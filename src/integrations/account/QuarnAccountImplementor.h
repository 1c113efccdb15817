#pragma once

#include "integrations/AppConfig.h"
#include "integrations/Framework.h"
#include "integrations/account/AccountImplementor.h"
#include "integrations/account/QuarnAccount.h"

namespace QXT {

class AccountManager;
class DebugManager;

// By what the account service knows the game, apart for each environment. From "_QuarnAccount_/QuarnAccountConfig", or
// else "QuarnAccount/QuarnAccountConfig".
struct QuarnAccountAppConfig {
    int32_t environment = 0;  // of the service: `Quarn::Account::Sdk::Environment`
    std::string clientId, scope, redirectUri, endSessionRedirectUri;
    RECORD(QuarnAccountAppConfig, environment, clientId, scope, redirectUri, endSessionRedirectUri)
};
struct QuarnAccountConfig {
    EnvironmentConfig<QuarnAccountAppConfig> android;
    RECORD(QuarnAccountConfig, android)
};

// Initialises the account service. After a failure the next login tries again.
class QuarnAccountIntegrator : public Service {
public:
    bool IsReady() const { return _isReady; }
    // `ready` runs when the service may be asked: at once while it starts, since its library keeps asks until then.
    void Init(Callback<> ready = {});
    Event<const Quarn::Account::Sdk::Error&> OnInitError;

private:
    Inject<Content> _content;
    Inject<const AppConfig> _app;
    Inject<Quarn::Account::Sdk::QuarnAccount> _account;
    Inject<DebugManager> _debug;
    bool _isReady = false;
};

// Accounts of the maker's own service.
class QuarnAccountImplementor : public AccountImplementor {
public:
    using AccountImplementor::Login;
    using AccountImplementor::Logout;

    bool IsLoggedIn() const override;
    AccountLoginState GetLoginState() const override;
    void GetServerStatus(OnGetServerStatusResult onResult) override;

protected:
    void InitSDK() override;
    void Login() override;
    void Logout() override;
    void FetchAccountProfile() override;
    void FetchAccountPicture(int width, int height) override;

private:
    void AskForTokens();
    void Collect(const std::string& userId, const std::string& accessToken);
    void FailLogin(const AccountError& error);  // once for each login

    Inject<Quarn::Account::Sdk::QuarnAccount> _account;
    Inject<QuarnAccountIntegrator> _integrator;
    Inject<AccountManager> _accounts;
    Inject<Content> _content;
    std::string _userIdCache, _accessTokenCache;  // the two halves of a login
    bool _isLoggingIn = false;
};

}  // namespace QXT
