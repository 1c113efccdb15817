#include "story/tutorial/TutorialViews.h"

#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Theme.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace ZVK {

DEFINE_COMPONENT(InteractiveTutorialScrollRectHandler, FIELDS(_scrollRect), EVENTS())

void InteractiveTutorialScrollRectHandler::OnCreate() {
    auto refresh = [this] { _scrollRect->IsVertical = !_tutorialManager->IsTutorialInProgress(); };
    refresh();  // the lesson may have led here
    _signalManager->Subscribe<InteractiveTutorialStartSignal>(this, [this] { _scrollRect->IsVertical = false; });
    _signalManager->Subscribe<InteractiveTutorialTaskFinishedSignal>(this, refresh);
    _signalManager->Subscribe<InteractiveTutorialFinishSignal>(this, [this] { _scrollRect->IsVertical = true; });
}

DEFINE_COMPONENT(InterativeTutorialVFX, FIELDS(_type), EVENTS())

void InterativeTutorialVFX::OnCreate() {
    auto show = [this](bool isShown) {
        if (!_playerProgress->IsInFreePlay()) Object().SetActive(isShown);
    };
    _signalManager->Subscribe<TutorialVFXRequestSignal>(this, [this, show](const TutorialVFXRequestSignal& request) {
        if (request.TutorialVFX == _type) show(true);
    });
    _signalManager->Subscribe<InteractiveTutorialTaskFinishedSignal>(this, [show] { show(false); });
}

void InterativeTutorialVFX::Start() { Object().SetActive(false); }

DEFINE_COMPONENT(InteractiveTutorialDebugUI, FIELDS(_button, _text, _image), EVENTS())

void InteractiveTutorialDebugUI::OnCreate() { _button->Clicked.Add({this, &InteractiveTutorialDebugUI::Toggle}); }

void InteractiveTutorialDebugUI::Toggle() {
    _isOn = !_isOn;
    _text->SetValue(_isOn ? "On" : "Off");
    _image->Tint = _theme->GetColor(_isOn ? "success" : "danger");
    _signalManager->Fire(TutorialDebugToggleSignal(_isOn));
}

}  // namespace ZVK
