#include "shell/front/LoginManager.h"

#include "data/errands/ErrandDataManager.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/PlayerRequests.h"
#include "data/requests/UnsentResult.h"
#include "engine/Http.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/NotificationSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "integrations/account/AccountManager.h"
#include "integrations/analytics/KelvSignals.h"
#include "records/UrlPresets.h"
#include "store/premium/Receipts.h"

namespace ZVK {

using QXT::AccountVendor;

namespace {
constexpr int ProbeTimeout = 10;  // seconds
}

// ---- At the start

void LoginManager::Initialize() {
    _accounts->Init();
    _signalManager->SubscribeOnce<SystemCheckedSignal>(this, &LoginManager::StartCheckLogin, Retroactive);
    _signalManager->SubscribeOnce<PlayerDataLoadedSignal>(this, &LoginManager::OnPlayerDataLoaded, Retroactive);
}

void LoginManager::StartCheckLogin() {
    _playerId = _settings->GetText("PlayerId");
    _accountId = _settings->GetText("AccountId");
    _signalManager->Fire(IdCheckSignal(HasPlayerId(), HasAccountId()));
    if (!_localSettings->IsFtueZeroFinished()) _signalManager->Fire(FtueStep("ftue00-00_IDCheck"));
}

void LoginManager::SkipLogin() {
    if (_hasChosen) return;
    _isLoggingIn = false;  // the login page may still be open, but has nothing to say any more
    _tempAccountId.clear();
    FinishExternalLogin();
}

void LoginManager::CheckLogin() {
    if (_hasChosen) return;
    if (HasAccountId()) return CheckAccount(_accountId);
    // The service may remember somebody of whom the device has kept nothing.
    if (std::string known = _accounts->GetAccountId(AccountVendor::Quarn);
        !known.empty() && _accounts->IsLoggedIn(AccountVendor::Quarn))
        return CheckAccount(known);
    LogIn(On(&LoginManager::CheckAccount), On(&LoginManager::OnAccountError));
}

// The account service may report one failure twice.
void LoginManager::LogIn(Callback<const std::string&> done, Callback<const QXT::AccountError&> failed) {
    _isLoggingIn = true;
    _accounts->Login(AccountVendor::Quarn, On([this, done](AccountVendor, const QXT::AccountData& data) {
        if (std::exchange(_isLoggingIn, false)) done(data.AccountID);
    }),
        On([this, failed](AccountVendor, const QXT::AccountError& error) {
            if (std::exchange(_isLoggingIn, false)) failed(error);
        }));
}

void LoginManager::OnAccountError(const QXT::AccountError& error) {
    constexpr int closed = QXT::VendorAccountError::LoginPageClosed;
    if ((error.vendor && error.vendor->code == closed) || (error.skarvel && error.skarvel->code == closed))
        return _signalManager->Fire(LoginCanceledSignal());

    bool isVendors = error.skarvel && *error.skarvel == QXT::VendorError;
    std::string code = "UNKNOWN_ERROR_CODE", message = "UNKNOWN_ERROR_MESSAGE";
    if (isVendors && error.vendor) {
        code = std::to_string(error.vendor->code);
        message = error.vendor->message;
    } else if (!isVendors && error.skarvel) {
        code = std::to_string(error.skarvel->code);
        message = error.skarvel->message;
    }
    ShowPopupSignal popup;
    popup.Title = (isVendors ? "Error Vendor " : "Error ") + code;
    popup.Content = message;
    _signalManager->Fire(popup);
    if (!isVendors) return _signalManager->Fire(LoginCanceledSignal());
    FinishExternalLogin();
    _signalManager->Fire(AnrFailedToLoginSignal());
}

void LoginManager::CheckAccount(const std::string& accountId) {
    _hasChosen = true;
    Callback<> done = On(&LoginManager::FinishExternalLogin);
    LoadAccount(accountId, done, done);
}

void LoginManager::FinishExternalLogin() {
    _hasChosen = true;
    _unsentResult->Tell(_playerId, On([this] { _signalManager->Fire(LoginCheckedSignal(_playerId)); }));
}

void LoginManager::OnPlayerDataLoaded(const PlayerDataLoadedSignal& loaded) {
    if (_playerProgress->IsFirstChapterCompleted()) _localSettings->SaveFtueZeroFinishedFlag();
    bool isNew = loaded.LoadType == PlayerLoadType::CreateNew;
    // If his account can't be bound now, the next start does it.
    Adopt(loaded.Player->PlayerId, isNew ? _tempAccountId : _accountId);
    if (!isNew || _tempAccountId.empty()) return FinishLoginSequence(isNew);
    BindPlayerId(_playerId, _tempAccountId, On([this] { FinishLoginSequence(true); }));
}

void LoginManager::FinishLoginSequence(bool isFirstTime) {
    _accounts->GetAccountProfile(AccountVendor::Quarn,
        On([this](AccountVendor, const QXT::AccountProfile& profile) { _accountProfile = profile; }));
    _signalManager->Fire(LoginDoneSignal(isFirstTime));
}

void LoginManager::CheckLoginServerConnection(Callback<bool> done) {
    _routines->Start(this, WaitForPage(_http->Send({.Url = _urls->LoginPageUrl, .Timeout = ProbeTimeout}), done));
}

Routine LoginManager::WaitForPage(std::shared_ptr<const HttpReply> page, Callback<bool> done) {
    const HttpReply* waiting = page.get();
    co_await Until([waiting] { return waiting->IsDone; });
    done(page->Status >= 200 && page->Status < 400);
}

// ---- While the game is played

void LoginManager::LateBinding() {
    if (HasAccountId()) return LogInAgain();
    LogIn(On([this](const std::string& accountId) {
        // Another player's game begins with the next start.
        LoadAccount(accountId, On(&LoginManager::FinishLateBinding), On(&LoginManager::Quit));
    }),
        On([this](const QXT::AccountError&) { FinishLateBinding(); }));
}

// The login of a connected account may have run out. Nothing else can be connected in its place.
void LoginManager::LogInAgain() {
    if (_accounts->IsLoggedIn(AccountVendor::Quarn)) return _signalManager->Fire(ShowPopupSignal("popup.logged_in"));
    LogIn(On([this](const std::string& accountId) {
        if (accountId == _accountId) return FinishLateBinding();
        _accounts->Logout(AccountVendor::Quarn);
        _signalManager->Fire(ShowPopupSignal("popup.other_account"));
    }));
}

// A new account's address is known before anybody shows it.
void LoginManager::FinishLateBinding() {
    Callback<> tell = On([this] { _signalManager->Fire(LateBindingSignal()); });
    if (!HasAccountId()) return tell();
    _accounts->GetAccountProfile(AccountVendor::Quarn,
        On([this, tell](AccountVendor, const QXT::AccountProfile& profile) {
            _accountProfile = profile;
            tell();
        }),
        On([tell](AccountVendor, const QXT::AccountError&) { tell(); }));
}

void LoginManager::ResetAccount(Callback<> done, Callback<> failed) {
    _requestManager->ResetAccount(
        {_player->PlayerId()}, On([this, done, failed](std::shared_ptr<ResetAccountResponse> reply) {
            auto player = reply->NewPlayer;
            std::string id = reply->NewPlayerId.empty() && player ? player->PlayerId : reply->NewPlayerId;
            if (!reply->IsSuccess || id.empty()) return failed();
            Adopt(id, _accountId);
            Callback<> begin = On([this, done] {
                _errands->ReloadData();
                _dailyBonus->ReloadData();
                done();
            });
            if (!player) return _player->ReloadData(id, begin);
            player->PlayerId = id;
            _player->ReloadData(player);
            begin();
        }));
}

// ---- Accounts and players

void LoginManager::LoadAccount(const std::string& accountId, Callback<> done, Callback<> changed) {
    _requestManager->LoadAccount({.AccountId = accountId}, On([=, this](std::shared_ptr<LoadAccountResponse> reply) {
        if (!reply->IsSuccess) {
            Log::Warning("load account failed {}", reply->ErrorDesc);
            return OfferRetry("popup.login_failed_to_load", On([=, this] { LoadAccount(accountId, done, changed); }));
        }
        if (reply->PlayerId.empty() && HasPlayerId()) return BindPlayerId(_playerId, accountId, done);
        if (reply->PlayerId.empty())
            _tempAccountId = accountId;
        else if (HasPlayerId() && reply->PlayerId != _playerId)
            return AskWhoPlays(reply->PlayerId, accountId, done, changed);
        else
            Adopt(reply->PlayerId, accountId);
        done();
    }));
}

void LoginManager::BindPlayerId(const std::string& playerId, const std::string& accountId, Callback<> done) {
    _requestManager->Bind(
        {.PlayerId = playerId, .AccountId = accountId}, On([=, this](std::shared_ptr<BindAccountResponse> reply) {
            if (reply->IsSuccess) {
                Adopt(playerId, accountId);
                _signalManager->Fire(UserSignedUpSignal({{"quarn_id", accountId}}));
                return done();
            }
            Log::Warning("!! FAILED TO BIND PLAYER {}", reply->ErrorDesc);
            OfferRetry("popup.login_failed_to_bind", On([=, this] { BindPlayerId(playerId, accountId, done); }));
        }));
}

// At the start there is no way on without the account. Who plays already goes on as he was.
void LoginManager::OfferRetry(const char* popup, Callback<> retry) {
    if (!_signalManager->IsInHistory<LoginDoneSignal>())
        return _signalManager->Fire(ShowChoicePopupSignal(popup, {}, std::move(retry), On(&LoginManager::Quit)));
    _signalManager->Fire(ShowChoicePopupSignal("popup.late_binding_failed", {}, std::move(retry),
        On([this] { KeepPlayer(On(&LoginManager::FinishLateBinding)); })));
}

// Two confirmations lead to the other player, one refusal keeps the present one.
void LoginManager::AskWhoPlays(
    const std::string& other, const std::string& accountId, Callback<> done, Callback<> changed) {
    // What he has paid for would reach the other player, or nobody. The account that he has is another matter: it leads
    // to the one as whom he began anew elsewhere, and this one may be locked since.
    if (accountId != _accountId && _receipts->IsRecieptExists()) {
        _signalManager->Fire(ShowPopupSignal("popup.login_purchase_open"));
        return KeepPlayer(done);
    }
    Callback<> yes = On([=, this] {
        Adopt(other, accountId);
        _signalManager->Fire(CancelScheduledNotificationsSignal());  // they tell of somebody else's heroes
        _settings->Delete("PlayerPassiveIncome");                    // and this of his gold
        changed();
    });
    Callback<> no = On([this, done] { KeepPlayer(done); });
    std::string left = _player->IsPlayerDataAvailable() ? _player->Player().PlayerInfo.Name : _playerId.substr(0, 12);
    ShowChoicePopupSignal second("popup.login_account_exists", {{"Player", left}}, yes, no);
    second.IsDestructive = true;
    _signalManager->Fire(ShowChoicePopupSignal(
        "popup.login_account_inuse", {}, On([this, second] { _signalManager->Fire(second); }), no));
}

void LoginManager::KeepPlayer(Callback<> done) {
    _accounts->Logout(AccountVendor::Quarn);
    Adopt(_playerId, "");
    done();
}

void LoginManager::Adopt(const std::string& playerId, const std::string& accountId) {
    _playerId = playerId;
    _accountId = accountId;
    _settings->SetText("PlayerId", playerId);
    _settings->SetText("AccountId", accountId);
    _settings->Flush();  // a player who is lost here is lost for good
}

void LoginManager::Quit() {
    _settings->Flush();
    _lifecycle->Quit();
}

}  // namespace ZVK
