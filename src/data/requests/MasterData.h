#pragma once

#include "data/records/SystemMessages.h"
#include "data/requests/Endpoint.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// The static tables of the game change rarely. The client keeps each with its version, asks once per start for the
// present versions, and downloads a table only when its own copy is missing or out of date.

namespace Engine {
class Settings;
}

namespace ZVK {

enum class VersionStatus { None, Unchecked, Updated, Outdated, LocalDataNotFound };

struct MasterDataVersionData {
    std::string CollectionName;
    std::string Version;  // of the copy that the client holds
    VersionStatus Status = VersionStatus::Unchecked;
    std::string LatestVersion;   // the server's, when the copy is out of date
    bool SaveToStorage = false;  // downloaded in this run
};

struct MasterDataVersionCheckedSignal : ISignal {
    std::vector<MasterDataVersionData> Versions;
};
struct MasterDataVersionCheckFailedSignal : ISignal {};

// How the rows of one collection are read and written, whatever they are.
struct TableForm {
    // Null unless all of it could be read.
    std::shared_ptr<void> (*Read)(std::string_view text);
    std::string (*Write)(const void* rows);
};

class MasterDataStorageManager : public Service, public IInitializable {
public:
    void Initialize() override;

    void Register(const std::string& collection, TableForm form) { _forms[collection] = form; }
    VersionStatus GetVersionStatus(const std::string& collection) const;
    std::shared_ptr<void> GetMasterData(const std::string& collection) const;
    // Takes rows that were just downloaded. A collection that the server doesn't version isn't kept.
    void UpdateVersionToLatest(const std::string& collection, std::shared_ptr<void> rows);

private:
    void LoadVersions();
    void LoadServerMasterDataVersions();
    void TakeVersions(const GetMasterDataVersionsResponse& reply);
    void SaveToStorage();
    MasterDataVersionData* Find(const std::string& collection);
    std::shared_ptr<void> LoadStoredMasterData(const std::string& collection) const;

    Endpoint<None, GetMasterDataVersionsResponse> _masterDataVersRequest{"MasterDataVersionRequest",
                                                                         "GetMasterDataVersions", GET, Patient};
    Inject<SignalManager> _signalManager;
    Inject<Settings> _settings;
    std::vector<MasterDataVersionData> _versions;
    std::map<std::string, std::shared_ptr<void>> _storedMasterData;
    std::map<std::string, TableForm> _forms;
};

// An endpoint that gives out a whole table: `Table<&GetCostResponse::Costs> _getCostRequest{"GetCostRequest",
// "GetCost", "game_cost"};`. A table that is up to date answers inside the call.
template <auto List>
class Table;
template <class Reply, class Rows, Rows Reply::*List>
class Table<List> {
public:
    Table(std::string className, std::string name, std::string collection)
        : _endpoint(std::move(className), std::move(name), GET, Initial | Patient), _collection(std::move(collection)) {
        _storage->Register(_collection, {&Read, &Write});
    }

    using Answer = Callback<std::shared_ptr<Reply>>;
    void Get(Answer done) {
        if (_storage->GetVersionStatus(_collection) != VersionStatus::Updated)
            return _endpoint.Send({&_endpoint, [this, done](std::shared_ptr<Reply> reply) {
                                       if (reply->IsSuccess)
                                           _storage->UpdateVersionToLatest(_collection,
                                                                           std::make_shared<Rows>((*reply).*List));
                                       done(reply);
                                   }});
        auto reply = std::make_shared<Reply>();
        reply->StatusCode = 200;
        if (auto rows = std::static_pointer_cast<Rows>(_storage->GetMasterData(_collection))) (*reply).*List = *rows;
        done(reply);
    }

private:
    static std::shared_ptr<void> Read(std::string_view text) {
        bool isWhole = true;
        auto rows = ReadJson<Rows>(text, {.Warn = [&isWhole](std::string_view) { isWhole = false; }});
        return isWhole ? rows : nullptr;
    }
    static std::string Write(const void* rows) { return WriteJson(*static_cast<const Rows*>(rows), TypeNames::Always); }

    Endpoint<None, Reply> _endpoint;
    std::string _collection;
    Inject<MasterDataStorageManager> _storage;
};

}  // namespace ZVK
