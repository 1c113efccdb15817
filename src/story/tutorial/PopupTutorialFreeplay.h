#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
}

namespace ZVK {

class PopupTutorialFreeplay;

struct RegisterPopupTutorialFreeplaySignal : ISignal {
    explicit RegisterPopupTutorialFreeplaySignal(ZVK::PopupTutorialFreeplay* popup) : PopupTutorialFreeplay(popup) {}
    Ref<ZVK::PopupTutorialFreeplay> PopupTutorialFreeplay;
};

// Tells how the game goes on once the player is on his own.
class PopupTutorialFreeplay : public BasePopupUiHandler, public IInitializable {
    COMPONENT(PopupTutorialFreeplay, BasePopupUiHandler)
public:
    void Initialize() override;
    void Hide() override;

protected:
    void OnCreate() override;

private:
    Ref<Button> _closeButton;
};

// Shows that popup when a lesson asks for it, wherever the popup stands. It outlives the scenes.
class PersistencePopupTutorialUI : public Component {
    COMPONENT(PersistencePopupTutorialUI, Component)
protected:
    void OnCreate() override;

private:
    Ref<PopupTutorialFreeplay> _popupFreePlay;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
