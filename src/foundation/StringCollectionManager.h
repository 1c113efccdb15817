#pragma once

#include "engine/Dictionary.h"
#include "engine/Owner.h"
#include "engine/Record.h"
#include "foundation/SignalManager.h"

#include <string>
#include <utility>
#include <vector>

namespace Engine {
class Content;
}  // namespace Engine

namespace ZVK {

// Texts by dotted paths, for lists of which nobody knows the length: below "tips.battle" may stand "first" and "last".
// They have one language only: what players read comes from the `LocalizationManager`.
struct IStringCollection {
    using Pairs = std::vector<std::pair<std::string, std::string>>;

    virtual ~IStringCollection() = default;
    virtual void AddString(const std::string& path, std::string text) = 0;
    virtual std::string GetString(const std::string& path) const = 0;  // the path itself when there is none
    // All texts below a path, by what follows it.
    virtual Pairs GetStringPairs(const std::string& path) const = 0;
    // Forgets what lies below what. Texts are still found by their whole path.
    virtual void Clear() = 0;
};

// What a file in assets/strings holds. There are none at present.
struct StringKeyPair {
    std::string Key, Text;
    RECORD(StringKeyPair, Key, Text)
};
struct StringGroup {
    std::string Name;  // may be empty
    std::vector<StringKeyPair> Pairs;
    RECORD(StringGroup, Name, Pairs)
};
struct StringCollectionPreset {
    std::string Name;  // likewise
    std::vector<StringGroup> Groups;
    RECORD(StringCollectionPreset, Name, Groups)
};

// Adds the texts under the names of the file, their group and their key.
void Init(IStringCollection& collection, const StringCollectionPreset& preset);
// The text of a key, or else the key.
std::string Get(const IStringCollection::Pairs& pairs, std::string_view key);

class StringCollectionManager : public Service, public IStringCollection, public IInitializable {
public:
    void Initialize() override;

    void AddString(const std::string& path, std::string text) override;
    std::string GetString(const std::string& path) const override;
    Pairs GetStringPairs(const std::string& path) const override;
    void Clear() override { _groups.clear(); }

private:
    Inject<Content> _content;
    Dictionary<std::string, std::vector<std::string>> _groups;  // what follows their paths
    Dictionary<std::string, std::string> _pairs;
};

}  // namespace ZVK
