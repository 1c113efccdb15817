/*
 * Reads the game's texts into one table and hands them out in the chosen language. The running
 * manager registers itself in a file-level pointer, through which the static lookups reach it from
 * anywhere; while there is none, they find nothing and fall back. A change of language goes
 * through `SetLanguage`, whether it comes by signal or by call, and is stored before listeners
 * hear of it.
 */
#include "foundation/LocalizationManager.h"

#include "engine/Content.h"
#include "engine/Device.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "foundation/DeviceCulture.h"

#include <algorithm>

namespace ZVK {

namespace {

constexpr std::string_view SettingKey = "_Localization_Setting_";

struct LocalizationSetting {
    Language currentLanguage = Language::EN;
    RECORD(LocalizationSetting, currentLanguage)
};

// That of the running application.
LocalizationManager* current = nullptr;
char decimalMark = '.';

// The empty text is static because a reference to it is returned.
const std::string& Look(std::string_view type, std::string_view id) {
    static const std::string none;
    return current ? current->Find(type, id) : none;
}

}  // namespace

LocalizationManager::LocalizationManager() {
    current = this;
    // Follows the device's language, not the one chosen in the game.
    decimalMark = _device->Language() == "id" ? ',' : '.';
    for (const std::string& file : _content->List("texts")) Load(file);

    // A stored choice is taken over as it is; without a readable one, `SetLanguage` picks by the
    // device and stores that.
    if (auto stored = ReadJson<LocalizationSetting>(_settings->GetText(SettingKey)))
        _language = stored->currentLanguage;
    else
        SetLanguage(_device->Language() == "id" ? Language::ID : Language::EN);
}

LocalizationManager::~LocalizationManager() {
    // A newer manager may have taken the place already, and its registration must stay.
    if (current != this) return;
    current = nullptr;
    decimalMark = '.';
}

void LocalizationManager::Initialize() {
    _signalManager->Subscribe<SetLanguageSignal>(
        this, [this](const SetLanguageSignal& signal) { SetLanguage(signal.Language); }, Retroactive);
    _signalManager->Subscribe<ListenOnLanguageChangedSignal>(
        this, [this](const ListenOnLanguageChangedSignal& signal) { OnLanguageChanged.Add(signal.Action); },
        Retroactive);
    _signalManager->Subscribe<PlayerSettingLoadedSignal>(
        this, [this](const PlayerSettingLoadedSignal& signal) { SetLanguage(signal.Language); }, Retroactive);
}

void LocalizationManager::Load(const std::string& file) {
    auto warn = [&file](std::string_view problem) { Log::Error("{}: {}", file, problem); };
    std::string problem;
    auto texts = ReadJson<Texts>(_content->Read(file).value_or(""), {.Warn = warn, .IsContent = true}, &problem);
    if (!texts) return warn(problem);
    // One type may be spread over several files. When an id comes twice, the first text read
    // stays.
    for (auto& [type, ids] : *texts) {
        auto& known = _texts[type];
        for (auto& [id, text] : ids) {
            if (known.Contains(id))
                Log::Error("Found Duplicate Localized String Type : {} ID : {}", type, id);
            else
                known[id] = std::move(text);
        }
    }
}

void LocalizationManager::SetLanguage(ZVK::Language language) {
    _language = language;
    _settings->SetText(SettingKey, WriteJson(LocalizationSetting{language}));
    _settings->Flush();
    // Comes last, so that listeners who ask for texts get the new language.
    OnLanguageChanged(language);
}

const std::string& LocalizationManager::Find(std::string_view type, std::string_view id) const {
    static const std::string none;
    auto ids = _texts.Find(type);
    auto text = ids ? ids->Find(id) : nullptr;
    // There is no fallback to the other language: a text that is empty in this one comes back
    // empty.
    return text ? text->Get(_language) : none;
}

std::string LocalizationManager::GetLocalizedString(std::string_view type, std::string_view id) {
    const std::string& text = Look(type, id);
    if (!text.empty()) return text;
    Log::Error(
        "[LocalizationManager] Failed to get the localized string for type '{0}' with ID '{1}' because the resource "
        "not found in langueage {2}.",
        type, id, current && current->_language == Language::ID ? "ID" : "EN");
    return std::string(Missing);
}

// Unlike the version without a default, logs nothing when the text is missing.
std::string LocalizationManager::GetLocalizedString(
    std::string_view type, std::string_view id, std::string_view defaultValue) {
    const std::string& text = Look(type, id);
    return text.empty() ? std::string(defaultValue) : text;
}

// Tries the first text, then the default one, then the plain value.
std::string LocalizationManager::GetLocalizedString(std::string_view type, std::string_view id,
    std::string_view defaultType, std::string_view defaultId, std::string_view defaultValue) {
    const std::string& text = Look(type, id);
    return text.empty() ? GetLocalizedString(defaultType, defaultId, defaultValue) : text;
}

std::string InDeviceCulture(std::string number) {
    // With a comma as the mark, "12.5" becomes "12,5". Every point is replaced, so the number must
    // come without points between its thousands.
    std::ranges::replace(number, '.', decimalMark);
    return number;
}

bool LocalizationManager::HasType(std::string_view type) { return current && current->_texts.Contains(type); }

}  // namespace ZVK
