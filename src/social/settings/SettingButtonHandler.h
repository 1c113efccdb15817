#pragma once

#include "engine/Component.h"

namespace Engine {
class Button;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class LocalizationObject;

// A tile of the settings: a picture, a name and a badge.
class SettingButtonHandler : public Component {
    COMPONENT(SettingButtonHandler, Component)
public:
    void Init(Callback<> click);
    void SetEnabled(bool isEnabled);  // it pales while it is off
    void SetStringId(const std::string& id);
    void SetNotification(bool isActive);

private:
    Ref<Button> _button;
    Ref<LocalizationObject> _textLocalize;
    Ref<SceneObject> _notif;
};

}  // namespace ZVK
