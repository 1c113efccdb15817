#include "views/popups/GenericPopup.h"

#include "engine/DoubleTap.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringCollectionService.h"

#include <algorithm>

namespace ZVK {

// ---- The paper

DEFINE_COMPONENT(
    PopupPanel, FIELDS(_title, _content, _yesLabel, _noLabel, _yesButton, _noButton, _defaultTexts), EVENTS())

void PopupPanel::OnCreate() {
    _localization->OnLanguageChanged.Add(On([this](Language) { Refresh(); }));
}

void PopupPanel::Say(PopupTexts texts) {
    _texts = std::move(texts);
    Refresh();
}

const std::string& PopupPanel::Content() const { return _content->Value(); }

void PopupPanel::Refresh() {
    bool hasOwn = _texts.Path.empty();
    const std::string& path = hasOwn ? _defaultTexts : _texts.Path;
    StringGroupModel group = path.empty() ? StringGroupModel() : _stringCollectionService->GetStringGroup(path);
    auto show = [&](const Ref<Text>& text, const std::string& own, auto... ids) {
        bool isOwn = path.empty() || (hasOwn && !own.empty());
        if (text) text->SetValue(ReplaceTag(isOwn ? own : group.Get(ids...), _texts.TagValues));
    };
    show(_title, _texts.Title, "HEADER_TITLE");
    show(_content, _texts.Content, "LABEL_DESCRIPTION");
    if (_noButton)
        show(_yesLabel, _texts.Yes, "BUTTON_YES", "BUTTON_YES", "Yes");
    else
        show(_yesLabel, _texts.Yes, "BUTTON_OK", "BUTTON_OK", "OK");
    show(_noLabel, _texts.No, "BUTTON_NO", "BUTTON_NO", "No");
}

// ---- The popup

DEFINE_COMPONENT(GenericPopup, FIELDS(_panel), EVENTS(ExecuteOnAnimationEnd))

void GenericPopup::OnCreate() {
    BasePopupUiHandler::OnCreate();
    if (_panel->Yes()) _panel->Yes()->Clicked.Add(On(&GenericPopup::SayYes));
    if (_panel->No()) _panel->No()->Clicked.Add(On(&GenericPopup::SayNo));
}

void GenericPopup::Ask(Request request) {
    StopRoutine(_reading);  // it was about the text before
    _request = std::move(request);
    _isWaiting = true;
    _doubleTap->Renew(Object());  // who has answered the last question twice hasn't read this one
    _panel->Say(_request.Texts);
    if (_panel->Yes()) _panel->Yes()->IsCostly = _request.IsCostly;
    if (_panel->No()) _panel->No()->SetInteractable(_request.IsNoButtonInteractable);
    FadeIn();
}

void GenericPopup::Show() {
    _isWaiting = true;
    BasePopupUiHandler::Show();
}

Callback<> GenericPopup::Finish(Callback<> action) {
    return On([onHide = _request.OnHide, action] {
        onHide();
        action();
    });
}

void GenericPopup::Answer(std::string_view sound, const Callback<>& action) {
    if (!TakeAnswer()) return;
    if (action || IsAwaited) return Close(sound, Finish(action));
    if (_audioManager) _audioManager->PlaySfx(sound);
    FadeOutWith(Finish(), true);  // nothing follows, so it needn't leave its picture
}

void GenericPopup::SayYes() { Answer("SFX_ButtonAccept", _request.OnYes); }
void GenericPopup::SayNo() { Answer("SFX_ButtonCancel", _request.OnNo); }
void GenericPopup::SayNothing() { Answer("SFX_ButtonCancel", _request.OnUnanswered); }

void GenericPopup::Cancel() {
    if (_request.OnBack) {
        Answer("SFX_ButtonCancel", _request.OnBack);
    } else if (_panel->No()) {
        SayNo();
    } else {
        SayYes();
    }
}

void GenericPopup::ExecuteOnAnimationEnd() {
    auto letters = std::ranges::count_if(_panel->Content(), [](char byte) { return (byte & 0xc0) != 0x80; });
    _reading = StartRoutine(GoAfter(IsAwaited ? 0 : std::clamp((letters - 20) / 15.f, 0.f, 2.f)));
}

void GenericPopup::Leave() {
    StopRoutine(_reading);
    _reading = StartRoutine(GoAfter(0));
}

Routine GenericPopup::GoAfter(float seconds) {
    co_await RealSeconds(seconds);
    if (TakeAnswer()) FadeOut(Finish(_request.OnYes));
}

}  // namespace ZVK
