#pragma once

#include "foundation/BaseUiHandler.h"

// Small things on the main menu.

namespace Engine {
class Image;
class Screen;
class Text;
class Texture;
class Time;
class Tweens;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;
class PlayerProgress;
class PopupManager;
struct ITutorialState;
struct IUiLayerSaverService;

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

// Lies over the pages of the main menu: what the player saw last fades while the next page is there already, so that
// nothing empty is ever seen between two of them.
class PageStill : public Component {
    COMPONENT(PageStill, Component)
public:
    void Take();

protected:
    void OnCreate() override;

private:
    void Drop();

    int64_t _takenIn = 0;            // this frame
    std::shared_ptr<Texture> _page;  // without the page before it, when that hadn't faded yet
    Ref<Image> _image;
    Inject<Screen> _screen;
    Inject<Tweens> _tweens;
    Inject<Time> _time;
    Inject<IUiLayerSaverService> _uiLayers;
    Inject<ITutorialState, Maybe> _tutorial;
    Inject<SignalManager> _signalManager;
};

// On a page that leaves its picture behind when it goes; its clip says when.
class PageLeavesStill : public Component {
    COMPONENT(PageLeavesStill, Component)
public:
    void LeaveStill() { _still->Take(); }

private:
    Inject<PageStill> _still;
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
