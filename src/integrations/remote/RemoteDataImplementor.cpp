#include "integrations/remote/RemoteDataImplementor.h"

#include "engine/Json.h"
#include "integrations/FirebaseIntegrator.h"
#include "records/UrlPresets.h"

namespace QXT {

std::optional<RemoteDataItem::Data> ReadRemoteData(std::string_view json) {
    auto values = ReadJson<Dictionary<std::string, AnyValue>>(json);
    if (!values) return std::nullopt;
    RemoteDataItem::Data texts;
    for (const auto& [key, value] : *values) {
        auto text = ReadJson<std::string>(value.Json);
        texts[key] = text ? *text : value.Json;
    }
    return texts;
}

void RemoteDataImplementor::Init(float timeoutDuration, Callback<const RemoteDataItem&> onReceive) {
    _onReceive = std::move(onReceive);
    SetState(RemoteDataState::Initializing);
    InitSDK();
    _routines->Start(this, WaitForTimeout(timeoutDuration));
}

void RemoteDataImplementor::SetState(RemoteDataState state) {
    _state = state;
    OnStateChanged(state);
}

void RemoteDataImplementor::InitializeSuccess() {
    if (_state == RemoteDataState::Timeout) return;
    SetState(RemoteDataState::FetchingData);
    FetchRemoteData();
}

void RemoteDataImplementor::FetchDataSuccess() {
    if (_state == RemoteDataState::Timeout) return;
    SetState(RemoteDataState::DataReady);
    _onReceive(RemoteDataItem(GetRemoteData()));
}

Routine RemoteDataImplementor::WaitForTimeout(float seconds) {
    co_await RealSeconds(seconds);
    if (_state == RemoteDataState::DataReady) co_return;
    SetState(RemoteDataState::Timeout);
    _onReceive(RemoteDataItem());
}

void FirebaseRemoteDataImplementor::InitSDK() {
    _integrator->Init();
    _routines->Start(this, WaitForSdk());
}

Routine FirebaseRemoteDataImplementor::WaitForSdk() {
    co_await Until([this] { return _integrator->IsReady(); });
    InitializeSuccess();
}

void FirebaseRemoteDataImplementor::FetchRemoteData() {
    _fetched = _http->Send(
        {.Url = _urls->RemoteConfigUrl + "?project=" + EscapeUrl(_integrator->Config().projectID), .Timeout = 10});
    _routines->Start(this, WaitForFetch());
}

Routine FirebaseRemoteDataImplementor::WaitForFetch() {
    co_await Until([this] { return _fetched->IsDone; });
    bool isActive = Activate();
    isActive ? FetchDataSuccess() : FetchDataFailed();
}

// Fetched values count only when all of them could be read.
bool FirebaseRemoteDataImplementor::Activate() {
    auto reply = std::exchange(_fetched, nullptr);
    auto values = reply->Status == 200 ? ReadRemoteData(reply->Body) : std::nullopt;
    if (values) _active = std::move(*values);
    return values.has_value();
}

Routine FakeRemoteDataImplementor::Pretend() {
    co_await RealSeconds(0.2f);
    InitializeSuccess();
    co_await RealSeconds(0.3f);
    FetchDataSuccess();
}

}  // namespace QXT
