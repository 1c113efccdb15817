#include "data/requests/Endpoint.h"

#include "data/requests/HttpRequestWorker.h"
#include "data/requests/UnsentResult.h"
#include "engine/Device.h"
#include "engine/Digest.h"
#include "engine/Guard.h"
#include "engine/Json.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "foundation/ClientIdentity.h"
#include "foundation/EitherPopupSignal.h"
#include "foundation/StartupSignals.h"
#include "records/ErrorCodes.h"
#include "records/UrlPresets.h"

#include <algorithm>
#include <random>

namespace ZVK {

namespace {

// What the client does about a refusal, besides telling the caller.
enum class Reaction { Usual, None, AskForNewClient, AskForNewServer, TellOfMaintenance, Restart, QuitInactive, Quit };

struct Rule {
    int64_t Code;
    bool IsFinal;  // asking again can't help
    ZVK::Reaction Reaction;
};
constexpr Rule rules[] = {
    {ErrorCodes::PlayerNotFound, true, Reaction::Usual},
    {ErrorCodes::Silent, false, Reaction::None},
    {ErrorCodes::ClientOld, true, Reaction::AskForNewClient},
    {ErrorCodes::ServerOld, true, Reaction::AskForNewServer},
    {ErrorCodes::ClientOldToo, true, Reaction::AskForNewClient},
    {ErrorCodes::Maintenance, true, Reaction::TellOfMaintenance},
    {ErrorCodes::InvalidBattle, false, Reaction::Restart},
    {ErrorCodes::PlayerNotActive, true, Reaction::QuitInactive},
    {ErrorCodes::InvalidDevice, true, Reaction::Quit},
    {ErrorCodes::Silent2, false, Reaction::None},
    {ErrorCodes::Silent3, false, Reaction::None},
    {ErrorCodes::Silent4, false, Reaction::None},
};

Rule RuleFor(int64_t code) {
    auto found = std::ranges::find(rules, code, &Rule::Code);
    return found == std::end(rules) ? Rule{code, false, Reaction::Usual} : *found;
}

// Refusals of what the start needs are tried again so often before the player hears of them.
constexpr int PatientTries = 3;
constexpr int LongestDelay = 40;  // seconds; or an hour without a network would be followed by another

// What it refuses now it may do in a moment.
bool IsServerInTrouble(const BaseResponse& reply) {
    return !IsDecided(reply) && RuleFor(reply.ErrorCode).Reaction == Reaction::Usual;
}

int RandomNumber() {
    static std::minstd_rand random{std::random_device()()};
    return std::uniform_int_distribution(1000, 9998)(random);
}

}  // namespace

BaseZvkRequest::BaseZvkRequest(
    const char* name, Method method, Mark marks, const FieldType& message, const RecordInfo& reply)
    : _name(name), _method(method), _marks(marks), _message(message), _reply(reply) {}

std::string BaseZvkRequest::ApiUri() const {
    return _marks & Status ? _urls->GetServerStatusUrl(_name) : _urls->GetUrl(_name);
}

// ---- Sending

// What is sent again doesn't count.
bool BaseZvkRequest::IsRequesting() const {
    return std::ranges::any_of(_open, [this](const auto& exchange) {
        return exchange->IsUnderWay && exchange->Retries == 0 && !IsOfAnotherPlayer(*exchange);
    });
}

void BaseZvkRequest::Send(const void* message, Answer<BaseResponse> done) {
    auto exchange = std::make_shared<Exchange>();
    if (_method == POST) exchange->CallId = RandomId();
    exchange->Text = WriteJson(_message, message);
    if (_method == GET) {
        auto queries = *ReadJson<Dictionary<std::string, std::string>>(exchange->Text);
        queries["client-type"] = "android";
        queries["client-version"] = _identity->SaltedClientVersion;
        exchange->Text = WriteForm(queries);
    }
    exchange->PlayerId = PlayerIn(message);
    exchange->ComesAgain = _marks & Paid;
    exchange->Callers.push_back(std::move(done));
    if (Join(*exchange)) return;
    if (!IsBackground() && IsRequesting()) return Log::Warning("[Http Request] {} is busy", _name);
    _open.push_back(exchange);
    _worker->Unsent->Keep(*this, *exchange);
    if (IsAwaitedChange()) ++_worker->OpenChanges;
    _signalManager->Fire(ConnectionStartSignal(this));
    InternalSend(exchange);
}

std::string BaseZvkRequest::PlayerIn(const void* message) const {
    for (const FieldInfo& field : _message.Record().Fields)
        if (field.Name == "PlayerId" && field.Type->Kind == FieldKind::Text)
            return *reinterpret_cast<const std::string*>(static_cast<const char*>(message) + field.Offset);
    return {};
}

// Who asks for what is being tried already hears that answer. Or every look at a screen would begin another row of
// tries while the server is silent.
bool BaseZvkRequest::Join(const Exchange& exchange) {
    if (IsBackground() && _method == POST) return false;  // to do it twice is something else
    auto earlier = std::ranges::find_if(_open,
        [&](const auto& other) { return other->Text == exchange.Text && (IsBackground() || other->Retries > 0); });
    if (earlier == _open.end()) return false;
    (*earlier)->Callers.push_back(exchange.Callers.front());
    if (!(*earlier)->IsUnderWay) Retry(*earlier);
    return true;
}

void BaseZvkRequest::Retry(std::shared_ptr<Exchange> exchange) {
    if (IsOfAnotherPlayer(*exchange)) return void(std::erase(_open, exchange));
    InternalSend(exchange);
    _signalManager->Fire(ConnectionRetrySignal(this));
}

void BaseZvkRequest::InternalSend(const std::shared_ptr<Exchange>& exchange) {
    _routines->Stop(std::exchange(exchange->Waiting, {}));
    exchange->IsUnderWay = true;
    exchange->KnownChanges = _worker->ConfirmedChanges;
    Engine::HttpRequest request{.Url = ApiUri(), .Timeout = _marks & Initial ? 15 : 10};
    if (_method != GET) {
        Sign(exchange->Text);
        request.Method = "POST";
        request.Body = exchange->Text;
    } else {
        request.Url += "?" + exchange->Text;
    }
    request.Headers = _worker->Headers;
    if (!exchange->CallId.empty()) request.Headers["X-Quarn-Call-Id"] = exchange->CallId;
    _worker->AddAndSend(std::move(request),
        On([this, exchange](std::shared_ptr<const HttpReply> reply) { OnReply(exchange, *reply); }), IsBackground());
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
    exchange->IsUnderWay = false;
    if (IsOfAnotherPlayer(*exchange)) return void(std::erase(_open, exchange));
    Response response = ReadReply(reply);
    if (!response) return HandleTimeout(exchange, reply.Error);
    // A server in trouble is asked again in the background, and where an answer was lost: that it refuses this now
    // tells nothing of the first time. Taken for a no, it would be asked for anew, and done twice.
    bool isOpen = IsBackground() || (exchange->Offers > 0 && !(_marks & Needed));
    if (isOpen && IsServerInTrouble(*response)) {
        Log::Warning("{} was refused with status {}", _name, response->StatusCode);
        _signalManager->Fire(ErrorCreatedSignal(response->ErrorCode));
        return IsBackground() ? TryLater(exchange) : OfferRetry(exchange);
    }
    if (_method == POST && !(_marks & Seen) && response->IsSuccess) ++_worker->ConfirmedChanges;
    // What the player has done since isn't in it, and what he does this moment may be, and would count twice. Or he is
    // beginning anew, and then isn't the one who was asked about.
    bool isChanging = _worker->OpenChanges > 0, hasChanged = exchange->KnownChanges != _worker->ConfirmedChanges;
    bool isOutdated = response->IsSuccess ? _method == ASK && (isChanging || hasChanged)
                                          : isChanging && response->ErrorCode == ErrorCodes::PlayerNotActive;
    if (IsBackground() && isOutdated) {
        exchange->Waiting = _routines->Start(this, TryAfterChanges(exchange));
        return;
    }
    // The caller gets his answer, whatever becomes of those who only hear of it.
    Guard(_name, "HandleResponse", [&] { HandleResponse(response, exchange->ComesAgain); });
    if (_marks & Needed && !response->IsSuccess && !RuleFor(response->ErrorCode).IsFinal)
        return exchange->Retries < PatientTries ? TryLater(exchange) : OfferRetry(exchange);
    std::erase(_open, exchange);
    if (IsDecided(*response)) _worker->Unsent->Forget(*exchange);
    if (IsAwaitedChange()) --_worker->OpenChanges;
    for (const auto& caller : exchange->Callers) caller(response);
}

bool BaseZvkRequest::IsOfAnotherPlayer(const Exchange& exchange) const {
    const std::string& present = _identity->PlayerId;
    return IsBackground() && !exchange.PlayerId.empty() && !present.empty() && exchange.PlayerId != present;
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
    // Somebody on the way says so, also in JSON: the server may have done what was asked.
    bool isLost = (reply.Status == 502 || reply.Status == 504) && response->ErrorCode == 0;
    if (isRead && !isLost) return response;
    response->ErrorDesc = reply.Status == 500 ? "Internal Server Error" : "Empty Response";
    if (reply.Body.empty())
        Log::Warning("Empty Response for: {}", _name);
    else if (!problem.empty())
        Log::Warning("Unable to parse response: {}", reply.Body.substr(0, 200));
    return reply.Status == 200 || isLost ? nullptr : response;  // with another status it refused
}

bool IsDecided(const BaseResponse& reply) {
    if (reply.IsSuccess) return true;
    switch (RuleFor(reply.ErrorCode).Reaction) {
        case Reaction::AskForNewClient:
        case Reaction::AskForNewServer:
        case Reaction::TellOfMaintenance: return false;
        case Reaction::Usual:
        case Reaction::None: return reply.StatusCode < 500 && reply.ErrorCode != 0;
        default: return true;  // whatever the status
    }
}

bool HasPopupOfItsOwn(const BaseResponse& refusal, bool comesAgain) {
    Reaction reaction = RuleFor(refusal.ErrorCode).Reaction;
    return reaction == Reaction::Usual ? refusal.StatusCode == 500 && !comesAgain : reaction != Reaction::None;
}

void BaseZvkRequest::HandleResponse(const Response& response, bool comesAgain) {
    if (response->IsSuccess) return _signalManager->Fire(ResponseReceivedSignal(response));
    Log::Warning("Failed to get API {}({}). [{}] Message: {}", ApiUri(), response->StatusCode, response->ErrorCode,
        response->ErrorDesc);
    Callback<> quit{_lifecycle.get(), &Lifecycle::Quit};
    switch (RuleFor(response->ErrorCode).Reaction) {
        case Reaction::None: break;
        case Reaction::AskForNewClient: _signalManager->Fire(ClientOldSignal()); break;
        case Reaction::AskForNewServer: _signalManager->Fire(ServerOldSignal()); break;
        case Reaction::TellOfMaintenance:
            if (_worker->Unsent->IsKept())
                _signalManager->Fire(
                    UnderMaintenanceSignal("popup.maintenance_after_battle", MaintenancePopupType::Maintenance, {}));
            else
                _signalManager->Fire(UnderMaintenanceSignal(MaintenancePopupType::Maintenance, response->ErrorDesc));
            break;
        case Reaction::Restart:
            _signalManager->Fire(ShowPopupSignal("popup.invalid_battle_result", {}, {_device.get(), &Device::Restart}));
            break;
        case Reaction::QuitInactive: TellOfInactivePlayer(); break;
        case Reaction::Quit: _signalManager->Fire(ShowPopupSignal("popup.invalid_device", {}, quit)); break;
        case Reaction::Usual:
            if (_marks & (Needed | Background)) break;
            if (HasPopupOfItsOwn(*response, comesAgain)) {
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

// There is no way on from here: whoever asks for help comes back to the question.
void BaseZvkRequest::TellOfInactivePlayer() {
    ShowEitherPopupSignal question;
    question.StringGroupPath = "popup.playerdata_notactive";
    question.OkAction = {_lifecycle.get(), &Lifecycle::Quit};
    question.OnBack = On(&BaseZvkRequest::TellOfInactivePlayer);
    question.NoAction = On([this] {
        _device->OpenUrl(_externalUrls->GetUrl("Discord"));
        TellOfInactivePlayer();
    });
    _signalManager->Fire(question);
}

void BaseZvkRequest::HandleTimeout(const std::shared_ptr<Exchange>& exchange, const std::string& why) {
    Log::Warning("Request Timeout: {}", _name);
    if (!why.empty()) Log::Info("{} had no answer: {}", _name, why);
    IsBackground() ? TryLater(exchange) : OfferRetry(exchange);
    _signalManager->Fire(AnrRequestTimeOutSignal(ApiUri()));
}

// ---- Trying again

// Chance makes each delay up to half as long again: whom a server has refused together doesn't come back together.
void BaseZvkRequest::TryLater(const std::shared_ptr<Exchange>& exchange) {
    int delay = exchange->Retries < 6 ? 1 << exchange->Retries : LongestDelay;
    ++exchange->Retries;
    float longer = 1 + static_cast<float>(RandomNumber()) / 20'000;
    exchange->Waiting = _routines->Start(this, TryAfter(static_cast<float>(delay) * longer, exchange));
}

Routine BaseZvkRequest::TryAfter(float seconds, std::shared_ptr<Exchange> exchange) {
    co_await RealSeconds(seconds);
    Retry(exchange);
}

Routine BaseZvkRequest::TryAfterChanges(std::shared_ptr<Exchange> exchange) {
    const int* open = &_worker->OpenChanges;
    co_await Until([open] { return *open == 0; });
    Retry(exchange);
}

void BaseZvkRequest::OfferRetry(const std::shared_ptr<Exchange>& exchange) {
    std::erase(_open, exchange);
    TimeoutSignal timeout;
    timeout.IsRetryMax = exchange->Offers++ >= (_marks & Initial ? 3 : 2);
    if (timeout.IsRetryMax && exchange->ComesAgain) {  // a restart would lead back here
        if (IsAwaitedChange()) --_worker->OpenChanges;
        for (const auto& caller : exchange->Callers) caller(ReadReply({.Status = 503}));
        return;
    }
    timeout.ZvkRequest = this;
    timeout.Content = exchange;
    _signalManager->Fire(timeout);
}

}  // namespace ZVK
