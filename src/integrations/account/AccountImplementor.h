#pragma once

#include "engine/Canvas.h"
#include "engine/Event.h"
#include "integrations/account/Account.h"
#include "integrations/account/AccountProgress.h"

namespace QXT {

using OnLoginSuccess = Callback<AccountVendor, const AccountData&>;
using OnLogoutSuccess = Callback<AccountVendor>;
using OnAccountError = Callback<AccountVendor, const AccountError&>;
using OnGetAccountProfileSuccess = Callback<AccountVendor, const AccountProfile&>;
using OnGetAccountPictureSuccess = Callback<AccountVendor, std::shared_ptr<Texture>>;  // null without one
// Whether the service is up, what there is to say of it, and what is wrong.
using OnGetServerStatusResult = Callback<bool, const std::string&, const std::optional<AccountError>&>;

// What the account manager tells everybody.
struct AccountEvents {
    Event<AccountVendor> OnLogin, OnLogout;
    Event<AccountVendor, AccountLoginState> OnLoginStateChanged;
    Event<AccountVendor, const AccountError&> OnVendorError, OnVendorInitError;
};

// The way to one vendor. Derived classes ask the vendor in the upper operations, and report with the lower ones. There
// is one answer of each kind on its way: whoever asks last gets it.
class AccountImplementor : public Service {
public:
    void Init(AccountVendor vendor, AccountProgress& progress, AccountEvents& events);

    void Login(OnLoginSuccess onSuccess, OnAccountError onFailed);
    void Logout(OnLogoutSuccess onSuccess, OnAccountError onFailed);
    void GetAccountProfile(OnGetAccountProfileSuccess onSuccess, OnAccountError onFailed);
    void GetAccountPicture(int width, int height, OnGetAccountPictureSuccess onSuccess, OnAccountError onFailed);
    virtual bool IsLoggedIn() const = 0;  // as the vendor sees it now
    virtual AccountLoginState GetLoginState() const {
        return IsLoggedIn() ? AccountLoginState::Authorized : AccountLoginState::Unauthorized;
    }
    virtual void GetServerStatus(OnGetServerStatusResult onResult) = 0;

protected:
    virtual void InitSDK() = 0;
    virtual void Login() = 0;
    virtual void Logout() = 0;
    virtual void FetchAccountProfile() = 0;
    virtual void FetchAccountPicture(int width, int height) = 0;

    void OnVendorLoginSuccess(const AccountData& data);
    void OnVendorLoginFailed(const AccountError& error);
    void OnVendorLogoutSuccess();
    void OnVendorLogoutFailed(const AccountError& error);
    void OnVendorGetAccountProfileSuccess(const AccountProfile& profile) { _onProfile(_vendor, profile); }
    void OnVendorGetAccountProfileFailed(const AccountError& error) { _onProfileFailed(_vendor, error); }
    void OnVendorGetAccountPictureSuccess(std::shared_ptr<Texture> picture) { _onPicture(_vendor, picture); }
    void OnVendorGetAccountPictureFailed(const AccountError& error) { _onPictureFailed(_vendor, error); }
    void OnVendorLoginStateChanged(AccountLoginState state) { _events->OnLoginStateChanged(_vendor, state); }
    void OnVendorError(const AccountError& error) { _events->OnVendorError(_vendor, error); }
    void OnVendorInitError(const AccountError& error) { _events->OnVendorInitError(_vendor, error); }

private:
    AccountVendor _vendor{};
    AccountProgress* _progress = nullptr;
    AccountEvents* _events = nullptr;
    OnLoginSuccess _onLoginSuccess;
    OnLogoutSuccess _onLogoutSuccess;
    OnGetAccountProfileSuccess _onProfile;
    OnGetAccountPictureSuccess _onPicture;
    OnAccountError _onLoginFailed, _onLogoutFailed, _onProfileFailed, _onPictureFailed;
};

}  // namespace QXT
