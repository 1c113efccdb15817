#pragma once

#include "engine/Dictionary.h"
#include "engine/Event.h"
#include "engine/Record.h"
#include "foundation/SignalManager.h"

#include <string>
#include <string_view>

namespace Engine {
class Content;
class Device;
class Settings;
}  // namespace Engine

namespace ZVK {

enum class Language { EN, ID };
ENUM_NAMES(Language, EN, ID)

struct LocalizedText {
    std::string EN, ID;
    RECORD(LocalizedText, EN, ID)
    const std::string& Get(Language language) const { return language == Language::ID ? ID : EN; }
};

struct SetLanguageSignal : ISignal {
    explicit SetLanguageSignal(ZVK::Language language) : Language(language) {}
    ZVK::Language Language;
};
// The player's own settings have come, with the language in them.
struct PlayerSettingLoadedSignal : ISignal {
    explicit PlayerSettingLoadedSignal(ZVK::Language language) : Language(language) {}
    ZVK::Language Language;
};
// For views that put texts together themselves: calls them whenever the language changes.
struct ListenOnLanguageChangedSignal : ISignal {
    explicit ListenOnLanguageChangedSignal(Callback<Language> action) : Action(std::move(action)) {}
    Callback<Language> Action;
};

// Every text that the player reads, in the language chosen. All files in assets/texts are read at the start:
//
//     { "SYSTEM_CURRENCY_TYPE": {
//         "GOLD": { "EN": "Gold", "ID": "Emas" },
//
// A text is found by its string type and its string id. Texts on the screen keep themselves up to date with a
// `LocalizationObject`; code asks here, from anywhere:
//
//     Localize("ITEM", id + "_NAME", item.Name)
class LocalizationManager : public Service, public IInitializable {
public:
    // What is shown for a text that doesn't exist. Players must never see it.
    static constexpr std::string_view Missing = "STRING_EMPTY";

    LocalizationManager();
    ~LocalizationManager() override;
    void Initialize() override;

    static std::string GetLocalizedString(std::string_view type, std::string_view id);
    static std::string GetLocalizedString(std::string_view type, std::string_view id, std::string_view defaultValue);
    static std::string GetLocalizedString(std::string_view type, std::string_view id, std::string_view defaultType,
        std::string_view defaultId, std::string_view defaultValue);

    static bool HasType(std::string_view type);

    ZVK::Language CurrentLanguage() const { return _language; }
    void SetLanguage(ZVK::Language language);
    Event<Language> OnLanguageChanged;

    // Empty when there is none.
    const std::string& Find(std::string_view type, std::string_view id) const;

private:
    // By string type, then by string id.
    using Texts = Dictionary<std::string, Dictionary<std::string, LocalizedText>>;
    void Load(const std::string& file);

    Inject<SignalManager> _signalManager;
    Inject<Content> _content;
    Inject<Device> _device;
    Inject<Settings> _settings;
    Texts _texts;
    ZVK::Language _language = ZVK::Language::EN;
};

// A text in the player's language, as `GetLocalizedString` finds it.
template <class... Parts>
std::string Localize(const Parts&... parts) {
    return LocalizationManager::GetLocalizedString(parts...);
}

}  // namespace ZVK
