#include "data/requests/Endpoint.h"

#include "data/records/UrlPresets.h"
#include "data/requests/ClientIdentity.h"
#include "data/requests/HttpRequestWorker.h"
#include "engine/Device.h"
#include "engine/Digest.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"

#include <random>

namespace ZVK {

namespace {

// The server's codes that have an effect of their own.
enum : int64_t {
    Silent = 10006,
    ClientOld = 10007,
    ServerOld = 10008,
    ClientOldToo = 10013,
    Maintenance = 10014,
    InvalidBattle = 10015,
    PlayerNotActive = 10112,
    InvalidDevice = 10118,
};

int RandomNumber() {
    static std::minstd_rand random{std::random_device()()};
    return std::uniform_int_distribution(1000, 9998)(random);
}

}  // namespace

BaseZvkRequest::BaseZvkRequest(std::string className, std::string name, Method method, Mark marks, Reader read)
    : _className(std::move(className)), _name(std::move(name)), _method(method), _marks(marks), _read(read) {}

bool BaseZvkRequest::IsFinal(int64_t errorCode) {
    for (int64_t code : {ClientOld, ClientOldToo, ServerOld, Maintenance, PlayerNotActive, InvalidDevice})
        if (errorCode == code) return true;
    return false;
}

std::string BaseZvkRequest::ApiUri() const {
    return _marks & Status ? _urls->GetServerStatusUrl(_name) : _urls->GetUrl(_name);
}

void BaseZvkRequest::SendText(std::string body, Queries queries, Callback<Response> done) {
    if (_requesting) return Log::Warning("[Http Request] {} is busy", _className);
    _requesting = true;
    _signalManager->Fire(ConnectionStartSignal(this));
    auto exchange = std::make_shared<Exchange>();
    exchange->Endpoint = this;
    exchange->Body = std::move(body);
    exchange->Queries = std::move(queries);
    exchange->Done = std::move(done);
    InternalSend(exchange);
}

void Exchange::Retry() {
    ++Retries;
    // The worker keeps the exchange alive while it runs.
    Endpoint->InternalSend(std::make_shared<Exchange>(*this));
    Endpoint->_signalManager->Fire(ConnectionRetrySignal(Endpoint));
}

void BaseZvkRequest::InternalSend(const std::shared_ptr<Exchange>& exchange) {
    Engine::HttpRequest request{.Url = ApiUri(), .Timeout = _marks & Initial ? 15 : 10};
    if (_method == POST) {
        request.Method = "POST";
        request.Body = exchange->Body;
        Sign(*exchange);
    } else {
        Queries queries = exchange->Queries;
        queries["client-type"] = "android";
        queries["client-version"] = _identity->SaltedClientVersion;
        request.Url += "?" + WriteForm(queries);
    }
    request.Headers = _worker->Headers;
    _worker->AddAndSend(std::move(request), {this, [this, exchange](std::shared_ptr<const HttpReply> reply) {
                                                 OnReply(exchange, *reply);
                                             }});
}

void BaseZvkRequest::Sign(const Exchange& exchange) {
    auto& headers = _worker->Headers;
    headers["X-Quarn-Token"] = ToHex(Sha256(exchange.Body));
    headers["X-Quarn-Request-Id"] =
        ToHex(Sha256(_clock->UtcNow().ToText() + ApiUri() + std::to_string(RandomNumber())));
    headers["X-Client-Version"] = _identity->SaltedClientVersion;
    headers["X-Server-Version"] = std::to_string(_identity->ServerVersion);
    headers["X-Client-Type"] = "android";
    headers["X-DeviceId"] = _device->Id();
    headers["X-Country"] = _identity->Country;
}

void BaseZvkRequest::OnReply(const std::shared_ptr<Exchange>& exchange, const HttpReply& reply) {
    // However the caller takes it, the exchange ends.
    struct End {
        BaseZvkRequest& Request;
        ~End() { Request._signalManager->Fire(ConnectionEndSignal(&Request)); }
    } end{*this};
    _requesting = false;
    if (reply.Status == 0) return HandleTimeout(exchange);
    Response response = ReadReply(reply);
    HandleResponse(response);
    exchange->Done(response);
}

Response BaseZvkRequest::ReadReply(const HttpReply& reply) const {
    JsonReading how{.Warn = [](std::string_view problem) { Log::Warning("Unable to parse json: {}", problem); }};
    Response response = reply.Body.empty() ? nullptr : _read(reply.Body, how);
    if (reply.Body.empty()) Log::Warning("Empty Response for: {}", _className);
    if (response) {
        response->StatusCode = reply.Status;
        response->IsSuccess = reply.Status == 200;
        return response;
    }
    if (!reply.Body.empty()) Log::Warning("Unable to parse response: {}", reply.Body.substr(0, 200));
    response = _read({}, how);
    response->IsSuccess = false;
    response->StatusCode = reply.Status;
    response->ErrorDesc = reply.Status == 500 ? "Internal Server Error" : "Empty Response";
    return response;
}

void BaseZvkRequest::ShowFinal(std::string popup, bool restarts) {
    _signalManager->Fire(ShowPopupSignal(std::move(popup), {}, {this, [this, restarts] {
                                                                    if (restarts)
                                                                        _device->Restart();
                                                                    else
                                                                        _lifecycle->Quit();
                                                                }}));
}

void BaseZvkRequest::HandleResponse(const Response& response) {
    if (response->IsSuccess) return _signalManager->Fire(ResponseReceivedSignal(response));
    Log::Warning("Failed to get API {}({}). [{}] Message: {}", ApiUri(), response->StatusCode, response->ErrorCode,
                 response->ErrorDesc);
    switch (response->ErrorCode) {
        case Silent:
        case 21001:
        case 21002:
        case 21003: break;
        case ClientOld:
        case ClientOldToo: _signalManager->Fire(ClientOldSignal()); break;
        case ServerOld: _signalManager->Fire(ServerOldSignal()); break;
        case Maintenance:
            _signalManager->Fire(UnderMaintenanceSignal(MaintenancePopupType::Maintenance, response->ErrorDesc));
            break;
        case InvalidBattle: ShowFinal("popup.invalid_battle_result", true); break;
        case PlayerNotActive:
            _signalManager->Fire(
                ShowChoicePopupSignal("popup.playerdata_notactive", {}, {this, [this] { _lifecycle->Quit(); }},
                                      {this, [this] { _device->OpenUrl(_externalUrls->GetUrl("Discord")); }}));
            break;
        case InvalidDevice: ShowFinal("popup.invalid_device"); break;
        default:
            if (_marks & Patient) break;
            if (response->StatusCode == 500) {
                ShowFinal("popup.internal_server_error");
            } else {
                RequestFailedSignal failed;
                failed.Status = response->StatusCode;
                failed.ErrorCode = response->ErrorCode;
                failed.Message = response->ErrorDesc;
                failed.Endpoint = _name;
                _signalManager->Fire(failed);
            }
    }
    _signalManager->Fire(ErrorCreatedSignal(response->ErrorCode));
}

void BaseZvkRequest::HandleTimeout(const std::shared_ptr<Exchange>& exchange) {
    Log::Warning("Request Timeout: {}", _className);
    TimeoutSignal timeout;
    timeout.IsRetryMax = exchange->Retries >= MaxRetry();
    timeout.ZvkRequest = exchange;
    _signalManager->Fire(timeout);
    _signalManager->Fire(AnrRequestTimeOutSignal(ApiUri()));
}

}  // namespace ZVK
