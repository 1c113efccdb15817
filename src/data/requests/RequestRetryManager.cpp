#include "data/requests/RequestRetryManager.h"

#include "data/requests/SystemRequests.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "foundation/EitherPopupSignal.h"

#include <algorithm>

namespace ZVK {

void RequestRetryManager::Initialize() {
    _signalManager->Subscribe<TimeoutSignal>(this, &RequestRetryManager::ReceiveSignal);
}

void RequestRetryManager::ReceiveSignal(const TimeoutSignal& signal) {
    _signalReceived.push_back(signal);
    if (_signalReceived.size() == 1) _signalManager->Fire(ShowChosenPopupSignal(On(&RequestRetryManager::ChoosePopup)));
}

void RequestRetryManager::ChoosePopup(ShowChosenPopupSignal::Choice& popup) {
    Callback<> retry = On(&RequestRetryManager::RetryAll);
    auto isFirst = [this](const TimeoutSignal& signal) { return signal.ZvkRequest == &_system->SystemCheck; };
    if (std::ranges::all_of(_signalReceived, isFirst))
        popup = std::make_shared<ShowPopupSignal>("popup.no_connection", Tags(), retry);
    else if (std::ranges::any_of(_signalReceived, &TimeoutSignal::IsRetryMax))
        popup = AskWhetherToRestart(retry);
    else
        popup = std::make_shared<ShowPopupSignal>("popup.request_retry", Tags(), retry);
}

// What is on its way is lost with a restart, so the back key doesn't choose it.
std::shared_ptr<const ShowPopupSignal> RequestRetryManager::AskWhetherToRestart(Callback<> retry) {
    auto question = std::make_shared<ShowEitherPopupSignal>(
        "popup.request_retry_max_failed", Tags(), std::move(retry), Callback<>(_device.get(), &Device::Restart));
    question->OnBack =
        On([this] { _signalManager->Fire(ShowChosenPopupSignal(On(&RequestRetryManager::ChoosePopup))); });
    return question;
}

void RequestRetryManager::RetryAll() {
    for (const TimeoutSignal& signal : std::exchange(_signalReceived, {})) {
        Log::Info("Retry: {}", signal.ZvkRequest->Name());
        signal.ZvkRequest->Retry(signal.Content);
    }
}

}  // namespace ZVK
