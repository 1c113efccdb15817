#pragma once

#include "foundation/BaseUiHandler.h"
#include "foundation/StringExtensions.h"

namespace Engine {
class Text;
class Time;
}  // namespace Engine

namespace ZVK {

struct IStringCollectionService;

// A short notice over a screen, such as "No mail" over an empty list. Its layout is "hub/notice".
class NoticeTooltipUIHandler : public BaseUiHandler {
    COMPONENT(NoticeTooltipUIHandler, BaseUiHandler)
public:
    void ShowTooltip(const std::string& text);
    // The description of a group of texts, such as "tooltip.inbox_empty"; what names none is shown itself. It fades out
    // by itself after so many seconds, and stays when that is 0 or less.
    void ShowTooltip(const std::string& stringGroupPath, const Tags& tags, float autoFadeOutTime);

protected:
    void OnDisable() override { _fadingOut = {}; }

private:
    Routine AutoFadeOut(float seconds);

    Ref<Text> _text;
    Inject<IStringCollectionService> _stringCollection;
    RoutineId _fadingOut;
};

}  // namespace ZVK
