#include "quests/Components.h"

#include "quests/errands/ErrandCardHandler.h"
#include "quests/errands/ErrandDetailPopupUiHandler.h"
#include "quests/errands/ErrandLevelPopupUiHandler.h"
#include "quests/errands/ErrandMenuUiHandler.h"
#include "quests/errands/ErrandSpendingPopupUiHandler.h"
#include "quests/mail/MailDescriptionText.h"
#include "quests/mail/MailMenuUiHandler.h"
#include "quests/mail/MailView.h"
#include "quests/mail/OpenMailPopupUiHandler.h"

namespace ZVK {

Engine::ComponentTable QuestComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &ErrandCardHandler::Info,
        &ErrandDetailPopupUiHandler::Info,
        &ErrandLevelPopupUiHandler::Info,
        &ErrandMenuUiHandler::Info,
        &ErrandRequirementInfo::Info,
        &ErrandSpendingPopupUiHandler::Info,
        &MailDescriptionText::Info,
        &MailMenuUiHandler::Info,
        &MailView::Info,
        &OpenMailPopupUiHandler::Info,
    };
    return all;
}

}  // namespace ZVK
