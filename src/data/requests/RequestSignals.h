#pragma once

#include "foundation/SignalManager.h"
#include "records/Envelope.h"

#include <memory>
#include <string>

// What the request layer tells of its work.

namespace ZVK {

class BaseZvkRequest;
struct Exchange;

using Response = std::shared_ptr<HttpRequest::BaseResponse>;

struct ConnectionStartSignal : ISignal {
    explicit ConnectionStartSignal(const BaseZvkRequest* request) : Request(request) {}
    const BaseZvkRequest* Request;  // lives as long as the application
};
struct ConnectionRetrySignal : ConnectionStartSignal {
    using ConnectionStartSignal::ConnectionStartSignal;
};
struct ConnectionEndSignal : ISignal {
    explicit ConnectionEndSignal(const BaseZvkRequest* request) : Request(request) {}
    const BaseZvkRequest* Request;
};

// A successful reply, before its caller has it. Listeners read attachments from any reply.
struct ResponseReceivedSignal : ISignal {
    explicit ResponseReceivedSignal(ZVK::Response response) : Response(std::move(response)) {}
    template <class T>
    std::shared_ptr<T> Is() const {
        return std::dynamic_pointer_cast<T>(Response);
    }
    ZVK::Response Response;
};

// A refusal that has no popup or signal of its own, of a call that somebody waits for.
struct RequestFailedSignal : ISignal {
    int64_t Status = 0, ErrorCode = 0;
    std::string Message;
    std::string Endpoint;
};

// Nothing came back, or too many refusals of what the start needs. The retry manager offers to send it again.
struct TimeoutSignal : ISignal {
    bool IsRetryMax = false;  // it has been offered often enough
    BaseZvkRequest* ZvkRequest = nullptr;
    std::shared_ptr<Exchange> Content;
};

}  // namespace ZVK
