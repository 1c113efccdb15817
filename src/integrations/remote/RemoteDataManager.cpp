#include "integrations/remote/RemoteDataManager.h"

#include "engine/Log.h"
#include "integrations/Framework.h"

namespace QXT {

namespace {

constexpr char KEYWORD[] = "_RemoteData_Cache";

struct CacheItem {
    std::string key, value;
    RECORD(CacheItem, key, value)
};
struct CacheData {
    std::string version;  // of the build that wrote it
    std::vector<CacheItem> data;
    RECORD(CacheData, version, data)
};

}  // namespace

void RemoteDataManager::Init(Callback<const RemoteDataItem&> handler) {
    if (std::exchange(_isInitialized, true)) return;
    _handler = std::move(handler);
    _config = *LoadConfig<RemoteDataConfig>(*_content, "RemoteData");
    _status.LatestVersion = _app->version.buildVersion;
    Container::Scope scope(_container);
    if (_config.vendorUsed == RemoteDataVendor::Firebase)
        _integrator = std::make_unique<FirebaseRemoteDataImplementor>();
    else
        _integrator = std::make_unique<FakeRemoteDataImplementor>();
    _integrator->OnStateChanged.Add(On([this](RemoteDataState state) { OnStateChanged(state); }));
    _integrator->Init(_config.timeoutDuration, On(&RemoteDataManager::OnReceiveRemoteData));
}

void RemoteDataManager::OnReceiveRemoteData(const RemoteDataItem& item) {
    if (!item.IsEmpty()) Save(item);
    _item = item.IsEmpty() && _config.enableCache ? Load() : item;
    std::string status = _item->GetValue("GameStatusConfig");
    GameStatusConfig read = _status;  // a text that ends in the middle changes nothing
    if (!status.empty() && ReadJson(status, *GameStatusConfig::Record().Type, &read))
        _status = read;
    else if (!status.empty())
        Log::Warning("Cannot Parse JSON Object for Config : GameStatusConfig");
    _handler(*_item);
}

bool RemoteDataManager::IsNewVersionAvailable() const {
    return GameVersion::GetVersionCode(_status.LatestVersion) > GameVersion::GetVersionCode(_app->version.buildVersion);
}

void RemoteDataManager::Save(const RemoteDataItem& item) {
    CacheData copy{_app->version.buildVersion, {}};
    for (const auto& [key, value] : item.GetAll()) copy.data.push_back({key, value});
    _settings->SetText(KEYWORD, WriteJson(copy));
    _settings->Flush();
}

RemoteDataItem RemoteDataManager::Load() const {
    auto copy = ReadJson<CacheData>(_settings->GetText(KEYWORD));
    RemoteDataItem::Data data;
    if (copy && copy->version == _app->version.buildVersion)
        for (const CacheItem& item : copy->data) data[item.key] = item.value;
    return RemoteDataItem(std::move(data));
}

void RemoteDataManager::ClearCache() {
    _settings->Delete(KEYWORD);
    _settings->Flush();
}

}  // namespace QXT
