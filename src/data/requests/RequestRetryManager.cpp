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
    if (!_isRetrying && !_isAsking) OpenPopup();
}

void RequestRetryManager::OpenPopup() {
    _isAsking = true;
    Callback<> retry{this, &RequestRetryManager::RetryAll};
    bool isMax = std::any_of(_signalReceived.begin(), _signalReceived.end(), [](auto& s) { return s.IsRetryMax; });
    if (isMax) {
        _signalManager->Fire(
            ShowChoicePopupSignal("popup.request_retry_max_failed", {}, retry, {this, [this] { _device->Restart(); }}));
    } else {
        ShowPopupSignal popup("popup.request_retry", {}, retry);
        popup.OkText = "Retry";
        _signalManager->Fire(popup);
    }
}

void RequestRetryManager::RetryAll() {
    _isAsking = false;
    _isRetrying = true;
    while (!_signalReceived.empty()) {
        TimeoutSignal signal = std::move(_signalReceived.front());
        _signalReceived.pop_front();
        Log::Info("Retry: {}", signal.ZvkRequest->Endpoint->ClassName());
        signal.ZvkRequest->Retry();
    }
    _isRetrying = false;
}

}  // namespace ZVK
