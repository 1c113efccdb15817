#include "data/requests/NewDayListener.h"

#include "data/requests/RequestSignals.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "foundation/PopupSignals.h"
#include "records/Attachments.h"

namespace ZVK {

void NewDayListener::Initialize() {
    _signalManager->Subscribe<ResponseReceivedSignal>(this, &NewDayListener::OnResponse);
}

void NewDayListener::OnResponse(const ResponseReceivedSignal& signal) {
    if (_showing || (_tutorialManager && _tutorialManager->IsTutorialInProgress())) return;
    auto newDay = signal.Response->Get<HttpRequest::NewDayNotificationAttachment>();
    if (!newDay) return;
    Log::Info("New day, reset: {0}", newDay->ResetTime.ToText());
    _showing = true;
    _signalManager->Fire(ShowPopupSignal("popup.new_day", {}, {this, &NewDayListener::Restart}));
}

void NewDayListener::Restart() {
    _showing = false;
    _device->Restart();
}

}  // namespace ZVK
