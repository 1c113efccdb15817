#pragma once

#include "data/requests/RequestSignals.h"
#include "engine/Http.h"
#include "engine/Json.h"

#include <memory>
#include <string>
#include <string_view>

// The actions of the game server. A request manager has one field for each, and the line says all about it:
//
//     Endpoint<HeroLevelUpMessage, HeroLevelUpResponse> _heroLevelUpRequest{"HeroLevelUpRequest", "HeroLevelUp", POST};
//     Endpoint<None, SystemCheckResponse> _systemCheckRequest{"SystemCheckRequest", "HealthCheck", GET, Initial};
//     Table<CostDataModel> …                                   see MasterData.h
//
// An endpoint carries one call at a time. One that comes meanwhile is dropped with a warning, and its caller never
// hears of it: whoever must not lose a call asks `IsRequesting` first.

namespace Engine {
class Device;
class Lifecycle;
}  // namespace Engine

namespace ZVK {

using namespace Engine;
using namespace HttpRequest;

struct ClientIdentity;
class HttpRequestWorker;
struct ServerUrlPreset;
struct ExternalUrlPreset;

enum class Method { GET, POST };
using enum Method;

// What else there is to say of an endpoint.
enum class Mark : unsigned {
    Plain = 0,
    Initial = 1,     // part of the start: 15 seconds instead of 10, and 3 tries more instead of 2
    Background = 2,  // the loading overlay doesn't count it
    Status = 4,      // asks the server of the game's status
    Patient = 8,     // whoever calls tries again by himself: only what is final is shown to the player
};
using enum Mark;
constexpr Mark operator|(Mark a, Mark b) {
    return static_cast<Mark>(static_cast<unsigned>(a) | static_cast<unsigned>(b));
}
constexpr bool operator&(Mark a, Mark b) { return (static_cast<unsigned>(a) & static_cast<unsigned>(b)) != 0; }

struct None {
    RECORD(None)
};

using Queries = Dictionary<std::string, std::string>;

// One call on its way, with everything that sending it again needs.
class Exchange {
public:
    BaseZvkRequest* Endpoint = nullptr;
    std::string Body;  // exactly as it is signed and sent
    ZVK::Queries Queries;
    Callback<Response> Done;
    int Retries = 0;

    void Retry();
};

// The part of an endpoint that is the same for all.
class BaseZvkRequest : public Owner {
public:
    const std::string& ClassName() const { return _className; }
    const std::string& Name() const { return _name; }
    bool IsRequesting() const { return _requesting; }
    bool IsBackground() const { return _marks & Background; }
    int MaxRetry() const { return _marks & Initial ? 3 : 2; }
    std::string ApiUri() const;
    // Whether a refusal with this code has a screen of its own, after which nothing goes on.
    static bool IsFinal(int64_t errorCode);

protected:
    // Makes the reply's record, filled from the text where there is one.
    using Reader = Response (*)(std::string_view text, const JsonReading& how);

    BaseZvkRequest(std::string className, std::string name, Method method, Mark marks, Reader read);
    void SendText(std::string body, Queries queries, Callback<Response> done);

private:
    friend class Exchange;
    void InternalSend(const std::shared_ptr<Exchange>& exchange);
    void Sign(const Exchange& exchange);
    void OnReply(const std::shared_ptr<Exchange>& exchange, const HttpReply& reply);
    Response ReadReply(const HttpReply& reply) const;
    void HandleResponse(const Response& response);
    void HandleTimeout(const std::shared_ptr<Exchange>& exchange);
    void ShowFinal(std::string popup, bool restarts = false);

    std::string _className, _name;
    Method _method;
    Mark _marks;
    Reader _read;
    bool _requesting = false;
    int _running = 0;  // a call sent again may run beside a new one

    Inject<HttpRequestWorker> _worker;
    Inject<ClientIdentity> _identity;
    Inject<const ServerUrlPreset> _urls;
    Inject<const ExternalUrlPreset> _externalUrls;
    Inject<SignalManager> _signalManager;
    Inject<Clock> _clock;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
};

template <class Message, class Reply>
class Endpoint : public BaseZvkRequest {
public:
    Endpoint(std::string className, std::string name, Method method = POST, Mark marks = Plain)
        : BaseZvkRequest(std::move(className), std::move(name), method, marks,
                         [](std::string_view text, const JsonReading& how) -> Response {
                             if (text.empty()) return std::make_shared<Reply>();
                             return ReadJson<Reply>(text, how);
                         }) {}

    using Answer = Callback<std::shared_ptr<Reply>>;
    // The answer comes once, also after a refusal; then its `IsSuccess` is false.
    void Send(const Message& body, Answer done) { SendText(WriteJson(body), {}, Typed(std::move(done))); }
    void Send(Queries queries, Answer done) { SendText({}, std::move(queries), Typed(std::move(done))); }
    void Send(Answer done) { Send(Queries(), std::move(done)); }

private:
    Callback<Response> Typed(Answer done) {
        return {this, [done](Response response) { done(std::static_pointer_cast<Reply>(response)); }};
    }
};

}  // namespace ZVK
