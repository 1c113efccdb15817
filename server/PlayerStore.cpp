#include "server/PlayerStore.h"

#include "engine/Format.h"
#include "engine/Json.h"

#include <filesystem>
#include <random>
#include <sqlite3.h>
#include <stdexcept>

namespace Server {

PlayerStore::PlayerStore(const std::string& folder, bool mayLoseMinutes) {
    if (!folder.empty()) std::filesystem::create_directories(folder);
    sqlite3* database = nullptr;
    int result = sqlite3_open(folder.empty() ? ":memory:" : (folder + "/players.db").c_str(), &database);
    _database = {database, sqlite3_close};
    if (result != SQLITE_OK)
        throw std::runtime_error(std::string("The players' database: ") + sqlite3_errmsg(database));
    Run("PRAGMA journal_mode = WAL");
    std::string state = Query("PRAGMA integrity_check(1)", {}, 1).value().front();
    if (state != "ok") throw std::runtime_error("The players' database is damaged: " + state);
    CheckVersion(folder);
    if (mayLoseMinutes) Run("PRAGMA synchronous = OFF");
    Run("CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, record TEXT NOT NULL)");
    Run("CREATE TABLE IF NOT EXISTS ledgers (player TEXT PRIMARY KEY, record TEXT NOT NULL)");
    Run("CREATE TABLE IF NOT EXISTS accounts (account TEXT PRIMARY KEY, player TEXT NOT NULL)");
    Run("CREATE TABLE IF NOT EXISTS identities (email TEXT PRIMARY KEY, subject TEXT, salt TEXT, password TEXT)");
    Run("CREATE TABLE IF NOT EXISTS tokens (digest TEXT PRIMARY KEY, email TEXT, until INTEGER)");
    Run("CREATE TABLE IF NOT EXISTS renewals (digest TEXT PRIMARY KEY, old TEXT)");  // of tokens
    Run("CREATE TABLE IF NOT EXISTS community (event TEXT, item TEXT, points TEXT, PRIMARY KEY (event, item))");
    Run("CREATE TABLE IF NOT EXISTS definitions (kind TEXT PRIMARY KEY, record TEXT NOT NULL)");
    Run("DROP TABLE IF EXISTS replies");  // of older servers; nobody asks for them any more
    Run("CREATE TABLE IF NOT EXISTS kept_replies (device TEXT, call TEXT, at INTEGER, body TEXT, "
        "PRIMARY KEY (device, call))");
    Run("CREATE INDEX IF NOT EXISTS kept_replies_at ON kept_replies (at)");
    // A text that is spoilt is still a text to SQLite.
    auto spoilt = Query(
        "SELECT id FROM players WHERE NOT json_valid(record) OR json_extract(record, '$.PlayerId') IS NOT id UNION ALL "
        "SELECT player FROM ledgers WHERE NOT json_valid(record)",
        {}, 1);
    if (spoilt) throw std::runtime_error("The players' database is damaged: player " + spoilt->front());
}

// What a server doesn't know is gone from a record as soon as it has written it.
void PlayerStore::CheckVersion(const std::string& folder) {
    const int version = std::stoi(Query("PRAGMA user_version", {}, 1).value().front());
    if (version > RecordVersion)
        throw std::runtime_error(Engine::Format(
            "The players come from a newer version of the game: update it, or move their folder away to begin anew. If "
            "players-version-{}.db lies there, you can go on from it: put it into a new folder as players.db",
            RecordVersion));
    if (version == RecordVersion) return;
    if (Query("SELECT 1 FROM sqlite_master", {}, 1)) {  // it isn't a new file
        std::string copy = folder + "/players-version-" + std::to_string(version) + ".db";
        std::filesystem::remove(copy);  // a full disk may have cut it short
        Query("VACUUM INTO ?", {copy});
    }
    Run("PRAGMA user_version = " + std::to_string(RecordVersion));
}

void PlayerStore::Run(const std::string& sql) {
    if (sqlite3_exec(_database.get(), sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw std::runtime_error(sql + ": " + sqlite3_errmsg(_database.get()));
}

// When the disk is full SQLite has done so itself.
void PlayerStore::Cancel() {
    if (!sqlite3_get_autocommit(_database.get())) Run("ROLLBACK");
}

std::vector<PlayerStore::Values> PlayerStore::Rows(const std::string& sql, const Values& values, int columns) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(_database.get(), sql.c_str(), -1, &statement, nullptr) != SQLITE_OK)
        throw std::runtime_error(sql + ": " + sqlite3_errmsg(_database.get()));
    std::shared_ptr<sqlite3_stmt> guard(statement, sqlite3_finalize);
    for (size_t i = 0; i < values.size(); ++i)
        sqlite3_bind_text(
            statement, static_cast<int>(i) + 1, values[i].data(), static_cast<int>(values[i].size()), SQLITE_STATIC);
    std::vector<Values> rows;
    int result;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
        Values& row = rows.emplace_back();
        for (int i = 0; i < columns; ++i)
            row.emplace_back(reinterpret_cast<const char*>(sqlite3_column_text(statement, i)),
                static_cast<size_t>(sqlite3_column_bytes(statement, i)));
    }
    if (result != SQLITE_DONE) throw std::runtime_error(sql + ": " + sqlite3_errmsg(_database.get()));
    return rows;
}

std::optional<PlayerStore::Values> PlayerStore::Query(const std::string& sql, const Values& values, int columns) {
    auto rows = Rows(sql, values, columns);
    return rows.empty() ? std::nullopt : std::optional(rows.front());
}

