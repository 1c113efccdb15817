#include "data/requests/Endpoint.h"

#include "data/requests/HttpRequestWorker.h"
#include "engine/Device.h"
#include "engine/Digest.h"
#include "engine/Input.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "foundation/ClientIdentity.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "records/UrlPresets.h"

#include <random>

namespace ZVK {

namespace {

// The server's codes that have an effect of their own.
enum : int64_t {
    PlayerNotFound = 10003,
    Silent = 10006,
    ClientOld = 10007,
    ServerOld = 10008,
    ClientOldToo = 10013,
    Maintenance = 10014,
    InvalidBattle = 10015,
    PlayerNotActive = 10112,
    InvalidDevice = 10118,
};

// Whether asking again can't help.
bool IsFinal(int64_t code) {
    for (int64_t final :
        {PlayerNotFound, ClientOld, ServerOld, ClientOldToo, Maintenance, PlayerNotActive, InvalidDevice})
        if (code == final) return true;
    return false;
}

int RandomNumber() {
    static std::minstd_rand random{std::random_device()()};
    return std::uniform_int_distribution(1000, 9998)(random);
}

}  // namespace

BaseZvkRequest::BaseZvkRequest(const char* name, Method method, Mark marks, const FieldType& message,
    const RecordInfo& reply)
    : _name(name), _method(method), _marks(marks), _message(message), _reply(reply) {}

std::string BaseZvkRequest::ApiUri() const {
    return _marks & Status ? _urls->GetServerStatusUrl(_name) : _urls->GetUrl(_name);
}

// ---- Sending

void BaseZvkRequest::Send(const void* message, Answer<BaseResponse> done) {
    if (_isRequesting) return Log::Warning("[Http Request] {} is busy", _name);
    _isRequesting = true;
    _signalManager->Fire(ConnectionStartSignal(this));
    auto exchange = std::make_shared<Exchange>();
    exchange->CallId = RandomId();
    exchange->Text = WriteJson(_message, message);
    if (_method == GET) {
        auto queries = *ReadJson<Dictionary<std::string, std::string>>(exchange->Text);
        queries["client-type"] = "android";
        queries["client-version"] = _identity->SaltedClientVersion;
        exchange->Text = WriteForm(queries);
    }
    exchange->Done = std::move(done);
    InternalSend(exchange);
}

void BaseZvkRequest::Retry(const std::shared_ptr<Exchange>& exchange) {
    InternalSend(exchange);
    _signalManager->Fire(ConnectionRetrySignal(this));
}

void BaseZvkRequest::InternalSend(const std::shared_ptr<Exchange>& exchange) {
    Engine::HttpRequest request{.Url = ApiUri(), .Timeout = _marks & Initial ? 15 : 10};
    if (_method == POST) {
        Sign(exchange->Text);
        request.Method = "POST";
        request.Body = exchange->Text;
    } else {
        request.Url += "?" + exchange->Text;
    }
    request.Headers = _worker->Headers;
    if (_method == POST) request.Headers["X-Quarn-Call-Id"] = exchange->CallId;
    _worker->AddAndSend(std::move(request),
        {this, [this, exchange](std::shared_ptr<const HttpReply> reply) { OnReply(exchange, *reply); }});
}

void BaseZvkRequest::Sign(const std::string& body) {
    auto& headers = _worker->Headers;
    headers["X-Quarn-Token"] = ToHex(Sha256(body));
    headers["X-Quarn-Request-Id"] =
        ToHex(Sha256(_clock->UtcNow().ToText() + ApiUri() + std::to_string(RandomNumber())));
    headers["X-Client-Version"] = _identity->SaltedClientVersion;
    headers["X-Server-Version"] = std::to_string(_identity->ServerVersion);
    headers["X-Client-Type"] = "android";
    headers["X-DeviceId"] = _device->Id();
    headers["X-Country"] = _identity->Country;
}

// ---- What comes back

void BaseZvkRequest::OnReply(const std::shared_ptr<Exchange>& exchange, const HttpReply& reply) {
    // However the caller takes it, the exchange ends.
    struct End {
        BaseZvkRequest& Request;
        ~End() { Request._signalManager->Fire(ConnectionEndSignal(&Request)); }
    } end{*this};
    _isRequesting = false;
    Response response = ReadReply(reply);
    if (!response) return HandleTimeout(exchange);
    HandleResponse(response);
    if (_marks & Needed && !response->IsSuccess && !IsFinal(response->ErrorCode))
        HandleRefusal(exchange);
    else
        exchange->Done(response);
}

Response BaseZvkRequest::ReadReply(const HttpReply& reply) const {
    if (reply.Status == 0) return nullptr;
    JsonReading how{.Warn = [](std::string_view problem) { Log::Warning("Unable to parse json: {}", problem); }};
    std::string problem;
    std::shared_ptr<void> record = _reply.Create();
    bool isRead = ReadJson(reply.Body, *_reply.Type, record.get(), how, &problem);
    if (!isRead) record = _reply.Create();

    size_t envelope = _reply.OffsetOf(BaseResponse::Record());
    Response response(record, reinterpret_cast<BaseResponse*>(static_cast<char*>(record.get()) + envelope));
    response->StatusCode = reply.Status;
    response->IsSuccess = isRead && reply.Status == 200;
    if (isRead) return response;
    response->ErrorDesc = reply.Status == 500 ? "Internal Server Error" : "Empty Response";
    if (reply.Body.empty())
        Log::Warning("Empty Response for: {}", _name);
    else if (!problem.empty())
        Log::Warning("Unable to parse response: {}", reply.Body.substr(0, 200));
    // The server may have done what was asked; with another status it refused.
    return reply.Status == 200 || reply.Status == 502 || reply.Status == 504 ? nullptr : response;
}

bool HasPopupOfItsOwn(const BaseResponse& refusal) {
    switch (refusal.ErrorCode) {
        case ClientOld:
        case ClientOldToo:
        case ServerOld:
        case Maintenance:
        case InvalidBattle:
        case PlayerNotActive:
        case InvalidDevice: return true;
        case Silent:
        case 21001:
        case 21002:
        case 21003: return false;
        default: return refusal.StatusCode == 500;
    }
}

void BaseZvkRequest::HandleResponse(const Response& response) {
    if (response->IsSuccess) return _signalManager->Fire(ResponseReceivedSignal(response));
    Log::Warning("Failed to get API {}({}). [{}] Message: {}", ApiUri(), response->StatusCode, response->ErrorCode,
        response->ErrorDesc);
    Callback<> quit{_lifecycle.get(), &Lifecycle::Quit};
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
        case InvalidBattle:
            _signalManager->Fire(ShowPopupSignal("popup.invalid_battle_result", {}, {_device.get(), &Device::Restart}));
            break;
        case PlayerNotActive:
            _signalManager->Fire(ShowChoicePopupSignal("popup.playerdata_notactive", {}, quit,
                {this, [this] { _device->OpenUrl(_externalUrls->GetUrl("Discord")); }}));
            break;
        case InvalidDevice: _signalManager->Fire(ShowPopupSignal("popup.invalid_device", {}, quit)); break;
        default:
            if (_marks & Needed) break;
            if (response->StatusCode == 500) {
                _signalManager->Fire(ShowPopupSignal("popup.internal_server_error", {}, quit));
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
    Log::Warning("Request Timeout: {}", _name);
    if (_marks & Background)
        _routines->Start(this, TryLater(exchange));
    else
        OfferRetry(exchange);
    _signalManager->Fire(AnrRequestTimeOutSignal(ApiUri()));
}

// ---- Trying again

void BaseZvkRequest::HandleRefusal(const std::shared_ptr<Exchange>& exchange) {
    if (exchange->Retries < 3)
        _routines->Start(this, TryLater(exchange));
    else
        OfferRetry(exchange);
}

Routine BaseZvkRequest::TryLater(std::shared_ptr<Exchange> exchange) {
    co_await RealSeconds(static_cast<float>(1 << exchange->Retries++));
    Retry(exchange);
}

void BaseZvkRequest::OfferRetry(const std::shared_ptr<Exchange>& exchange) {
    TimeoutSignal timeout;
    timeout.IsRetryMax = exchange->Offers++ >= (_marks & Initial ? 3 : 2);
    timeout.ZvkRequest = this;
    timeout.Content = exchange;
    _signalManager->Fire(timeout);
}

}  // namespace ZVK
