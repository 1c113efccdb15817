#include "data/requests/RequestRetryManager.h"

#include "data/requests/Endpoint.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "foundation/PopupSignals.h"

#include <algorithm>

namespace ZVK {

void RequestRetryManager::Initialize() {
    _signalManager->Subscribe<TimeoutSignal>(this, &RequestRetryManager::ReceiveSignal);
}

void RequestRetryManager::ReceiveSignal(const TimeoutSignal& signal) {
    _signalReceived.push_back(signal);
    if (_signalReceived.size() == 1) OpenPopup();
}

void RequestRetryManager::OpenPopup() {
    Callback<> retry{this, &RequestRetryManager::RetryAll};
    if (std::any_of(_signalReceived.begin(), _signalReceived.end(), [](auto& signal) { return signal.IsRetryMax; })) {
        _signalManager->Fire(
            ShowChoicePopupSignal("popup.request_retry_max_failed", {}, retry, {_device.get(), &Device::Restart}));
    } else {
        ShowPopupSignal popup("popup.request_retry", {}, retry);
        popup.OkText = "Retry";
        _signalManager->Fire(popup);
    }
}

void RequestRetryManager::RetryAll() {
    for (const TimeoutSignal& signal : std::exchange(_signalReceived, {})) {
        Log::Info("Retry: {}", signal.ZvkRequest->Name());
        signal.ZvkRequest->Retry(signal.Content);
    }
}

}  // namespace ZVK
