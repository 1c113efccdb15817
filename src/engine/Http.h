#pragma once

#include "engine/Clock.h"
#include "engine/Container.h"
#include "engine/Dictionary.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

struct HttpRequest {
    std::string Url;
    std::string Method = "GET";
    Dictionary<std::string, std::string> Headers;
    std::string Body;  // counts as a posted form when no header "Content-Type" says otherwise
    int Timeout = 0;   // whole seconds for all of it; 0 waits as long as it takes
    std::string File;  // where the body of a successful reply goes instead of `HttpReply::Body`
};

// What has come of a request so far.
struct HttpReply {
    using Header = std::pair<std::string, std::string>;

    bool IsDone = false;
    int Status = 0;     // stays 0 when the transfer wasn't completed: refused, timed out, cut off
    std::string Error;  // why, for the log
    std::vector<Header> Headers;
    std::string Body;
    int64_t Received = 0, Total = 0;  // bytes of the body; the total is 0 while it isn't known

    float Progress() const { return Total ? static_cast<float>(Received) / static_cast<float>(Total) : IsDone; }
    // By its name in any case; null when there is none.
    const std::string* FindHeader(std::string_view name) const;
};

// The way to servers. Requests run side by side, and go on a little in every frame:
//
//     _reply = _http->Send({.Url = "https://…", .Timeout = 10});
//     co_await Until([this] { return _reply->IsDone; });
//
// Whoever holds the reply keeps the transfer going: letting go of it ends it. A file appears only when it is complete.
class Http : public Service, public ITickable {
public:
    Http();

    std::shared_ptr<const HttpReply> Send(HttpRequest request);
    void Tick() override;

private:
    struct Network;
    struct Transfer;
    Inject<Clock> _clock;
    std::shared_ptr<Network> _network;
};

// Text as it stands in a query or a posted form: a blank becomes "+", what isn't plain becomes "%" and two digits.
std::string EscapeUrl(std::string_view text);
std::string WriteForm(const Dictionary<std::string, std::string>& fields);

}  // namespace Engine
