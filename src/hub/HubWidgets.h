#pragma once

#include "foundation/BaseUiHandler.h"

// Small things on the main menu.

namespace Engine {
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;
class PlayerProgress;
class PopupManager;

// Lets the popups that greet the player begin.
class StartupsPopupSequenceManager : public BaseUiHandler {
    COMPONENT(StartupsPopupSequenceManager, BaseUiHandler)
protected:
    void Start() override;

private:
    Inject<PopupManager> _popupManager;
};

// Stands in a list of stories for those that are still being written.
class ComingSoonContentUIView : public BaseUiHandler {
    COMPONENT(ComingSoonContentUIView, BaseUiHandler)
public:
    void SetTextAsStory(bool isStory);  // or as a hero's chronicle

private:
    Ref<LocalizationObject> _text;
};

// Grays a button out, or hides it, until the player is free to do as he likes. It can be tapped all the same.
class SimpleUIDisabler : public Component {
    COMPONENT(SimpleUIDisabler, Component)
protected:
    void OnEnable() override { SetInteractableButton(); }

private:
    void SetInteractableButton();

    bool _hide = false;
    Optional<Image> _image;
    Optional<Text> _text;
    Inject<PlayerProgress, Maybe> _playerProgress;
};

}  // namespace ZVK
