#pragma once

#include "engine/Component.h"
#include "foundation/StringExtensions.h"

namespace Engine {
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class LocalizationManager;

// Keeps a text on the screen in the language chosen. It stands beside the `Text`:
//
//     { "name": "Title", "Text": { "_style": "heading" },
//       "LocalizationObject": { "_stringType": "SYSTEM_MENU", "_stringID": "BAG" } }
//
// Tags are written with their brackets: `SetTagValue("[day]", "3")`. A tag such as "[@SYSTEM_DAY|1]" stands for the
// text with that type and id.
class LocalizationObject : public Component {
    COMPONENT(LocalizationObject, Component)
public:
    void SetStringID(std::string id);
    void SetStringID(int id) { SetStringID(std::to_string(id)); }
    void SetTagValue(std::string_view tag, std::string value);
    // From now on, tags of this type stand for another text than they say.
    void SetAutoTagID(std::string_view stringType, std::string stringID);
    // A text that is missing leaves what stood there.
    void Refresh();

    void TakeState(const Component& original) override;

protected:
    void OnCreate() override;

private:
    std::string _stringType, _stringID;
    Tags _tagValueDict, _autoTagStringIdDict;
    Inject<LocalizationManager> _localization;
};

}  // namespace ZVK
