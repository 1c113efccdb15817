#pragma once

#include "engine/Record.h"
#include "integrations/AppConfig.h"
#include "integrations/remote/RemoteDataImplementor.h"

namespace Engine {
class Content;
class Settings;
}  // namespace Engine

namespace QXT {

enum class RemoteDataVendor { Firebase, None };
ENUM_NAMES(RemoteDataVendor, Firebase, None)

struct RemoteDataConfig {
    bool enableCache = true;      // without a fetch, the stored copy counts
    float timeoutDuration = 2.0;  // seconds until the game goes on without one
    RemoteDataVendor vendorUsed = RemoteDataVendor::Firebase;
    RECORD(RemoteDataConfig, enableCache, timeoutDuration, vendorUsed)
};

// What the remote configuration says of the game as a whole, under the key "GameStatusConfig".
struct GameStatusConfig {
    bool IsMaintenance = false, IsForceUpdate = false;
    std::string LatestVersion;
    RECORD(GameStatusConfig, IsMaintenance, IsForceUpdate, LatestVersion)
};

// Fetches the remote configuration once in a run. Its handler gets it exactly once, at the latest when the time is up:
// then it is the copy that this very build has stored before, or nothing.
class RemoteDataManager : public Service {
public:
    void Init(Callback<const RemoteDataItem&> handler);  // further calls do nothing
    bool IsInitialized() const { return _isInitialized; }
    RemoteDataState State() const { return _integrator ? _integrator->State() : RemoteDataState::NotInitialized; }
    Event<RemoteDataState> OnStateChanged;

    const std::optional<RemoteDataItem>& GetRemoteData() const { return _item; }  // none before it has come
    void ClearCache();

    bool IsUnderMaintenance() const { return _status.IsMaintenance; }
    bool IsNewVersionAvailable() const;
    bool ShouldUpdateGame() const { return _status.IsForceUpdate && IsNewVersionAvailable(); }
    const std::string& GetLatestVersion() const { return _status.LatestVersion; }

private:
    void OnReceiveRemoteData(const RemoteDataItem& item);
    void Save(const RemoteDataItem& item);
    RemoteDataItem Load() const;  // empty when nothing usable is stored

    Inject<Content> _content;
    Inject<const AppConfig> _app;
    Inject<Settings> _settings;
    Container* _container = Container::Current();
    std::unique_ptr<RemoteDataImplementor> _integrator;
    RemoteDataConfig _config;
    GameStatusConfig _status;
    std::optional<RemoteDataItem> _item;
    Callback<const RemoteDataItem&> _handler;
    bool _isInitialized = false;
};

}  // namespace QXT
