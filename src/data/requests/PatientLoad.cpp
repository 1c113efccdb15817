#include "data/requests/PatientLoad.h"

#include "foundation/PopupSignals.h"

namespace ZVK {

void PatientLoad::Ask(Attempt attempt, int refusals) {
    attempt({this, [this, attempt, refusals](Response refusal) {
                 if (BaseZvkRequest::IsFinal(refusal->ErrorCode)) return;
                 if (refusals < 3) {
                     _routines->Start(this, AskLater(attempt, refusals + 1));
                     return;
                 }
                 ShowPopupSignal popup("popup.request_retry", {}, {this, [this, attempt] { Ask(attempt, 0); }});
                 popup.OkText = "Retry";
                 _signalManager->Fire(popup);
             }});
}

Routine PatientLoad::AskLater(Attempt attempt, int refusals) {
    co_await RealSeconds(static_cast<float>(1 << (refusals - 1)));
    Ask(attempt, refusals);
}

}  // namespace ZVK
