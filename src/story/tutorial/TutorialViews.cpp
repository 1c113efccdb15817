#include "story/tutorial/TutorialViews.h"

#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Theme.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"

namespace ZVK {

DEFINE_COMPONENT(InteractiveTutorialScrollRectHandler, FIELDS(_scrollRect), EVENTS())

void InteractiveTutorialScrollRectHandler::Update() {
    const auto& step = _tutorialManager->CurrentDialogue;
    _scrollRect->IsVertical = !_tutorialManager->IsTutorialInProgress() || (step && step->HideBlocker);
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

DEFINE_COMPONENT(
    TutorialPopupUiHandler, FIELDS(_nextButton, _previousButton, _closeButton, _content, _pageToggles), EVENTS())

void TutorialPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _nextButton->Clicked.Add(On([this] { ShowPage(_page + 1); }));
    _previousButton->Clicked.Add(On([this] { ShowPage(_page - 1); }));
    _closeButton->Clicked.Add(On([this] { Cancel(); }));
    for (size_t i = 0; i < _pageToggles.size(); ++i)
        _pageToggles[i]->Changed.Add(On([this, i](bool isOn) {
            if (isOn) ShowPage(i);
        }));
    ShowPage(0);
}

void TutorialPopupUiHandler::ShowPage(size_t page) {
    const auto& pages = _content->Children();
    if (page >= pages.size()) return;
    _page = page;
    for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(i == page);
    if (page < _pageToggles.size()) _pageToggles[page]->SetOnQuietly(true);
    _previousButton->SetInteractable(page > 0);
    _nextButton->SetInteractable(page + 1 < pages.size());
}

DEFINE_COMPONENT(InteractiveTutorialDebugUI, FIELDS(_button, _text, _image), EVENTS())

void InteractiveTutorialDebugUI::OnCreate() { _button->Clicked.Add(On(&InteractiveTutorialDebugUI::Toggle)); }

void InteractiveTutorialDebugUI::Toggle() {
    _isOn = !_isOn;
    _text->SetValue(_isOn ? "On" : "Off");
    _image->Tint = _theme->GetColor(_isOn ? "success" : "danger");
    _signalManager->Fire(TutorialDebugToggleSignal(_isOn));
}

}  // namespace ZVK
