#pragma once

#include "engine/Routine.h"
#include "foundation/GameState.h"
#include "foundation/PlayerSignals.h"
#include "foundation/SignalManager.h"
#include "integrations/account/Account.h"

namespace Engine {
class Http;
class Lifecycle;
class Settings;
struct HttpReply;
}  // namespace Engine
namespace QXT {
class AccountManager;
}

namespace ZVK {

class DailyBonusDataManager;
class ErrandDataManager;
class LocalSettingsUtility;
class PlayerDataManager;
class PlayerProgress;
struct PlayerRequestManager;
class ReceiptCache;
struct ServerUrlPreset;
class UnsentResult;

// Who plays. The device remembers its player, so that a guest needs no account; with an account, the game server knows
// the player on every device. `LoginCheckedSignal` says whom to load, `LoginDoneSignal` that he is there. A login that
// leads nowhere fires `LoginCanceledSignal`.
class LoginManager : public Service, public IInitializable, public ILoginState {
public:
    void Initialize() override;

    bool HasPlayerId() const { return !_playerId.empty(); }
    bool HasAccountId() const override { return !_accountId.empty(); }
    const std::string& PlayerId() const override { return _playerId; }
    const std::string& AccountId() const override { return _accountId; }
    const std::string& Email() const override { return _accountProfile.Email; }

    // Whether it is clear who plays. His account may still be asked for its player.
    bool HasChosen() const { return _hasChosen; }
    // As a guest, or as the player whom the device knows.
    void SkipLogin();
    // With the account that the device knows, or on the account service's login page.
    void CheckLogin();
    // Whether that page can be reached.
    void CheckLoginServerConnection(Callback<bool> done);
    // Connects an account to the player who plays already. `LateBindingSignal` tells the end.
    void LateBinding() override;
    // Begins the game anew, as a new player.
    void ResetAccount(Callback<> done, Callback<> failed);

private:
    void StartCheckLogin();
    void OnPlayerDataLoaded(const PlayerDataLoadedSignal& loaded);
    void FinishLoginSequence(bool isFirstTime);
    void CheckAccount(const std::string& accountId);
    void FinishExternalLogin();
    void OnAccountError(const QXT::AccountError& error);
    Routine WaitForPage(std::shared_ptr<const HttpReply> page, Callback<bool> done);

    void LogIn(Callback<const std::string&> done, Callback<const QXT::AccountError&> failed = {});
    void LogInAgain();
    void FinishLateBinding();

    // Which player the account belongs to. One who belongs to nobody is bound to the player here, if there is one. When
    // it has another player, this one chooses between them, once all that he paid for has come.
    void LoadAccount(const std::string& accountId, Callback<> done, Callback<> changed);
    void AskWhoPlays(const std::string& other, const std::string& accountId, Callback<> done, Callback<> changed);
    void BindPlayerId(const std::string& playerId, const std::string& accountId, Callback<> done);
    void OfferRetry(const char* popup, Callback<> retry);
    void KeepPlayer(Callback<> done);
    void Adopt(const std::string& playerId, const std::string& accountId);
    void Quit();

    Inject<SignalManager> _signalManager;
    Inject<PlayerRequestManager> _requestManager;
    Inject<UnsentResult> _unsentResult;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _playerProgress;
    Inject<ErrandDataManager> _errands;
    Inject<DailyBonusDataManager> _dailyBonus;
    Inject<ReceiptCache> _receipts;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<QXT::AccountManager> _accounts;
    Inject<Settings> _settings;
    Inject<Http> _http;
    Inject<RoutineRunner> _routines;
    Inject<Lifecycle> _lifecycle;
    Inject<const ServerUrlPreset> _urls;
    std::string _playerId, _accountId;
    std::string _tempAccountId;  // of the player who will be created now
    QXT::AccountProfile _accountProfile;
    bool _isLoggingIn = false;  // the account service hasn't answered yet
    bool _hasChosen = false;    // an account or none; who presses again while the player loads changes nothing
};

}  // namespace ZVK
