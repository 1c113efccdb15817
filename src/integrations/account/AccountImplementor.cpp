/*
 * The part of an account integration that is the same for every vendor. A request stores its
 * callbacks and then starts the vendor's own step; the answer comes back through the OnVendor
 * methods, which update the saved progress, call the matching callback and, on success, raise the
 * shared event.
 */
#include "integrations/account/AccountImplementor.h"

#include "engine/Log.h"

namespace QXT {

void AccountImplementor::Init(AccountVendor vendor, AccountProgress& progress, AccountEvents& events) {
    _vendor = vendor;
    // Only the addresses are kept, so progress and events must outlive this object. They are set
    // before InitSDK, which may already need them.
    _progress = &progress;
    _events = &events;
    InitSDK();
}

// ---- Asking

void AccountImplementor::Login(OnLoginSuccess onSuccess, OnAccountError onFailed) {
    // There is one place per kind of request: a second login before the answer replaces the
    // callbacks of the first.
    _onLoginSuccess = std::move(onSuccess);
    _onLoginFailed = std::move(onFailed);
    Login();
}

void AccountImplementor::Logout(OnLogoutSuccess onSuccess, OnAccountError onFailed) {
    _onLogoutSuccess = std::move(onSuccess);
    _onLogoutFailed = std::move(onFailed);
    Logout();
}

void AccountImplementor::GetAccountProfile(OnGetAccountProfileSuccess onSuccess, OnAccountError onFailed) {
    _onProfile = std::move(onSuccess);
    _onProfileFailed = std::move(onFailed);
    FetchAccountProfile();
}

void AccountImplementor::GetAccountPicture(
    int width, int height, OnGetAccountPictureSuccess onSuccess, OnAccountError onFailed) {
    _onPicture = std::move(onSuccess);
    _onPictureFailed = std::move(onFailed);
    FetchAccountPicture(width, height);
}

// ---- Answers. Neither ids nor tokens are written to the log.

void AccountImplementor::OnVendorLoginSuccess(const AccountData& data) {
    // Saved first, so that the callback and the listeners already find the new id and token.
    _progress->SetData(_vendor, data.AccountID, data.AccessToken);
    Log::Info("Login to {} Success", NameOf(_vendor));
    _onLoginSuccess(_vendor, data);
    _events->OnLogin(_vendor);
}

// Leaves the saved progress untouched and raises no event; only the caller learns of it.
void AccountImplementor::OnVendorLoginFailed(const AccountError& error) {
    Log::Info("Login to {} Failed.", NameOf(_vendor));
    _onLoginFailed(_vendor, error);
}

void AccountImplementor::OnVendorLogoutSuccess() {
    Log::Info("Logout from {} Success.", NameOf(_vendor));
    // Cleared before anybody is told, so nobody who reacts to the logout still reads the old
    // token.
    _progress->ClearData(_vendor);
    _onLogoutSuccess(_vendor);
    _events->OnLogout(_vendor);
}

void AccountImplementor::OnVendorLogoutFailed(const AccountError& error) {
    Log::Info("Logout from {} Failed.", NameOf(_vendor));
    _onLogoutFailed(_vendor, error);
}

}  // namespace QXT
