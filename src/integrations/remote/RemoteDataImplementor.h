#pragma once

#include "engine/Event.h"
#include "engine/Http.h"
#include "engine/Record.h"
#include "engine/Routine.h"
#include "integrations/remote/RemoteDataItem.h"

namespace ZVK {
struct ServerUrlPreset;
}

namespace QXT {

using namespace Engine;

enum class RemoteDataState {
    NotInitialized,
    Initializing,
    InitializeFailed,
    FetchingData,
    FetchDataFailed,
    Timeout,  // nothing came in time; what comes later doesn't count any more
    DataReady,
};
ENUM_NAMES(
    RemoteDataState, NotInitialized, Initializing, InitializeFailed, FetchingData, FetchDataFailed, Timeout, DataReady)

// All values of an object as texts: what is none counts as its JSON. Nothing when it can't be read.
std::optional<RemoteDataItem::Data> ReadRemoteData(std::string_view json);

// A service that has the configuration. It delivers once: what it fetched, or nothing when the time is up. Derived
// classes report each step's end with the lower operations.
class RemoteDataImplementor : public Service {
public:
    void Init(float timeoutDuration, Callback<const RemoteDataItem&> onReceive);
    RemoteDataState State() const { return _state; }
    Event<RemoteDataState> OnStateChanged;

protected:
    virtual void InitSDK() = 0;
    virtual void FetchRemoteData() = 0;
    virtual RemoteDataItem::Data GetRemoteData() = 0;

    void InitializeSuccess();
    void InitializeFailed() { SetState(RemoteDataState::InitializeFailed); }
    void FetchDataSuccess();
    void FetchDataFailed() {
        if (_state != RemoteDataState::Timeout) SetState(RemoteDataState::FetchDataFailed);
    }

    Inject<RoutineRunner> _routines;

private:
    void SetState(RemoteDataState state);
    Routine WaitForTimeout(float seconds);

    RemoteDataState _state = RemoteDataState::NotInitialized;
    Callback<const RemoteDataItem&> _onReceive;
};

class FirebaseIntegrator;

// The app services' remote configuration: one address that gives all values as a JSON object.
class FirebaseRemoteDataImplementor : public RemoteDataImplementor {
protected:
    void InitSDK() override;
    void FetchRemoteData() override;
    RemoteDataItem::Data GetRemoteData() override { return _active; }

private:
    Routine WaitForSdk();
    Routine WaitForFetch();
    bool Activate();

    Inject<FirebaseIntegrator> _integrator;
    Inject<Http> _http;
    Inject<const ZVK::ServerUrlPreset> _urls;
    std::shared_ptr<const HttpReply> _fetched;
    RemoteDataItem::Data _active;
};

// For builds without such a service: takes as long, and has nothing.
class FakeRemoteDataImplementor : public RemoteDataImplementor {
protected:
    void InitSDK() override { _routines->Start(this, Pretend()); }
    void FetchRemoteData() override {}
    RemoteDataItem::Data GetRemoteData() override { return {}; }

private:
    Routine Pretend();
};

}  // namespace QXT
