#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

// The terms of service. The player agrees to them before he can start.
class TermsOfServiceUIHandler : public BaseUiHandler {
    COMPONENT(TermsOfServiceUIHandler, BaseUiHandler)
public:
    void DisplayText();

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Ref<Text> _header, _description;
    Ref<Button> _agreeButton;
};

}  // namespace ZVK
