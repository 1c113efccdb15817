#include "foundation/BackButtonController.h"

#include "engine/SceneObject.h"
#include "engine/Screen.h"
#include "foundation/UiLayerSaverService.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(BackButtonController, FIELDS(), EVENTS())

namespace {

// A line that goes by itself stands in nobody's way.
bool TakesKey(const Ref<BaseUiHandler>& ui) {
    return ui && ui->Object().Layer != static_cast<uint8_t>(UiLayer::Persistance);
}

}  // namespace

void BackButtonController::Initialize() {
    _isBackButtonActive = true;
    _signalManager->Subscribe<OpenUISignal>(this, &BackButtonController::AddToQueue);
    _signalManager->Subscribe<CloseUISignal>(this, &BackButtonController::RemoveFromQueue);
    _signalManager->Subscribe<PauseBackButtonSignal>(this, [this] { _isBackButtonActive = false; });
    _signalManager->Subscribe<ResumeBackButtonSignal>(this, [this] { _isBackButtonActive = true; });
}

BackButtonController::Stack& BackButtonController::StackOf(BaseUiHandler& ui) {
    return dynamic_cast<BasePopupUiHandler*>(&ui) ? _popupUIStack : _screenUIStack;
}

// A view that opens again moves to the top, but below the standard popups, which lie over all others.
void BackButtonController::AddToQueue(const OpenUISignal& signal) {
    if (!TakesKey(signal.UI)) return;
    Stack& stack = StackOf(*signal.UI);
    std::erase(stack, signal.UI);
    auto place = stack.end();
    if (!signal.UI->Object().OutlivesScenes())
        while (place != stack.begin() && place[-1] && place[-1]->Object().OutlivesScenes()) --place;
    stack.insert(place, signal.UI);
}

void BackButtonController::RemoveFromQueue(const CloseUISignal& signal) {
    if (!TakesKey(signal.UI)) return;
    if (IsLeaving(signal.UI.get())) _closedLast = signal.UI;
    Stack& stack = StackOf(*signal.UI);
    if (!stack.empty() && stack.back() == signal.UI) stack.pop_back();
}

// A popup that has opened a screen isn't drawn until that one closes.
bool BackButtonController::IsCovered(const BaseUiHandler& ui) const {
    const UiBackgroundHandler* layer = ui.UiBackgroundHandler();
    return _layers && layer && layer->UiLayer() == UiLayer::Popup && _layers->GetCurrentUiLayer() == UiLayer::Overlay;
}

// Views that nobody sees keep their place and are passed over.
BaseUiHandler* BackButtonController::TopOf(Stack& stack) const {
    std::erase_if(stack, [](const auto& ui) { return !ui; });
    for (size_t i = stack.size(); i-- > 0;)
        if (stack[i]->Object().IsActiveInHierarchy() && !IsCovered(*stack[i])) return stack[i].get();
    return nullptr;
}

bool BackButtonController::IsLeaving(const BaseUiHandler* ui) {
    return ui && ui->Object().IsLeaving && ui->Object().IsActiveInHierarchy();
}

// The curtain and the loading overlay outlive scenes, and lie over all but the standard popups.
bool BackButtonController::IsHeldOff(const BaseUiHandler* top) const {
    const SceneObject* hit = _screen->HitAt(_screen->Size() * 0.5f);
    return hit && hit->OutlivesScenes() && !(top && top->Object().OutlivesScenes());
}

void BackButtonController::Update() {
    if (!_input->WasReleased(Key::Back)) return;
    if ((_tutorialManager && _tutorialManager->IsTutorialInProgress()) ||
        (_campaignPlayer && _campaignPlayer->IsPlayingStory()))
        return;
    if (!_isBackButtonActive) return _signalManager->Fire(StackLogSignal("Back button Halted"));
    BaseUiHandler* top = TopOf(_popupUIStack);
    if (!top) top = TopOf(_screenUIStack);
    if (IsLeaving(top) || IsLeaving(_closedLast.get()) || IsHeldOff(top)) return;
    if (_layers && _layers->IsPictureLeaving()) return;
    if (top)
        _signalManager->Fire(ReturnSignal(top));
    else
        _signalManager->Fire(CloseAppSignal());
}

}  // namespace ZVK
