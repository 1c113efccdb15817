#pragma once

#include "integrations/account/AccountDebug.h"
#include "integrations/account/AccountImplementor.h"

#include <map>

namespace Engine {
class Content;
}

namespace QXT {

class AnalyticManager;
class FacebookAccountImplementor;
class GooglePlayAccountImplementor;

// Which vendors the game offers, from "Account/AccountConfig".
struct AccountConfig {
    struct Entry {
        bool isEnabled = true;
        bool showToast = false, enableBrowserLogout = false;  // what the vendor's pages do
        std::vector<std::string> loginPermissions;            // what a vendor is asked to tell of the player
        RECORD(Entry, isEnabled, showToast, enableBrowserLogout, loginPermissions)
    };
    bool enableDefaultAnalyticEvent = true;  // "qxt.account.login.quarn"
    Entry quarnAccount, facebookAccount, googleAccount;
    RECORD(AccountConfig, enableDefaultAnalyticEvent, quarnAccount, facebookAccount, googleAccount)
};

// Logs the player in with an outside account, and remembers that over restarts. Each vendor that is enabled has its
// implementor; for all others nothing is ever answered.
//
// There are two answers to whether somebody is logged in: `HasLoggedIn` says what the device remembers, `IsLoggedIn`
// what the vendor thinks now.
class AccountManager : public Service, public AccountEvents {
public:
    void Init();  // before anything else; further calls do nothing
    bool IsInitialized() const { return _isInitialized; }

    void Login(AccountVendor vendor, OnLoginSuccess onSuccess, OnAccountError onFailed = {});
    void Logout(AccountVendor vendor, OnLogoutSuccess onSuccess = {}, OnAccountError onFailed = {});
    void GetServerStatus(AccountVendor vendor, OnGetServerStatusResult onResult);
    // Asked of the vendor each time. Without a login they fail at once.
    void GetAccountProfile(AccountVendor vendor, OnGetAccountProfileSuccess onSuccess, OnAccountError onFailed = {});
    void GetAccountPicture(AccountVendor vendor, int width, int height, OnGetAccountPictureSuccess onSuccess,
        OnAccountError onFailed = {});

    bool IsLoggedIn(AccountVendor vendor) const;
    AccountLoginState GetLoginState(AccountVendor vendor) const;
    bool HasLoggedIn(AccountVendor vendor) const;
    std::string GetAccountId(AccountVendor vendor) const;  // empty without a login
    std::string GetAccessToken(AccountVendor vendor) const;

private:
    AccountImplementor* Find(AccountVendor vendor) const;  // null, with a warning, when it isn't enabled
    // The implementor, if it may be asked who the player is.
    AccountImplementor* FindLoggedIn(AccountVendor vendor, const OnAccountError& onFailed) const;

    void Track(const char* action, AccountVendor vendor);

    Inject<Content> _content;
    Inject<AnalyticManager> _analytic;
    Inject<AccountImplementor> _quarn;
    Inject<FacebookAccountImplementor> _facebook;
    Inject<GooglePlayAccountImplementor> _googlePlay;
    AccountDebug _debug;
    AccountProgress _progress;
    std::map<AccountVendor, AccountImplementor*> _vendorMap;
    bool _isInitialized = false;
};

}  // namespace QXT
