#pragma once

#include "integrations/account/AccountImplementor.h"
#include "integrations/account/SocialNetwork.h"

namespace Engine {
class Content;
}

namespace QXT {

class AccountManager;
class FacebookIntegrator;

// Accounts of the social network.
class FacebookAccountImplementor : public AccountImplementor {
public:
    using AccountImplementor::Login;
    using AccountImplementor::Logout;
    bool IsLoggedIn() const override { return _network->IsLoggedIn(); }
    void GetServerStatus(OnGetServerStatusResult onResult) override {
        onResult(true, "Facebook is always Up", std::nullopt);
    }

protected:
    void InitSDK() override;
    void Login() override;
    void Logout() override;
    void FetchAccountProfile() override;
    void FetchAccountPicture(int width, int height) override;

private:
    std::vector<std::string> GetPermissions() const;

    Inject<FacebookIntegrator> _integrator;
    Inject<ISocialNetwork> _network;
    Inject<AccountManager> _accounts;
    Inject<Content> _content;
};

// The platform's game services, with which nobody logs in: nothing is ever answered.
class GooglePlayAccountImplementor : public AccountImplementor {
public:
    using AccountImplementor::Login;
    using AccountImplementor::Logout;
    bool IsLoggedIn() const override { return false; }
    void GetServerStatus(OnGetServerStatusResult onResult) override {
        onResult(true, "Google Play is always Up", std::nullopt);
    }

protected:
    void InitSDK() override {}
    void Login() override {}
    void Logout() override {}
    void FetchAccountProfile() override {}
    void FetchAccountPicture(int, int) override {}
};

}  // namespace QXT
