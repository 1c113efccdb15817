#include "social/settings/SettingButtonHandler.h"

#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "foundation/LocalizationObject.h"

namespace ZVK {

DEFINE_COMPONENT(SettingButtonHandler, FIELDS(_button, _textLocalize, _notif), EVENTS())

void SettingButtonHandler::Init(Callback<> click) { _button->Clicked.Add(std::move(click)); }

void SettingButtonHandler::SetEnabled(bool isEnabled) {
    _button->SetInteractable(isEnabled);
    Object().Opacity = isEnabled ? 1 : 0.5f;
}

void SettingButtonHandler::SetStringId(const std::string& id) { _textLocalize->SetStringID(id); }
void SettingButtonHandler::SetNotification(bool isActive) { _notif->SetActive(isActive); }

}  // namespace ZVK
