#include "hub/HubWidgets.h"

#include "data/player/PlayerProgress.h"
#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/Tweens.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationObject.h"
#include "foundation/UiLayerSaverService.h"
#include "foundation/UiSignals.h"
#include "views/popups/PopupManager.h"

namespace ZVK {

DEFINE_COMPONENT(StartupsPopupSequenceManager, FIELDS(), EVENTS())
DEFINE_COMPONENT(ComingSoonContentUIView, FIELDS(_text), EVENTS())
DEFINE_COMPONENT(PageStill, FIELDS(_image), EVENTS())
DEFINE_COMPONENT(PageLeavesStill, FIELDS(), EVENTS(LeaveStill))
DEFINE_COMPONENT(SimpleUIDisabler, FIELDS(_hide, _image, _text), EVENTS())

void StartupsPopupSequenceManager::Start() { _popupManager->DisplayStartupPopups(); }

void ComingSoonContentUIView::SetTextAsStory(bool isStory) {
    _text->SetStringID(isStory ? "LABEL_COMING_SOON_STORY" : "LABEL_COMING_SOON_CHRONICLE");
}

void PageStill::OnCreate() {
    // What opens over a page stands before a still of its own, which mustn't show two pages. What opens in place of the
    // next page does so at once, and appears over the last one.
    _signalManager->Subscribe<SetUiLayerSignal>(this, [this] {
        if (_takenIn == _time->Frame)
            _image->ShowTexture(_page);
        else
            Drop();
    });
}

void PageStill::Take() {
    // What covers the page fades by itself.
    if (_uiLayers->GetCurrentUiLayer() != UiLayer::Main || _uiLayers->IsPictureLeaving()) return;
    // A lesson's dark is in the picture, and would lie over it once more.
    if (_tutorial && _tutorial->IsTutorialInProgress() && _uiLayers->LeavePicture()) return Drop();
    bool isFading = Object().IsActive();
    auto seen = _screen->TakePicture();
    Drop();
    if (!seen) return;
    _page = isFading ? _screen->TakePicture() : seen;
    _takenIn = _time->Frame;
    _image->ShowTexture(seen);
    _image->Tint = {};
    Object().SetActive(true);
    _tweens->Tint(*_image, {1, 1, 1, 0}, 0.22f).With(Ease::InQuad).InRealTime().Then(On(&PageStill::Drop));
}

void PageStill::Drop() {
    _tweens->Kill(*_image);
    _image->ShowTexture(nullptr);
    _page = nullptr;
    Object().SetActive(false);
}

void SimpleUIDisabler::SetInteractableButton() {
    if (!_playerProgress) return;
    bool isFree = _playerProgress->IsInFreePlay();
    if (_hide) return Object().SetActive(isFree);
    Color tint = isFree ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1};
    if (_image) _image->Tint = tint;
    if (_text) _text->Tint = tint;
}

}  // namespace ZVK
