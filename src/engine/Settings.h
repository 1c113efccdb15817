#pragma once

#include "engine/Owner.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;

namespace Engine {

// What the client remembers on this device: numbers and texts by key. A key that is missing, or holds another kind of
// value, reads as the fallback.
//
// Everything is kept in memory. `Flush` brings the changes to the disk, all of them or none, whatever happens to the
// process meanwhile. The application flushes when it is paused; the end of the store does it too.
class Settings : public Service {
public:
    Settings() = default;  // forgets everything in the end
    explicit Settings(const std::string& folder, const std::string& file = "settings.db");
    ~Settings() override { Flush(); }

    bool Has(std::string_view key) const { return _values.find(key) != _values.end(); }
    int32_t GetInt(std::string_view key, int32_t fallback = 0) const { return Get(key, fallback); }
    float GetFloat(std::string_view key, float fallback = 0) const { return Get(key, fallback); }
    std::string GetText(std::string_view key, std::string fallback = {}) const { return Get(key, std::move(fallback)); }
    std::vector<std::string> GetList(std::string_view key) const;  // of a text with commas; empty parts are left out

    void SetInt(std::string_view key, int32_t value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetText(std::string_view key, std::string value) { Set(key, std::move(value)); }
    void Delete(std::string_view key);
    void DeleteAll();

    // False, with an error in the log, when the disk didn't take it. The changes then wait for the next time.
    bool Flush();

private:
    using Value = std::variant<int32_t, float, std::string>;
    template <class T>
    T Get(std::string_view key, T fallback) const {
        auto found = _values.find(key);
        const T* value = found == _values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : std::move(fallback);
    }
    void Set(std::string_view key, Value value);
    bool Open(const std::string& path);
    bool Write();

    std::map<std::string, Value, std::less<>> _values;
    std::set<std::string, std::less<>> _changed;  // keys whose value, or absence, isn't on the disk yet
    std::shared_ptr<sqlite3> _database;
};

// The same for texts that are nobody's business, such as access tokens. They stand encrypted in a file of their own;
// the secret for it stays on this device, in a file that only its user can read. What can't be deciphered is missing.
// A change reaches the disk at once: a token that was renewed and forgotten locks the player out.
class ProtectedSettings : public Service {
public:
    ProtectedSettings();  // forgets everything in the end
    explicit ProtectedSettings(const std::string& folder);

    bool Has(std::string_view key) const { return Read(key).has_value(); }
    std::string GetText(std::string_view key) const { return Read(key).value_or(""); }
    void SetText(std::string_view key, std::string_view value);
    void Delete(std::string_view key);

private:
    std::optional<std::string> Read(std::string_view key) const;

    Settings _stored;
    std::string _secret;
};

}  // namespace Engine
