#include "shell/front/TermsOfServiceUIHandler.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationManager.h"

namespace ZVK {

DEFINE_COMPONENT(TermsOfServiceUIHandler, FIELDS(_header, _description, _agreeButton), EVENTS())

void TermsOfServiceUIHandler::OnCreate() {
    _agreeButton->Clicked.Add(On([this] { FadeOut(); }));
}

void TermsOfServiceUIHandler::OnEnable() {
    BaseUiHandler::OnEnable();
    DisplayText();
}

void TermsOfServiceUIHandler::DisplayText() {
    _header->SetValue(Localize("RAW_TERM_OF_SERVICE", "HEADER"));
    _description->SetValue(Localize("RAW_TERM_OF_SERVICE", "DESCRIPTION"));
}

}  // namespace ZVK
