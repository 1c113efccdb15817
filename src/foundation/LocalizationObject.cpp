/*
 * Fills the neighbouring `Text` from a type and an id, with the tags replaced. The setters end in
 * `Refresh`, which builds the text anew from the raw one, so they may be called in any order and
 * repeatedly.
 */
#include "foundation/LocalizationObject.h"

#include "engine/SceneObject.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationManager.h"

namespace ZVK {

DEFINE_COMPONENT(LocalizationObject, FIELDS(_stringType, _stringID), EVENTS())

void LocalizationObject::OnCreate() {
    _localization->OnLanguageChanged.Add(On([this](Language) { Refresh(); }));
    Refresh();
}

void LocalizationObject::SetStringID(std::string id) {
    _stringID = std::move(id);
    Refresh();
}

void LocalizationObject::SetTagValue(std::string_view tag, std::string value) {
    _tagValueDict[tag] = std::move(value);
    Refresh();
}

void LocalizationObject::SetAutoTagID(std::string_view stringType, std::string stringID) {
    _autoTagStringIdDict[stringType] = std::move(stringID);
    Refresh();
}

void LocalizationObject::Refresh() {
    const std::string& raw = _localization->Find(_stringType, _stringID);
    Text* target = Object().Get<Text>();
    if (raw.empty() || !target) return;
    std::string text = raw;
    for (const auto& [tag, value] : _tagValueDict) ReplaceAll(text, tag, value);
    // Markers are looked for in the raw text, so one that comes in with a tag's value isn't looked
    // up itself.
    for (std::string_view tag : FindMarkers(raw, "@")) {
        // Drops "[@" and "]": "[@SYSTEM_DAY|1]" leaves "SYSTEM_DAY|1", which splits into the type
        // "SYSTEM_DAY" and the id "1".
        std::string_view type = tag.substr(2, tag.size() - 3), id;
        if (size_t bar = type.find('|'); bar != type.npos) {
            id = type.substr(bar + 1);
            type = type.substr(0, bar);
        }
        auto instead = _autoTagStringIdDict.Find(type);
        const std::string& value = _localization->Find(type, instead ? *instead : id);
        // A marker without a text stays on the screen as it is written.
        if (!value.empty()) ReplaceAll(text, tag, value);
    }
    target->SetValue(std::move(text));
}

void LocalizationObject::TakeState(const Component& original) {
    Component::TakeState(original);
    // `original` must be a `LocalizationObject`, as this cast doesn't check.
    auto& other = static_cast<const LocalizationObject&>(original);
    _stringID = other._stringID;
    _tagValueDict = other._tagValueDict;
    _autoTagStringIdDict = other._autoTagStringIdDict;
    Refresh();
}

}  // namespace ZVK
