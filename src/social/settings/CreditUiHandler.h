#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Content;
class Text;
}  // namespace Engine

namespace ZVK {

class LocalizationManager;

// Whose work the game is made of, as "credits" lists it.
class CreditUiHandler : public BasePopupUiHandler {
    COMPONENT(CreditUiHandler, BasePopupUiHandler)
protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Ref<Button> _shadowButton, _close;
    Ref<Text> _tray;
    Ref<ScrollView> _scrollRect;
    Inject<Content> _content;
    Inject<LocalizationManager> _localization;
};

}  // namespace ZVK
