#pragma once

#include "data/player/PlayerSignals.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Settings;
}

namespace ZVK {

class LocalSettingsUtility;
class PlayerDataManager;
struct PlayerRequestManager;

// Who plays. The device remembers its player, so that a guest needs no account.
class LoginManager : public Service, public IInitializable {
public:
    void Initialize() override;

    bool HasPlayerId() const { return !_playerId.empty(); }
    const std::string& PlayerId() const { return _playerId; }

    // As a guest, or as the player whom the device knows.
    void SkipLogin();
    // Begins the game anew, as a new player.
    void ResetAccount(Callback<> done);

private:
    void StartCheckLogin();
    void OnPlayerDataLoaded(const PlayerDataLoadedSignal& loaded);
    void SetPlayerId(std::string playerId);

    Inject<SignalManager> _signalManager;
    Inject<PlayerRequestManager> _requestManager;
    Inject<PlayerDataManager> _player;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Settings> _settings;
    std::string _playerId;
};

}  // namespace ZVK
