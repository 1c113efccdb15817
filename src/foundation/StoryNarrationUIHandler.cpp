#include "foundation/StoryNarrationUIHandler.h"

#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace ZVK {

DEFINE_COMPONENT(StoryNarrationUIHandler,
    FIELDS(_narrationTextUiHandler, _narrationTextComponent, _continueNarrationSignifier, _nextNarrationButton),
    EVENTS())

void StoryNarrationUIHandler::SetContentData(std::shared_ptr<const IContentData> content) {
    auto narration = std::dynamic_pointer_cast<const StoryNarrationUIData>(content);
    if (content && !narration) return;
    _currentNarrationTextIndex = 0;
    _narrationTextComponent->SetValue("");
    AllowNext(false);
    if (!narration) return;

    _content = *narration;
    Object().Get<BaseUiHandler>()->SetOnUiAnimationDoneAction(On(&StoryNarrationUIHandler::PlayStoryNarration));
    if (!_content.IsManualNext) return;
    if (_nextNarrationButton)
        _nextNarrationButton->Clicked.Set(On(&StoryNarrationUIHandler::NextNarration));
    else
        Log::Error("Next button is required for the narration UI to be set as 'manual next'");
}

void StoryNarrationUIHandler::AllowNext(bool isAllowed) {
    _isAllowedToContinue = isAllowed;
    _continueNarrationSignifier->SetActive(isAllowed);
}

void StoryNarrationUIHandler::PlayStoryNarration() {
    if (_currentNarrationTextIndex >= _content.StoryNarrationTextList.size()) {
        // What follows begins meanwhile, or what lies below would flash up between the two.
        Object().Get<BaseUiHandler>()->FadeOut();
        return _taskDoneCallback.RunOnce();
    }
    _narrationTextComponent->SetValue(_content.StoryNarrationTextList[_currentNarrationTextIndex]);
    _narrationTextUiHandler->SetOnUiAnimationDoneAction(On([this] {
        if (_content.IsManualNext)
            AllowNext(true);
        else
            NextNarration();
    }));
    _narrationTextUiHandler->FadeIn();
    // A page that turns by itself stays long enough to be read.
    if (auto animator = _narrationTextUiHandler->Object().Get<Animator>())
        animator->SetBool("Turns Itself", !_content.IsManualNext);
}

void StoryNarrationUIHandler::NextNarration() {
    if (_content.IsManualNext && !_isAllowedToContinue) return;
    AllowNext(false);
    ++_currentNarrationTextIndex;
    _narrationTextUiHandler->FadeOut(On(&StoryNarrationUIHandler::PlayStoryNarration));
}

}  // namespace ZVK