std::shared_ptr<ZVK::Shared::PlayerDataModel> PlayerStore::Load(const std::string& playerId) {
    auto row = Query("SELECT record FROM players WHERE id = ?", {playerId}, 1);
    return row ? Engine::ReadJson<ZVK::Shared::PlayerDataModel>(row->front()) : nullptr;
}

void PlayerStore::Save(const ZVK::Shared::PlayerDataModel& player) {
    Query("INSERT OR REPLACE INTO players VALUES (?, ?)", {player.PlayerId, Engine::WriteJson(player)});
}

std::shared_ptr<Ledger> PlayerStore::LoadLedger(const std::string& playerId) {
    auto row = Query("SELECT record FROM ledgers WHERE player = ?", {playerId}, 1);
    return row ? Engine::ReadJson<Ledger>(row->front()) : std::make_shared<Ledger>();
}

void PlayerStore::SaveLedger(const std::string& playerId, const Ledger& ledger) {
    Query("INSERT OR REPLACE INTO ledgers VALUES (?, ?)", {playerId, Engine::WriteJson(ledger)});
}

std::string PlayerStore::NewPlayerId() {
    if (NewId) return NewId();
    static constexpr char letters[] = "0123456789abcdef";
    std::random_device random;
    std::string id;
    while (id.size() < 24) id += letters[random() % 16];
    return id;
}

std::vector<std::string> PlayerStore::PlayersNamed(const std::string& part) {
    std::vector<std::string> ids;
    for (Values& row : Rows("SELECT id FROM players WHERE json_extract(record, '$.IsActive') AND "
                            "instr(lower(json_extract(record, '$.PlayerInfo.Name')), lower(?))",
             {part}, 1))
        ids.push_back(std::move(row.front()));
    return ids;
}

std::string PlayerStore::PlayerOf(const std::string& account) {
    auto row = Query("SELECT player FROM accounts WHERE account = ?", {account}, 1);
    return row ? row->front() : "";
}
void PlayerStore::Bind(const std::string& account, const std::string& playerId) {
    Query("INSERT OR REPLACE INTO accounts VALUES (?, ?)", {account, playerId});
}
void PlayerStore::Unbind(const std::string& account) { Query("DELETE FROM accounts WHERE account = ?", {account}); }

bool PlayerStore::AddIdentity(const Identity& identity) {
    if (FindIdentity(identity.Email)) return false;
    Query("INSERT INTO identities VALUES (?, ?, ?, ?)",
        {identity.Email, identity.Subject, identity.Salt, identity.Password});
    return true;
}
std::optional<Identity> PlayerStore::FindIdentity(const std::string& email) {
    auto row = Query("SELECT subject, salt, password FROM identities WHERE email = ?", {email}, 3);
    return row ? std::optional(Identity{email, (*row)[0], (*row)[1], (*row)[2]}) : std::nullopt;
}
void PlayerStore::KeepToken(
    const std::string& digest, const std::string& email, int64_t until, const std::string& old) {
    Query("INSERT INTO tokens VALUES (?, ?, ?)", {digest, email, std::to_string(until)});
    if (!old.empty()) Query("INSERT INTO renewals VALUES (?, ?)", {digest, old});
}
std::optional<Identity> PlayerStore::UseToken(const std::string& digest, Engine::DateTime now) {
    Query("DELETE FROM tokens WHERE until < ? OR digest IN (SELECT old FROM renewals WHERE digest = ?)",
        {std::to_string(now.UnixSeconds()), digest});
    Run("DELETE FROM renewals WHERE digest NOT IN (SELECT digest FROM tokens)");
    auto row = Query("SELECT email FROM tokens WHERE digest = ?", {digest}, 1);
    return row ? FindIdentity(row->front()) : std::nullopt;
}
void PlayerStore::DropToken(const std::string& digest) { Query("DELETE FROM tokens WHERE digest = ?", {digest}); }

int32_t PlayerStore::CommunityPoints(const std::string& eventId, const std::string& itemId) {
    auto row = Query("SELECT points FROM community WHERE event = ? AND item = ?", {eventId, itemId}, 1);
    return row ? std::stoi(row->front()) : 0;
}
void PlayerStore::AddCommunityPoints(const std::string& eventId, const std::string& itemId, int32_t points) {
    Query("INSERT OR REPLACE INTO community VALUES (?, ?, ?)",
        {eventId, itemId, std::to_string(CommunityPoints(eventId, itemId) + points)});
}

std::optional<std::string> PlayerStore::KeptReply(const std::string& device, const std::string& call) {
    auto row = Query("SELECT body FROM kept_replies WHERE device = ? AND call = ?", {device, call}, 1);
    return row ? std::optional(row->front()) : std::nullopt;
}
void PlayerStore::KeepReply(
    const std::string& device, const std::string& call, const std::string& reply, Engine::DateTime now) {
    constexpr int64_t week = 7 * 24 * 60 * 60;
    Query("DELETE FROM kept_replies WHERE at < ?", {std::to_string(now.UnixSeconds() - week)});
    Query("INSERT INTO kept_replies VALUES (?, ?, ?, ?)", {device, call, std::to_string(now.UnixSeconds()), reply});
}

std::string PlayerStore::Definitions(const std::string& kind) {
    auto row = Query("SELECT record FROM definitions WHERE kind = ?", {kind}, 1);
    return row ? row->front() : "";
}

void PlayerStore::KeepDefinitions(const std::string& kind, const std::string& record) {
    Query("INSERT OR REPLACE INTO definitions VALUES (?, ?)", {kind, record});
}

}  // namespace Server
