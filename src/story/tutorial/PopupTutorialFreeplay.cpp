#include "story/tutorial/PopupTutorialFreeplay.h"

#include "data/tutorial/TutorialSignals.h"
#include "engine/widgets/Button.h"
#include "foundation/ActivitySignals.h"

namespace ZVK {

DEFINE_COMPONENT(PopupTutorialFreeplay, FIELDS(_closeButton), EVENTS())

void PopupTutorialFreeplay::Initialize() { _signalManager->Fire(RegisterPopupTutorialFreeplaySignal(this)); }

void PopupTutorialFreeplay::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _closeButton->Clicked.Set(On([this] { FadeOut(); }));
}

void PopupTutorialFreeplay::Hide() {
    BasePopupUiHandler::Hide();
    _signalManager->Fire(ButtonClickedSignal("freeplay_popup_close_button"));
}

DEFINE_COMPONENT(PersistencePopupTutorialUI, FIELDS(), EVENTS())

void PersistencePopupTutorialUI::OnCreate() {
    _signalManager->Subscribe<RegisterPopupTutorialFreeplaySignal>(
        this,
        [this](const RegisterPopupTutorialFreeplaySignal& signal) { _popupFreePlay = signal.PopupTutorialFreeplay; },
        Retroactive);
    _signalManager->Subscribe<DisplayTutorialPopup>(
        this,
        [this] {
            if (_popupFreePlay) _popupFreePlay->FadeIn();
        },
        Retroactive);
}

}  // namespace ZVK
