#include "data/requests/NewDayListener.h"

#include "data/requests/RequestSignals.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "records/Attachments.h"

namespace ZVK {

void NewDayListener::Initialize() {
    _signalManager->Subscribe<ResponseReceivedSignal>(this, [this](const ResponseReceivedSignal& signal) {
        auto newDay = signal.Response->Get<HttpRequest::NewDayNotificationAttachment>();
        if (newDay) _reset = newDay->ResetTime;
        Tell();
    });
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this] {
        _loadedAt = _clock->UtcNow();
        _reset.reset();
    });
    // To the server the player has come anew then, so that it doesn't tell any more.
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, [this] {
        if (IsDailyReset(_loadedAt, _clock->UtcNow())) _reset = ToZVKResetTime(_clock->UtcNow());
        Tell();
    });
}

bool NewDayListener::IsAtBattle() const {
    return _scenes && _scenes->Active() && _scenes->Active()->Name() == "Battle";
}

void NewDayListener::Tell() {
    if (!_reset || _showing || IsAtBattle() || (_tutorialManager && _tutorialManager->IsTutorialInProgress())) return;
    Log::Info("New day, reset: {0}", _reset->ToText());
    _reset.reset();
    _showing = true;
    _signalManager->Fire(ShowPopupSignal("popup.new_day", {}, {this, &NewDayListener::Restart}));
}

void NewDayListener::Restart() {
    _showing = false;
    _device->Restart();
}

}  // namespace ZVK
