#pragma once

#include "foundation/BaseUiHandler.h"

#include <memory>
#include <string>
#include <vector>

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

// What a script hands to the things that it puts on the screen, and how it hears that they are done.
struct IContentData {
    virtual ~IContentData() = default;
};
struct IContentDataReceiver {
    virtual ~IContentDataReceiver() = default;
    virtual void SetContentData(std::shared_ptr<const IContentData> content) = 0;
};
struct IWaitableTask {
    virtual ~IWaitableTask() = default;
    virtual void SetOnTaskDoneCallback(Callback<> callback) = 0;
};

struct StoryNarrationUIData : IContentData {
    StoryNarrationUIData(bool isManualNext, std::vector<std::string> pages)
        : IsManualNext(isManualNext), StoryNarrationTextList(std::move(pages)) {}
    bool IsManualNext;  // a tap turns the page; otherwise it turns by itself
    std::vector<std::string> StoryNarrationTextList;
};

// Tells a part of the story page by page, over whatever is on the screen. It stands beside the view of the whole
// overlay, and begins when that has faded in.
class StoryNarrationUIHandler : public Component, public IContentDataReceiver, public IWaitableTask {
    COMPONENT(StoryNarrationUIHandler, Component)
public:
    void SetContentData(std::shared_ptr<const IContentData> content) override;
    void SetOnTaskDoneCallback(Callback<> callback) override { _taskDoneCallback = std::move(callback); }
    void NextNarration();

private:
    void PlayStoryNarration();
    void AllowNext(bool isAllowed);

    Ref<BaseUiHandler> _narrationTextUiHandler;  // a page: its clips fade it in and out
    Ref<Text> _narrationTextComponent;
    Ref<SceneObject> _continueNarrationSignifier;  // there while a tap turns the page
    Optional<Button> _nextNarrationButton;

    StoryNarrationUIData _content{false, {}};
    size_t _currentNarrationTextIndex = 0;
    bool _isAllowedToContinue = false;
    Callback<> _taskDoneCallback;
};

}  // namespace ZVK
