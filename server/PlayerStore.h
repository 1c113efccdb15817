#pragma once

#include "records/Player.h"
#include "server/Ledger.h"

#include <memory>
#include <optional>
#include <string>

struct sqlite3;

namespace Server {

// Who may say that he is somebody. Neither password nor token stands here itself.
struct Identity {
    std::string Email, Subject, Salt, Password;
};

// Of the records in the file; docs/add-a-screen.md says when to raise it, and a test when that was forgotten.
constexpr int RecordVersion = 2;
constexpr const char* FieldDigest = "60ab6172";  // of the names and types of all fields

// The players, their accounts, and replies that may not have reached their client, in SQLite. What is written between
// `Begin` and `Commit` is kept whole or not at all.
class PlayerStore {
public:
    // Nothing is kept without a folder. Where a power cut may cost the last minutes, nobody waits for the disk.
    explicit PlayerStore(const std::string& folder, bool mayLoseMinutes = false);

    void Begin() { Run("BEGIN"); }
    void Commit() { Run("COMMIT"); }
    void Cancel();

    std::shared_ptr<ZVK::Shared::PlayerDataModel> Load(const std::string& playerId);
    void Save(const ZVK::Shared::PlayerDataModel& player);
    std::shared_ptr<Ledger> LoadLedger(const std::string& playerId);
    void SaveLedger(const std::string& playerId, const Ledger& ledger);
    std::string NewPlayerId();
    std::function<std::string()> NewId;  // instead, for tests
    // The ids of all who play here and have this in their name, whatever its case.
    std::vector<std::string> PlayersNamed(const std::string& part = "");

    // Which player belongs to an account of an outside service. Empty when none does.
    std::string PlayerOf(const std::string& account);
    void Bind(const std::string& account, const std::string& playerId);
    void Unbind(const std::string& account);

    // The account service's. False when the address is taken.
    bool AddIdentity(const Identity& identity);
    std::optional<Identity> FindIdentity(const std::string& email);
    // With the token that it renews, if it does: that one counts until this one is used, since the answer may be lost.
    void KeepToken(const std::string& digest, const std::string& email, int64_t until, const std::string& old = {});
    // Whose token it is.
    std::optional<Identity> UseToken(const std::string& digest, Engine::DateTime now);
    void DropToken(const std::string& digest);

    // What all players together have reached of a goal.
    int32_t CommunityPoints(const std::string& eventId, const std::string& itemId);
    void AddCommunityPoints(const std::string& eventId, const std::string& itemId, int32_t points);

    // What a device's call was answered, for whoever asks again because the answer was lost. It is kept for a week.
    std::optional<std::string> KeptReply(const std::string& device, const std::string& call);
    void KeepReply(const std::string& device, const std::string& call, const std::string& reply, Engine::DateTime now);

    // Skills or buffs that were uploaded; empty when there are none.
    std::string Definitions(const std::string& kind);
    void KeepDefinitions(const std::string& kind, const std::string& record);

private:
    using Values = std::vector<std::string>;
    void CheckVersion(const std::string& folder);
    void Run(const std::string& sql);
    std::vector<Values> Rows(const std::string& sql, const Values& values, int columns);
    // The first row, when columns are asked for and there is one.
    std::optional<Values> Query(const std::string& sql, const Values& values, int columns = 0);

    std::shared_ptr<sqlite3> _database;
};

}  // namespace Server
