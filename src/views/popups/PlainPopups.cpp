#include "views/popups/PlainPopups.h"

#include "foundation/StringCollectionService.h"

namespace ZVK {

DEFINE_COMPONENT(NoticePopupUiHandler, FIELDS(), EVENTS())

void NoticePopupUiHandler::ShowNoticePopup(const std::string& title, const std::string& desc) {
    _said = {.Title = title, .Content = desc, .Yes = "OK"};
    Ask({.Texts = _said});
}

void NoticePopupUiHandler::UpdateTitle(const std::string& text) {
    _said.Title = text;
    _panel->Say(_said);
}

void NoticePopupUiHandler::UpdateDescription(const std::string& text) {
    _said.Content = text;
    _panel->Say(_said);
}

DEFINE_COMPONENT(ConfirmationPopupUiHandler, FIELDS(), EVENTS())

void ConfirmationPopupUiHandler::Show(const std::string& stringGroupPath) {
    StringGroupModel group = _strings->GetStringGroup(stringGroupPath);
    _said = {.Title = group.Get("HEADER_TITLE"),
        .Content = group.Get("LABEL_DESCRIPTION"),
        .Yes = group.Get("BUTTON_YES", "BUTTON_YES", "Yes"),
        .No = group.Get("BUTTON_NO", "BUTTON_NO", "No")};
    Ask({.Texts = _said});
}

void ConfirmationPopupUiHandler::UpdateYesButtonLabel(const std::string& text) {
    _said.Yes = text;
    _panel->Say(_said);
}

void ConfirmationPopupUiHandler::UpdateNoButtonLabel(const std::string& text) {
    _said.No = text;
    _panel->Say(_said);
}

void ConfirmationPopupUiHandler::SayYes() {
    if (!TakeAnswer()) return;
    for (const auto& listener : std::vector(_listeners)) listener();  // one of them may set new ones
    Close("SFX_ButtonAccept", Finish());
}

}  // namespace ZVK
