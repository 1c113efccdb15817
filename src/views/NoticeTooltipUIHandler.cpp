/*
 * Shows a short notice, either at once or by fading in, and can fade it out after a delay that a
 * coroutine waits for.
 */
#include "views/NoticeTooltipUIHandler.h"

#include "engine/widgets/Text.h"
#include "foundation/StringCollectionService.h"

namespace ZVK {

DEFINE_COMPONENT(NoticeTooltipUIHandler, FIELDS(_text), EVENTS())

void NoticeTooltipUIHandler::ShowTooltip(const std::string& text) {
    Object().SetActive(true);
    _text->SetValue(text);
}

void NoticeTooltipUIHandler::ShowTooltip(const std::string& stringGroupPath, const Tags& tags, float autoFadeOutTime) {
    StringGroupModel group;
    // An empty path skips the lookup. Text that names no group is shown as it stands, with no tags
    // replaced.
    bool isGroup = !stringGroupPath.empty() && _stringCollection->TryGetStringGroup(stringGroupPath, group);
    _text->SetValue(isGroup ? ReplaceTag(group.Get("LABEL_DESCRIPTION"), tags) : stringGroupPath);
    FadeIn();
    if (autoFadeOutTime <= 0) return;
    // Otherwise the countdown of an earlier notice would fade this one out too soon.
    StopRoutine(_fadingOut);
    _fadingOut = StartRoutine(AutoFadeOut(autoFadeOutTime));
}

Routine NoticeTooltipUIHandler::AutoFadeOut(float seconds) {
    co_await RealSeconds(seconds);
    FadeOut(true);
}

}  // namespace ZVK
