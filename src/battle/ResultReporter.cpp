#include "battle/ResultReporter.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/UnsentResult.h"
#include "foundation/EitherPopupSignal.h"

namespace ZVK::Battle {

void ResultReporter::Ask(const BaseResponse& refusal, const char* question, Callback<> again, Callback<> giveUp) {
    Callback<> end = On([this, giveUp] {
        _playerProgress->IsBattleWon = false;
        _playerDataManager->ReloadPlayerData();
        giveUp();
    });
    if (HasPopupOfItsOwn(refusal)) return end();
    if (!question) {
        if (_unsentResult) _unsentResult->Forget();
        return giveUp();
    }
    Offer(question, std::move(again), On([this, end] {
        if (_unsentResult) _unsentResult->Forget();
        end();
    }));
}

// A victory isn't given up by the back key.
void ResultReporter::Offer(const char* question, Callback<> again, Callback<> giveUp) {
    ShowEitherPopupSignal choice(question, {}, again, giveUp);
    choice.OnBack = On([this, question, again, giveUp] { Offer(question, again, giveUp); });
    _signalManager->Fire(choice);
}

}  // namespace ZVK::Battle
