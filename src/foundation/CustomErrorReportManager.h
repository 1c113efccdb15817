#pragma once

#include "foundation/AnalyticSignals.h"

namespace ZVK {

struct AnrSignal;

// Sends crash reporting a line for everything that kept the player waiting: "ANR_RequestTimeOut [api=https://…]".
class CustomErrorReportManager : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void BasicReport(const AnrSignal& signal);

    Inject<SignalManager> _signalManager;
    Inject<IErrorManager, Maybe> _errorManager;
};

}  // namespace ZVK
