#pragma once

#include "data/requests/Endpoint.h"
#include "records/SystemMessages.h"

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
    std::string LatestVersion;
    VersionStatus Status = VersionStatus::Unchecked;
};

struct MasterDataVersionCheckedSignal : ISignal {
    std::vector<MasterDataVersionData> Versions;
};
struct MasterDataVersionCheckFailedSignal : ISignal {};

class MasterDataStorageManager : public Service, public IInitializable {
public:
    void Initialize() override;

    VersionStatus GetVersionStatus(const std::string& collection) const;
    // Reads the client's copy of the rows. False when it isn't up to date, can't be read whole, or is empty, as after
    // an answer by mistake.
    bool GetMasterData(const std::string& collection, const FieldType& type, void* rows);
    // Takes rows that were just downloaded. A collection that the server doesn't version isn't kept.
    void UpdateVersionToLatest(const std::string& collection, const FieldType& type, const void* rows);

private:
    void LoadVersions();
    void LoadServerMasterDataVersions();
    void TakeVersions(const GetMasterDataVersionsResponse& reply);
    void SaveToStorage();
    MasterDataVersionData* Find(const std::string& collection);

    Endpoint<None, GetMasterDataVersionsResponse> _masterDataVersRequest{"GetMasterDataVersions", GET, Needed};
    Inject<SignalManager> _signalManager;
    Inject<Settings> _settings;
    Inject<ClientIdentity> _identity;
    std::vector<MasterDataVersionData> _versions;
};

// An endpoint that gives out a whole table: the rows that the reply lists, kept under the collection's name.
//
//     Table<&GetCostResponse::Costs> GetCost{"GetCost", "game_cost"};
//
// One that is up to date answers inside the call.
template <auto Rows>
class Table;
template <class Reply, class List, List Reply::* Rows>
class Table<Rows> {
public:
    Table(const char* name, const char* collection);  // as that of an endpoint

    void operator()(Answer<Reply> done) {
        auto held = std::make_shared<Reply>();
        held->StatusCode = 200;
        if (_storage->GetMasterData(_collection, _type, &((*held).*Rows))) return done(held);
        _endpoint({&_endpoint, [this, done](std::shared_ptr<Reply> reply) {
                       if (reply->IsSuccess) _storage->UpdateVersionToLatest(_collection, _type, &((*reply).*Rows));
                       done(reply);
                   }});
    }

private:
    Endpoint<None, Reply> _endpoint;
    std::string _collection;
    const FieldType& _type;
    Inject<MasterDataStorageManager> _storage;
};

}  // namespace ZVK
