#include "hub/HubWidgets.h"

#include "data/player/PlayerProgress.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "views/popups/PopupManager.h"

namespace ZVK {

DEFINE_COMPONENT(StartupsPopupSequenceManager, FIELDS(), EVENTS())
DEFINE_COMPONENT(ComingSoonContentUIView, FIELDS(_text), EVENTS())
DEFINE_COMPONENT(SimpleUIDisabler, FIELDS(_hide, _image, _text), EVENTS())

void StartupsPopupSequenceManager::Start() { _popupManager->DisplayStartupPopups(); }

void ComingSoonContentUIView::SetTextAsStory(bool isStory) {
    _text->SetStringID(isStory ? "LABEL_COMING_SOON_STORY" : "LABEL_COMING_SOON_CHRONICLE");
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
