#pragma once

#include "data/tutorial/TutorialPresets.h"
#include "engine/Component.h"
#include "foundation/BaseUiHandler.h"

// What screens add to themselves for the sake of lessons.

namespace Engine {
class Button;
class Image;
class ScrollView;
class Text;
class Theme;
class Toggle;
}  // namespace Engine

namespace ZVK {

class PlayerProgress;
class TutorialManager;

// Keeps a list from being scrolled while a lesson points at one of its rows, unless the player is free to go.
class InteractiveTutorialScrollRectHandler : public Component {
    COMPONENT(InteractiveTutorialScrollRectHandler, Component)
protected:
    void Update() override;

private:
    Ref<ScrollView> _scrollRect;
    Inject<TutorialManager> _tutorialManager;
};

// Draws attention to something until the step that asked for it has ended. Free players don't see it any more.
class InterativeTutorialVFX : public Component {
    COMPONENT(InterativeTutorialVFX, Component)
protected:
    void OnCreate() override;
    void Start() override;

private:
    TutorialVFX _type = TutorialVFX::None;
    Inject<SignalManager> _signalManager;
    Inject<PlayerProgress> _playerProgress;
};

// Explains something on several pages: what stands below `_content`, each with its toggle.
class TutorialPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(TutorialPopupUiHandler, BasePopupUiHandler)
protected:
    void OnCreate() override;

private:
    void ShowPage(size_t page);

    Ref<Button> _nextButton, _previousButton, _closeButton;
    Ref<SceneObject> _content;
    std::vector<Ref<Toggle>> _pageToggles;
    size_t _page = 0;
};

// Makes the frame around a step's target visible, for whoever writes lessons.
class InteractiveTutorialDebugUI : public Component {
    COMPONENT(InteractiveTutorialDebugUI, Component)
protected:
    void OnCreate() override;

private:
    void Toggle();

    Ref<Button> _button;
    Ref<Text> _text;
    Ref<Image> _image;
    bool _isOn = false;
    Inject<SignalManager> _signalManager;
    Inject<Theme> _theme;
};

}  // namespace ZVK
