#include "integrations/account/AccountManager.h"

#include "engine/Log.h"
#include "integrations/Framework.h"
#include "integrations/account/SocialAccountImplementors.h"
#include "integrations/analytics/AnalyticManager.h"

namespace QXT {

void AccountManager::Init() {
    if (std::exchange(_isInitialized, true)) return;
    _progress.Load();
    auto config = LoadConfig<AccountConfig>(*_content, "Account");
    if (config->enableDefaultAnalyticEvent) {
        OnLogin.Add(On([this](AccountVendor vendor) { Track("login", vendor); }));
        OnLogout.Add(On([this](AccountVendor vendor) { Track("logout", vendor); }));
    }
    if (config->quarnAccount.isEnabled) _vendorMap[AccountVendor::Quarn] = &*_quarn;
    if (config->facebookAccount.isEnabled) _vendorMap[AccountVendor::Facebook] = &*_facebook;
    if (config->googleAccount.isEnabled) _vendorMap[AccountVendor::GooglePlay] = &*_googlePlay;
    for (auto& [vendor, implementor] : _vendorMap) implementor->Init(vendor, _progress, *this);
    _debug.Init();
}

void AccountManager::Track(const char* action, AccountVendor vendor) {
    constexpr const char* names[] = {"quarn", "facebook", "google"};
    if (_analytic->IsDefaultEvent())
        _analytic->TrackEvent(std::string("qxt.account.") + action + "." + names[static_cast<int>(vendor)]);
}

AccountImplementor* AccountManager::Find(AccountVendor vendor) const {
    auto found = _vendorMap.find(vendor);
    if (found != _vendorMap.end()) return found->second;
    Log::Warning("Vendor {} not found, please specify supported vendor only", NameOf(vendor));
    return nullptr;
}

AccountImplementor* AccountManager::FindLoggedIn(AccountVendor vendor, const OnAccountError& onFailed) const {
    AccountImplementor* implementor = Find(vendor);
    if (!implementor) return nullptr;
    if (HasLoggedIn(vendor) && implementor->IsLoggedIn()) return implementor;
    onFailed(vendor, {HasLoggedIn(vendor) ? UserIsNotLoggedIn : UserHasNotLoggedIn, VendorAccountError()});
    return nullptr;
}

void AccountManager::Login(AccountVendor vendor, OnLoginSuccess onSuccess, OnAccountError onFailed) {
    if (auto* implementor = Find(vendor)) implementor->Login(std::move(onSuccess), std::move(onFailed));
}

void AccountManager::Logout(AccountVendor vendor, OnLogoutSuccess onSuccess, OnAccountError onFailed) {
    if (auto* implementor = Find(vendor)) implementor->Logout(std::move(onSuccess), std::move(onFailed));
}

void AccountManager::GetServerStatus(AccountVendor vendor, OnGetServerStatusResult onResult) {
    if (auto* implementor = Find(vendor)) implementor->GetServerStatus(std::move(onResult));
}

void AccountManager::GetAccountProfile(
    AccountVendor vendor, OnGetAccountProfileSuccess onSuccess, OnAccountError onFailed) {
    if (auto* implementor = FindLoggedIn(vendor, onFailed))
        implementor->GetAccountProfile(std::move(onSuccess), std::move(onFailed));
}

void AccountManager::GetAccountPicture(
    AccountVendor vendor, int width, int height, OnGetAccountPictureSuccess onSuccess, OnAccountError onFailed) {
    if (auto* implementor = FindLoggedIn(vendor, onFailed))
        implementor->GetAccountPicture(width, height, std::move(onSuccess), std::move(onFailed));
}

bool AccountManager::IsLoggedIn(AccountVendor vendor) const {
    auto* implementor = Find(vendor);
    return implementor && implementor->IsLoggedIn();
}

AccountLoginState AccountManager::GetLoginState(AccountVendor vendor) const {
    auto* implementor = Find(vendor);
    return implementor ? implementor->GetLoginState() : AccountLoginState::Unknown;
}

bool AccountManager::HasLoggedIn(AccountVendor vendor) const {
    return Find(vendor) && _progress.GetStatus(vendor).isLoggedIn;
}

std::string AccountManager::GetAccountId(AccountVendor vendor) const {
    return HasLoggedIn(vendor) ? _progress.GetStatus(vendor).accountID : "";
}

std::string AccountManager::GetAccessToken(AccountVendor vendor) const {
    return HasLoggedIn(vendor) ? _progress.GetStatus(vendor).accessToken : "";
}

}  // namespace QXT
