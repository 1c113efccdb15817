#pragma once

#include "data/tutorial/TutorialPresets.h"
#include "foundation/BaseUiHandler.h"

namespace Engine {
class Animator;
class Image;
class Pictures;
class Text;
}  // namespace Engine

namespace ZVK {

// Base of what a step's text is shown in. The view of the step owns them.
class BaseDialoguePopupUIHandler : public BaseUiHandler {
    COMPONENT(BaseDialoguePopupUIHandler, BaseUiHandler)
public:
    // Null hides it.
    virtual void SetContentData(std::shared_ptr<const Dialogue>) {}
    // What a tap beside the target does meanwhile; with nothing, it ends the step.
    virtual Callback<> GetBorderClickedCallback() { return {}; }
};

// A sheet of paper with a text, where the step wants it.
class DialoguePopupUIHandler : public BaseDialoguePopupUIHandler {
    COMPONENT(DialoguePopupUIHandler, BaseDialoguePopupUIHandler)
public:
    void SetContentData(std::shared_ptr<const Dialogue> step) override;

private:
    Optional<Image> _image;
    Optional<Text> _text;
    Inject<Pictures> _pictures;
};

// Somebody who speaks, on one side of the screen, and the text page by page. A tap turns the page.
class ConversationDialoguePopupUIHandler : public BaseDialoguePopupUIHandler {
    COMPONENT(ConversationDialoguePopupUIHandler, BaseDialoguePopupUIHandler)
public:
    void SetContentData(std::shared_ptr<const Dialogue> step) override;
    Callback<> GetBorderClickedCallback() override;
    // After the last page.
    void SetOnTaskDoneCallback(Callback<> action) { _onTaskDone = std::move(action); }
    void AdvanceDialogueText();
    // Rises above what the step points at, or where there is no room, leaves only the text.
    void KeepClearOf(const Rect& target);

private:
    void ShowPage();
    void ShowName(std::string_view portrait);

    Ref<Image> _leftPortrait, _rightPortrait;
    Ref<Text> _text;
    Ref<Animator> _textBox;
    Ref<SceneObject> _stand;     // speaker and text together
    Ref<SceneObject> _continue;  // there while a tap leads on
    Ref<SceneObject> _namePlate;
    Ref<Text> _nameText;
    std::optional<Vector3> _restingPlace;
    std::vector<std::string> _pages;
    size_t _page = 0;
    bool _endsWithTap = false;
    Callback<> _onTaskDone;
    Inject<Pictures> _pictures;
};

}  // namespace ZVK
