#pragma once

#include "engine/Container.h"

namespace Engine {
class Clock;
}

namespace QXT {

using namespace Engine;

class AccountManager;
class ConnectivityManager;
class DebugManager;
class ErrorManager;

// Lets developers call services as the game does: ask whether the account service runs, report something, and see how
// long it takes to write many records.
class ServiceExamples : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    void AddParser();

    Inject<DebugManager> _debug;
    Inject<AccountManager> _accounts;
    Inject<Clock> _clock;
    Inject<ConnectivityManager> _connectivity;
    Inject<ErrorManager> _errors;
    bool _isServerUp = false;
    int32_t _count = 100'000;
};

}  // namespace QXT
