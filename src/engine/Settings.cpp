#include "engine/Settings.h"

#include "engine/Digest.h"
#include "engine/Log.h"

#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <openssl/evp.h>
#include <sqlite3.h>
#include <sstream>
#include <unistd.h>

namespace Engine {

namespace {

using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

Statement Prepare(sqlite3* database, std::string_view text) {
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(database, text.data(), static_cast<int>(text.size()), &statement, nullptr);
    return {statement, sqlite3_finalize};
}

bool Run(sqlite3* database, const char* text) {
    return sqlite3_exec(database, text, nullptr, nullptr, nullptr) == SQLITE_OK;
}

void Bind(sqlite3_stmt* statement, int at, const std::string& text) {
    sqlite3_bind_text64(statement, at, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
}

std::string TextOf(sqlite3_stmt* statement, int column) {
    auto text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return {text ? text : "", static_cast<size_t>(sqlite3_column_bytes(statement, column))};
}

}  // namespace

Settings::Settings(const std::string& folder, const std::string& file) {
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    std::string path = folder + "/" + file;
    if (Open(path)) return;
    // A damaged file mustn't keep the client from starting, ever after. What could be read, such as who plays, goes on
    // in a new one.
    Log::Error("{} is damaged, and put aside", path);
    _database.reset();
    std::filesystem::rename(path, path + ".damaged", ignored);
    Open(path);
    for (const auto& [key, value] : _values) _changed.insert(key);
    if (Flush()) return;
    _database.reset();  // there is no room for it yet, so the next start tries again
    std::filesystem::rename(path + ".damaged", path, ignored);
    Open(path);
}

// False when the file is damaged. What is known already stays as it is.
bool Settings::Open(const std::string& path) {
    sqlite3* database = nullptr;
    int result = sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    _database = {database, sqlite3_close};
    sqlite3_busy_timeout(database, 2000);

    auto read = [&](const char* order) {
        Statement rows = Prepare(database, std::string("SELECT key, value FROM settings ORDER BY rowid ") + order);
        if (!rows) return sqlite3_errcode(database);
        int end;
        while ((end = sqlite3_step(rows.get())) == SQLITE_ROW) {
            Value value;
            switch (sqlite3_column_type(rows.get(), 1)) {
                case SQLITE_INTEGER: value = sqlite3_column_int(rows.get(), 1); break;
                case SQLITE_FLOAT: value = static_cast<float>(sqlite3_column_double(rows.get(), 1)); break;
                default: value = TextOf(rows.get(), 1);
            }
            _values.emplace(TextOf(rows.get(), 0), std::move(value));
        }
        return end;
    };
    if (result == SQLITE_OK) result = read("DESC");
    Statement check = Prepare(database, "PRAGMA integrity_check(1)");  // also of what only writing needs
    int checked = check ? sqlite3_step(check.get()) : result;
    bool isWhole =
        checked == SQLITE_ROW ? TextOf(check.get(), 0) == "ok" : checked != SQLITE_CORRUPT && checked != SQLITE_ERROR;
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB || !isWhole) {
        Run(database, "PRAGMA writable_schema = ON");           // or nothing is read of a file that was cut short
        for (const char* order : {"DESC", "ASC"}) read(order);  // up to the damage, from both ends
        return false;
    }
    bool isNew = result == SQLITE_ERROR;  // there is no table yet
    if (result != SQLITE_DONE && !isNew) Log::Error("Can't read {}: {}", path, sqlite3_errmsg(database));
    return true;
}

void Settings::Set(std::string_view key, Value value) {
    auto found = _values.find(key);
    if (found == _values.end())
        _values.emplace(key, std::move(value));
    else if (found->second != value)
        found->second = std::move(value);
    else
        return;
    if (_database) _changed.emplace(key);
}

std::vector<std::string> Settings::GetList(std::string_view key) const {
    std::string text = GetText(key);
    std::vector<std::string> items;
    for (size_t from = 0; from < text.size();) {
        size_t comma = std::min(text.find(',', from), text.size());
        if (comma > from) items.push_back(text.substr(from, comma - from));
        from = comma + 1;
    }
    return items;
}

void Settings::Delete(std::string_view key) {
    auto found = _values.find(key);
    if (found == _values.end()) return;
    if (_database) _changed.emplace(key);
    _values.erase(found);
}

void Settings::DeleteAll() {
    while (!_values.empty()) Delete(std::string(_values.begin()->first));
}

bool Settings::Flush() {
    if (_changed.empty()) return true;
    if (!Write()) {
        Log::Error("Can't store the settings: {}", sqlite3_errmsg(_database.get()));
        Run(_database.get(), "ROLLBACK");
        return false;
    }
    _changed.clear();
    return true;
}

bool Settings::Write() {
    sqlite3* database = _database.get();
    if (!Run(database, "BEGIN IMMEDIATE; CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, value)"))
        return false;
    Statement put = Prepare(database, "INSERT OR REPLACE INTO settings VALUES (?, ?)");
    Statement remove = Prepare(database, "DELETE FROM settings WHERE key = ?");
    if (!put || !remove) return false;
    for (const std::string& key : _changed) {
        auto found = _values.find(key);
        sqlite3_stmt* statement = found == _values.end() ? remove.get() : put.get();
        Bind(statement, 1, key);
        if (found != _values.end()) {
            const Value& value = found->second;
            if (auto whole = std::get_if<int32_t>(&value))
                sqlite3_bind_int(statement, 2, *whole);
            else if (auto real = std::get_if<float>(&value))
                sqlite3_bind_double(statement, 2, static_cast<double>(*real));
            else
                Bind(statement, 2, std::get<std::string>(value));
        }
        if (sqlite3_step(statement) != SQLITE_DONE) return false;
        sqlite3_reset(statement);
    }
    return Run(database, "COMMIT");
}

namespace {

constexpr size_t SecretSize = 32, NonceSize = 12, TagSize = 16;

// The secret in that file, which is made when it isn't there.
std::string KeepSecret(const std::string& path) {
    std::ostringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    std::string secret = std::move(text).str();
    if (secret.size() == SecretSize) return secret;

    secret = RandomBytes(SecretSize);
    std::string draft = path + ".new";
    int file = open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    bool isWritten = file >= 0 && write(file, secret.data(), secret.size()) == ssize_t{SecretSize} && fsync(file) == 0;
    if (file >= 0) close(file);
    if (!isWritten || rename(draft.c_str(), path.c_str()) != 0)
        Log::Error("Can't write {}: what is protected now is lost at the next start", path);
    return secret;
}

// AES-256-GCM, in both directions. The name of a value is part of what the tag vouches for, so that none can be passed
// off as another. Null when the tag doesn't fit.
std::optional<std::string> Cipher(bool isSealing, const std::string& secret, std::string_view nonce,
    std::string_view name, std::string_view text, std::string& tag) {
    auto bytes = [](std::string_view view) { return reinterpret_cast<const uint8_t*>(view.data()); };
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string result(text.size(), '\0');
    auto out = reinterpret_cast<uint8_t*>(result.data());
    int length = 0;
    bool isDone = EVP_CipherInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(secret), bytes(nonce), isSealing) &&
                  EVP_CipherUpdate(cipher.get(), nullptr, &length, bytes(name), static_cast<int>(name.size())) &&
                  EVP_CipherUpdate(cipher.get(), out, &length, bytes(text), static_cast<int>(text.size())) &&
                  (isSealing || EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, TagSize, tag.data())) &&
                  EVP_CipherFinal_ex(cipher.get(), out + length, &length) > 0 &&
                  (!isSealing || EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, TagSize, tag.data()));
    return isDone ? std::optional(result) : std::nullopt;
}

}  // namespace

ProtectedSettings::ProtectedSettings() : _secret(RandomBytes(SecretSize)) {}
ProtectedSettings::ProtectedSettings(const std::string& folder)
    : _stored(folder, "protected.db"), _secret(KeepSecret(folder + "/protected.key")) {}

void ProtectedSettings::SetText(std::string_view key, std::string_view value) {
    std::string nonce = RandomBytes(NonceSize), tag(TagSize, '\0');
    std::string sealed = Cipher(true, _secret, nonce, key, value, tag).value();
    _stored.SetText(key, nonce + tag + sealed);
    _stored.Flush();
}

void ProtectedSettings::Delete(std::string_view key) {
    _stored.Delete(key);
    _stored.Flush();
}

std::optional<std::string> ProtectedSettings::Read(std::string_view key) const {
    std::string stored = _stored.GetText(key);
    if (stored.size() < NonceSize + TagSize) return std::nullopt;
    std::string nonce = stored.substr(0, NonceSize), tag = stored.substr(NonceSize, TagSize);
    return Cipher(false, _secret, nonce, key, std::string_view(stored).substr(NonceSize + TagSize), tag);
}

}  // namespace Engine
