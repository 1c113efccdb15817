#include "mail/Components.h"

#include "mail/MailDescriptionText.h"
#include "mail/MailMenuUiHandler.h"
#include "mail/MailView.h"
#include "mail/OpenMailPopupUiHandler.h"

namespace ZVK {

Engine::ComponentTable MailComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &MailDescriptionText::Info,
        &MailMenuUiHandler::Info,
        &MailView::Info,
        &OpenMailPopupUiHandler::Info,
    };
    return all;
}

}  // namespace ZVK
