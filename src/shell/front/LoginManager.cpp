#include "shell/front/LoginManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/requests/PlayerRequests.h"
#include "engine/Settings.h"
#include "foundation/AnalyticSignals.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/StartupSignals.h"

namespace ZVK {

void LoginManager::Initialize() {
    _signalManager->SubscribeOnce<SystemCheckedSignal>(this, &LoginManager::StartCheckLogin, Retroactive);
    _signalManager->SubscribeOnce<PlayerDataLoadedSignal>(this, &LoginManager::OnPlayerDataLoaded, Retroactive);
}

void LoginManager::StartCheckLogin() {
    _playerId = _settings->GetText("PlayerId");
    _signalManager->Fire(IdCheckSignal(HasPlayerId(), !_settings->GetText("AccountId").empty()));
    if (!_localSettings->IsFtueZeroFinished())
        _signalManager->Fire(
            TrackAnalyticSignal("ftue_sub", {{"main_id", "ftue00_init"}, {"sub_id", "ftue00-00_IDCheck"}}, true));
}

void LoginManager::SkipLogin() { _signalManager->Fire(LoginCheckedSignal(_playerId)); }

void LoginManager::OnPlayerDataLoaded(const PlayerDataLoadedSignal& loaded) {
    SetPlayerId(loaded.Player->PlayerId);
    if (_player->IsFirstChapterCompleted()) _localSettings->SaveFtueZeroFinishedFlag();
    _signalManager->Fire(LoginDoneSignal(loaded.LoadType == PlayerLoadType::CreateNew));
}

void LoginManager::ResetAccount(Callback<> done) {
    _requestManager->ResetAccount({_player->PlayerId()}, {this, [this, done](std::shared_ptr<ResetAccountResponse> reply) {
                                                              if (!reply->IsSuccess) return;
                                                              SetPlayerId(reply->NewPlayerId);
                                                              _player->ReloadData(reply->NewPlayer);
                                                              done();
                                                          }});
}

void LoginManager::SetPlayerId(std::string playerId) {
    _playerId = std::move(playerId);
    _settings->SetText("PlayerId", _playerId);
    _settings->Flush();  // a player who is lost here is lost for good
}

}  // namespace ZVK
