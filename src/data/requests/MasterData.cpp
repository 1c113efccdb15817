#include "data/requests/MasterData.h"

#include "engine/Json.h"
#include "engine/Settings.h"
#include "foundation/ClientIdentity.h"
#include "foundation/StartupSignals.h"

#include <algorithm>

namespace ZVK {

namespace {
constexpr const char *listKey = "mdvlist", *clientKey = "mdvclient";
const std::string versionPrefix = "mdv_", rowsPrefix = "md_";
}  // namespace

void MasterDataStorageManager::Initialize() {
    LoadVersions();
    _signalManager->Subscribe<GameValidationDoneSignal>(this, &MasterDataStorageManager::LoadServerMasterDataVersions);
    _signalManager->Subscribe<AllLoadDoneSignal>(this, &MasterDataStorageManager::SaveToStorage);
}

MasterDataVersionData* MasterDataStorageManager::Find(const std::string& collection) {
    auto found = std::find_if(
        _versions.begin(), _versions.end(), [&](const auto& version) { return version.CollectionName == collection; });
    return found == _versions.end() ? nullptr : &*found;
}

VersionStatus MasterDataStorageManager::GetVersionStatus(const std::string& collection) const {
    auto version = const_cast<MasterDataStorageManager*>(this)->Find(collection);
    return version ? version->Status : VersionStatus::None;
}

// ---- The server's versions

void MasterDataStorageManager::LoadServerMasterDataVersions() {
    _masterDataVersRequest(On([this](std::shared_ptr<GetMasterDataVersionsResponse> reply) {
        if (reply->IsSuccess)
            TakeVersions(*reply);
        else
            _signalManager->Fire(MasterDataVersionCheckFailedSignal());
    }));
}

void MasterDataStorageManager::TakeVersions(const GetMasterDataVersionsResponse& reply) {
    using enum VersionStatus;
    // Copies that another client has kept lack all that it didn't know.
    if (_settings->GetText(clientKey) != _identity->SaltedClientVersion) {
        for (MasterDataVersionData& version : _versions)
            _settings->SetText(versionPrefix + version.CollectionName, version.Version = "");
        _settings->SetText(clientKey, _identity->SaltedClientVersion);
    }
    for (const auto& [collection, latest] : reply.Versions) {
        MasterDataVersionData* version = Find(collection);
        if (!version) {
            _versions.push_back({collection, "", latest, Outdated});
            continue;
        }
        bool isCurrent = !latest.empty() && latest == version->Version;
        version->LatestVersion = latest;
        version->Status = _settings->GetText(rowsPrefix + collection).empty() ? LocalDataNotFound
                          : isCurrent                                         ? Updated
                                                                              : Outdated;
    }
    MasterDataVersionCheckedSignal checked;
    checked.Versions = _versions;
    _signalManager->Fire(checked);
}

// ---- The copies on the device

void MasterDataStorageManager::LoadVersions() {
    for (const std::string& name : _settings->GetList(listKey))
        _versions.push_back({name, _settings->GetText(versionPrefix + name)});
}

bool MasterDataStorageManager::GetMasterData(const std::string& collection, const FieldType& type, void* rows) {
    MasterDataVersionData* version = Find(collection);
    if (!version || version->Status != VersionStatus::Updated) return false;
    bool isWhole = true;
    JsonReading how{.Warn = [&isWhole](std::string_view) { isWhole = false; }};
    if (ReadJson(_settings->GetText(rowsPrefix + collection), type, rows, how) && isWhole && type.Count(rows) > 0)
        return true;
    version->Status = VersionStatus::LocalDataNotFound;
    return false;
}

void MasterDataStorageManager::UpdateVersionToLatest(
    const std::string& collection, const FieldType& type, const void* rows) {
    MasterDataVersionData* version = Find(collection);
    if (!version) return;
    version->Version = version->LatestVersion;
    version->Status = VersionStatus::Updated;
    _settings->SetText(versionPrefix + collection, version->Version);
    _settings->SetText(rowsPrefix + collection, WriteJson(type, rows, TypeNames::Always));
}

// Versions and rows reach the disk in one flush: never one without the other.
void MasterDataStorageManager::SaveToStorage() {
    std::string names;
    for (const MasterDataVersionData& version : _versions)
        if (!version.CollectionName.empty()) names += (names.empty() ? "" : ",") + version.CollectionName;
    if (!names.empty()) _settings->SetText(listKey, names);
    _settings->Flush();
}

}  // namespace ZVK
