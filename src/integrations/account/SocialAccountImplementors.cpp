#include "integrations/account/SocialAccountImplementors.h"

#include "integrations/FacebookIntegrator.h"
#include "integrations/account/AccountManager.h"

#include <algorithm>

namespace QXT {

static AccountError ErrorOf(const SocialResult& result) { return {VendorError, VendorAccountError{-1, result.Error}}; }

void FacebookAccountImplementor::InitSDK() { _integrator->Init(); }

std::vector<std::string> FacebookAccountImplementor::GetPermissions() const {
    std::vector<std::string> permissions{"public_profile"};
    auto config = LoadConfig<AccountConfig>(*_content, "Account");
    for (const auto& wanted : config->facebookAccount.loginPermissions)
        if (!std::ranges::count(permissions, wanted)) permissions.push_back(wanted);
    return permissions;
}

// The network's own access token isn't kept.
void FacebookAccountImplementor::Login() {
    _integrator->CallWhenReady(On([this] {
        _network->LogIn(GetPermissions(), On([this](const SocialResult& result) {
            if (!_network->IsLoggedIn()) return OnVendorLoginFailed(ErrorOf(result));
            OnVendorLoginSuccess({result.UserId, "", result.Values});
        }));
    }));
}

void FacebookAccountImplementor::Logout() {
    _integrator->CallWhenReady(On([this] {
        _network->LogOut();
        OnVendorLogoutSuccess();
    }));
}

void FacebookAccountImplementor::FetchAccountProfile() {
    _network->Get(
        "/me/?fields=id,name,first_name,last_name,email,gender,picture", On([this](const SocialResult& result) {
            if (result.IsCancelled) return OnVendorGetAccountProfileFailed(ErrorOf(result));
            auto value = [&result](std::string_view key) { return result.Values.ValueOr(key, {}); };
            OnVendorGetAccountProfileSuccess({.Id = value("id"),
                .Name = value("name"),
                .FirstName = value("first_name"),
                .LastName = value("last_name"),
                .Age = "",
                .Gender = value("gender"),
                .Email = value("email"),
                .Picture = ""});
        }));
}

void FacebookAccountImplementor::FetchAccountPicture(int width, int height) {
    _network->Get("/" + _accounts->GetAccountId(AccountVendor::Facebook) + "/picture?width=" + std::to_string(width) +
                      "&height=" + std::to_string(height),
        On([this](const SocialResult& result) {
            if (result.IsCancelled) return OnVendorGetAccountPictureFailed(ErrorOf(result));
            OnVendorGetAccountPictureSuccess(result.Picture);
        }));
}

}  // namespace QXT
