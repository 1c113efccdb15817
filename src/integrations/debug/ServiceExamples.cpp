#include "integrations/debug/ServiceExamples.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "integrations/ConnectivityManager.h"
#include "integrations/DebugManager.h"
#include "integrations/ErrorManager.h"
#include "integrations/account/AccountManager.h"
#include "integrations/parsers/JSONParser.h"

#include <chrono>
#include <cstdlib>

namespace QXT {

namespace {

struct ParsedExample {
    int32_t intVal = 0;
    std::string stringVal;
    float floatVal = 1;
    double doubleVal = 2;
    RECORD(ParsedExample, intVal, stringVal, floatVal, doubleVal)
};

template <class F>
void TellTime(const char* label, int32_t count, F write) {
    using Watch = std::chrono::steady_clock;
    auto start = Watch::now();
    for (int32_t i = 0; i < count; ++i) write(ParsedExample());
    std::chrono::duration<double> passed = Watch::now() - start;
    Log::Info("Run {} for {} process. Took {} seconds", label, count, passed.count());
}

}  // namespace

void ServiceExamples::Initialize() {
    const char* account = "Example/Account";
    _debug->AddButton("Init", account, [this] {
        _accounts->Init();
        _accounts->GetServerStatus(
            AccountVendor::Quarn, On([this](bool isUp, const std::string&, const std::optional<AccountError>&) {
                _isServerUp = isUp;
                Log::Info(isUp ? "Server is Running" : "Server is Down");
            }));
    });
    _debug->AddInspector("Server Status", account, [this] { return _isServerUp; });
    _debug->AddInspector("Connectivity Status", "Example/Connectivity", [this] { return _connectivity->State(); });
    _debug->AddButton("Send Custom Exception", "Example/Error",
        [this] { _errors->SendException("Custom Exception on " + _clock->LocalNow().ToText()); });
    AddParser();
}

void ServiceExamples::AddParser() {
    const char* tab = "Example/Parser";
    _debug->AddInput(
        "Set Count", tab, [this] { return std::to_string(_count); },
        [this](const std::string& text) { _count = std::atoi(text.c_str()); }, InputContent::IntegerNumber);
    _debug->AddButton("Run JSONParser", tab, [this] {
        TellTime("JSONParser", _count, [](const ParsedExample& record) { return JSONParser::ToJSON(record); });
    });
    _debug->AddButton("Run WriteJson", tab,
        [this] { TellTime("WriteJson", _count, [](const ParsedExample& record) { return WriteJson(record); }); });
}

}  // namespace QXT
