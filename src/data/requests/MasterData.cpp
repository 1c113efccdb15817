#include "data/requests/MasterData.h"

#include "engine/Settings.h"
#include "foundation/StartupSignals.h"

#include <algorithm>

namespace ZVK {

namespace {
constexpr const char* listKey = "mdvlist";
const std::string versionPrefix = "mdv_", rowsPrefix = "md_";
}  // namespace

void MasterDataStorageManager::Initialize() {
    LoadVersions();
    _signalManager->Subscribe<GameValidationDoneSignal>(this, &MasterDataStorageManager::LoadServerMasterDataVersions);
    _signalManager->Subscribe<AllLoadDoneSignal>(this, &MasterDataStorageManager::SaveToStorage);
}

void MasterDataStorageManager::LoadVersions() {
    std::string names = _settings->GetText(listKey);
    for (size_t from = 0; from < names.size();) {
        size_t to = std::min(names.find(',', from), names.size());
        std::string name = names.substr(from, to - from);
        if (!name.empty()) _versions.push_back({name, _settings->GetText(versionPrefix + name)});
        from = to + 1;
    }
}

MasterDataVersionData* MasterDataStorageManager::Find(const std::string& collection) {
    auto found = std::find_if(_versions.begin(), _versions.end(),
                              [&](const auto& version) { return version.CollectionName == collection; });
    return found == _versions.end() ? nullptr : &*found;
}

VersionStatus MasterDataStorageManager::GetVersionStatus(const std::string& collection) const {
    auto version = const_cast<MasterDataStorageManager*>(this)->Find(collection);
    return version ? version->Status : VersionStatus::None;
}

std::shared_ptr<void> MasterDataStorageManager::GetMasterData(const std::string& collection) const {
    auto found = _storedMasterData.find(collection);
    return found == _storedMasterData.end() ? nullptr : found->second;
}

void MasterDataStorageManager::UpdateVersionToLatest(const std::string& collection, std::shared_ptr<void> rows) {
    MasterDataVersionData* version = Find(collection);
    if (!version) return;
    version->Version = version->LatestVersion;
    version->Status = VersionStatus::Updated;
    version->SaveToStorage = true;
    _storedMasterData[collection] = std::move(rows);
}

// ---- The server's versions

void MasterDataStorageManager::LoadServerMasterDataVersions() {
    _masterDataVersRequest.Send({this, [this](std::shared_ptr<GetMasterDataVersionsResponse> reply) {
                                     if (reply->IsSuccess)
                                         TakeVersions(*reply);
                                     else
                                         _signalManager->Fire(MasterDataVersionCheckFailedSignal());
                                 }});
}

void MasterDataStorageManager::TakeVersions(const GetMasterDataVersionsResponse& reply) {
    for (const Shared::MasterDataVersionModel& latest : reply.Versions) {
        MasterDataVersionData* version = Find(latest.CollectionName);
        if (!version) {
            _versions.push_back({latest.CollectionName, "", VersionStatus::Outdated, latest.Version});
            continue;
        }
        std::shared_ptr<void> rows = LoadStoredMasterData(latest.CollectionName);
        bool isSame = !latest.Version.empty() && latest.Version == version->Version;
        version->LatestVersion = latest.Version;
        version->Status = !rows    ? VersionStatus::LocalDataNotFound
                          : isSame ? VersionStatus::Updated
                                   : VersionStatus::Outdated;
        if (rows) _storedMasterData[latest.CollectionName] = rows;
    }
    MasterDataVersionCheckedSignal checked;
    checked.Versions = _versions;
    _signalManager->Fire(checked);
}

// ---- The copies on the device

std::shared_ptr<void> MasterDataStorageManager::LoadStoredMasterData(const std::string& collection) const {
    auto form = _forms.find(collection);
    std::string text = _settings->GetText(rowsPrefix + collection);
    return form == _forms.end() || text.empty() ? nullptr : form->second.Read(text);
}

// Versions before rows, and all in one flush: a version never stands on the disk without its rows.
void MasterDataStorageManager::SaveToStorage() {
    std::string names;
    for (const MasterDataVersionData& version : _versions) {
        if (version.SaveToStorage) _settings->SetText(versionPrefix + version.CollectionName, version.Version);
        if (!version.CollectionName.empty()) names += (names.empty() ? "" : ",") + version.CollectionName;
    }
    if (!names.empty()) _settings->SetText(listKey, names);
    for (const auto& [collection, rows] : _storedMasterData) {
        MasterDataVersionData* version = Find(collection);
        auto form = _forms.find(collection);
        if (version && version->SaveToStorage && form != _forms.end())
            _settings->SetText(rowsPrefix + collection, form->second.Write(rows.get()));
    }
    _settings->Flush();
}

}  // namespace ZVK
