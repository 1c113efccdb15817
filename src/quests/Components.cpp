#include "quests/Components.h"

#include "quests/mail/MailDescriptionText.h"
#include "quests/mail/MailMenuUiHandler.h"
#include "quests/mail/MailView.h"
#include "quests/mail/OpenMailPopupUiHandler.h"

namespace ZVK {

Engine::ComponentTable QuestComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &MailDescriptionText::Info,
        &MailMenuUiHandler::Info,
        &MailView::Info,
        &OpenMailPopupUiHandler::Info,
    };
    return all;
}

}  // namespace ZVK
