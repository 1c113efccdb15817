#include "foundation/CustomErrorReportManager.h"

#include "engine/Format.h"
#include "foundation/StartupSignals.h"

namespace ZVK {

void CustomErrorReportManager::Initialize() {
    if (_errorManager) _signalManager->Subscribe<AnrSignal>(this, &CustomErrorReportManager::BasicReport);
}

void CustomErrorReportManager::BasicReport(const AnrSignal& signal) {
    std::string text = signal.EventName;
    for (const auto& [key, value] : signal.Payload.GetData())
        text += std::visit([&key](const auto& given) { return Format(" [{}={}]", key, given); }, value);
    _errorManager->SendException(text);
}

}  // namespace ZVK
