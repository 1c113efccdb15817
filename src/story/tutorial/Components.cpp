#include "story/tutorial/Components.h"

#include "story/tutorial/DialogueUIHandler.h"
#include "story/tutorial/InteractiveTutorialBlocker.h"
#include "story/tutorial/InteractiveTutorialPopupUIHandler.h"
#include "story/tutorial/PopupTutorialFreeplay.h"
#include "story/tutorial/TutorialViews.h"

namespace ZVK {

Engine::ComponentTable TutorialComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &ConversationDialoguePopupUIHandler::Info,
        &DialoguePopupUIHandler::Info,
        &DialogueUIHandler::Info,
        &InteractiveTutorialBlocker::Info,
        &InteractiveTutorialDebugUI::Info,
        &InteractiveTutorialPopupUIHandler::Info,
        &InteractiveTutorialScrollRectHandler::Info,
        &InterativeTutorialVFX::Info,
        &PersistencePopupTutorialUI::Info,
        &PopupTutorialFreeplay::Info,
    };
    return all;
}

}  // namespace ZVK
