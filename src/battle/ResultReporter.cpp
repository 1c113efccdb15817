#include "battle/ResultReporter.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "foundation/PopupSignals.h"

namespace ZVK::Battle {

void ResultReporter::Ask(const BaseResponse& refusal, const char* question, Callback<> again, Callback<> giveUp) {
    Callback<> end = On([this, giveUp] {
        _playerProgress->IsBattleWon = false;
        _playerDataManager->ReloadPlayerData();
        giveUp();
    });
    if (HasPopupOfItsOwn(refusal)) return end();
    _signalManager->Fire(ShowChoicePopupSignal(question, {}, std::move(again), end));
}

}  // namespace ZVK::Battle
