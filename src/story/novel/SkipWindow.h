#pragma once

#include "engine/Tweens.h"
#include "story/novel/FlowchartManager.h"
#include "story/script/SayDialog.h"

namespace Engine {
class Animator;
class Button;
class Input;
class Screen;
class ScrollView;
}  // namespace Engine

namespace ZVK {
class ChronicleDataManager;
class SharingButtonUI;
}  // namespace ZVK

namespace ZVK::Story {

// Answers the end of a window's clip, which hides nothing here: the window's owner does.
class SkipHandler : public Component {
    COMPONENT(SkipHandler, Component)
public:
    void Hide() {}
    void AnimEventOnUiAnimationDone() {}
};

// Asks whether the story is to be skipped. It stands still meanwhile.
class SkipWindow : public Component {
    COMPONENT(SkipWindow, Component)
public:
    void OpenSkipWindow();
    void CloseSkipWindow();

protected:
    void OnCreate() override;
    void Start() override;
    void Update() override;

private:
    Routine GoOn();
    void SetMenu(bool isOpen);

    Ref<FlowchartManager> _fm;
    std::vector<Ref<DialogInput>> _dialogInputs;
    std::vector<Ref<Writer>> _writers;
    Ref<Button> _skipButton, _cancelButton, _chatLogButton;
    Optional<SharingButtonUI> _shareButton;
    std::vector<Ref<Button>> _menuButtons;
    Ref<SceneObject> _skipWindow;
    Ref<Animator> _skipWindowAnim;
    Ref<Text> _summary;
    Inject<Input> _keys;
    Inject<Screen> _screen;
};

// The answer yes: fades the picture out and starts the set's own skip sequence, which ends the story.
class SkipButton : public Component {
    COMPONENT(SkipButton, Component)
public:
    // Called by scripts: whether the story can be skipped.
    void EnableSkipButton();
    void DisableSkipButton();
    void OnSkip();

protected:
    void OnCreate() override;

private:
    Routine Fade();

    Ref<SceneObject> _menu;  // with all buttons
    Tween _menuLeaving;
    Inject<Tweens> _tweens;
    Ref<Animator> _skipAnim;
    Ref<SceneObject> _skipObject;
    Ref<Button> _buttonSkip;
    Ref<Animator> _skipWindowAnim;
    Ref<SceneObject> _fadeSkip, _fadeFlowchart;
    Ref<FlowchartManager> _flowchartManager;
    bool _isSkipping = false;
};

// What has been said so far, to read again. Its button comes with the first line.
class ChatLog : public Component {
    COMPONENT(ChatLog, Component)
public:
    void Open();
    void Close();

protected:
    void OnCreate() override;
    void Update() override;

private:
    Routine ShowNewest();

    Ref<Button> _openButton, _closeButton;
    Ref<SceneObject> _window;
    Ref<ScrollView> _view;
    Ref<Text> _text;
    Ref<SayDialog> _dialog;
    Ref<DialogInput> _input;
    Inject<Input> _keys;
    Inject<Screen> _screen;
};

// At the head of the screen: which story this is.
class StoryTitle : public Component {
    COMPONENT(StoryTitle, Component)
protected:
    void OnCreate() override;

private:
    std::string Name() const;

    Ref<FlowchartManager> _fm;
    Ref<Text> _number, _name;
    Inject<ChronicleDataManager, Maybe> _chronicles;
};

}  // namespace ZVK::Story
