#include "story/tutorial/DialoguePopups.h"

#include "engine/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/StringExtensions.h"

namespace ZVK {

DEFINE_COMPONENT(BaseDialoguePopupUIHandler, FIELDS(), EVENTS())

// ---- The text box

DEFINE_COMPONENT(DialoguePopupUIHandler, FIELDS(_image, _text), EVENTS())

void DialoguePopupUIHandler::SetContentData(std::shared_ptr<const Dialogue> step) {
    if (!step) return Hide();
    FadeIn();
    if (_image) {
        _image->Shown = step->Portrait.empty() ? nullptr : _pictures->Get(step->Portrait);
        _image->Object().SetActive(_image->Shown != nullptr);
    }
    if (_text) _text->SetValue(step->GetDialogue());
    Object().SetPosition({step->Position.X, step->Position.Y, 0});
}

// ---- The conversation

DEFINE_COMPONENT(ConversationDialoguePopupUIHandler,
    FIELDS(_leftPortrait, _rightPortrait, _text, _textBox, _stand, _continue, _namePlate, _nameText), EVENTS())

void ConversationDialoguePopupUIHandler::SetContentData(std::shared_ptr<const Dialogue> step) {
    Sprite left = _leftPortrait->Shown, right = _rightPortrait->Shown;
    bool isOpen = Object().IsActiveInHierarchy() && _restingPlace && _stand->Position() == *_restingPlace;
    for (Image* portrait : {_leftPortrait.get(), _rightPortrait.get()}) {
        portrait->Shown = nullptr;
        portrait->Object().SetActive(false);
    }
    if (!_restingPlace) _restingPlace = _stand->Position();
    _stand->SetPosition(*_restingPlace);
    _page = 0;
    if (!step) return Hide();

    bool isLeft = step->ConversationDialogueSide == TutorialDialogueConversationSide::Left;
    Image& portrait = *(isLeft ? _leftPortrait : _rightPortrait);
    if (!step->Portrait.empty()) portrait.Shown = _pictures->Get(step->Portrait);
    portrait.Object().SetActive(portrait.Shown != nullptr);
    portrait.Object().SetScale({step->FlipPortrait ? -1.0f : 1.0f, 1, 1});
    ShowName(step->Portrait);
    _pages = GetSplitContentText(step->GetDialogue());
    _endsWithTap = step->Type == TutorialTaskType::DialogueOnly;
    ShowPage();
    // Whoever goes on speaking stays, unless the paper has to make room.
    if (isOpen && _endsWithTap && portrait.Shown && portrait.Shown == (isLeft ? left : right))
        _textBox->SetTrigger("DialogueTextFade");
    else
        FadeIn();
}

// Pictures of heroes bear their names: "hero/faelyn".
void ConversationDialoguePopupUIHandler::ShowName(std::string_view portrait) {
    constexpr std::string_view heroes = "hero/";
    bool isHero = portrait.starts_with(heroes) && portrait.size() > heroes.size();
    _namePlate->SetActive(isHero);
    if (!isHero) return;
    std::string name(portrait.substr(heroes.size()));
    name = name.substr(0, name.find('/'));
    name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    _nameText->SetValue(name);
}

void ConversationDialoguePopupUIHandler::ShowPage() {
    if (_page < _pages.size()) _text->SetValue(_pages[_page]);
    _continue->SetActive(_endsWithTap || _page + 1 < _pages.size());
}

Callback<> ConversationDialoguePopupUIHandler::GetBorderClickedCallback() {
    return On(&ConversationDialoguePopupUIHandler::AdvanceDialogueText);
}

void ConversationDialoguePopupUIHandler::AdvanceDialogueText() {
    if (++_page >= _pages.size()) return _onTaskDone();
    ShowPage();
    _textBox->SetTrigger("DialogueTextFade");
}

void ConversationDialoguePopupUIHandler::KeepClearOf(const Rect& target) {
    constexpr float Gap = 24;
    Rect area = _stand->ScreenArea();
    if (!area.Overlaps(target)) return;
    float rise = area.Bottom() - (target.Y - Gap);
    if (rise <= area.Y) return _stand->SetPosition(_stand->Position() - Vector3(0, rise));
    for (Image* portrait : {_leftPortrait.get(), _rightPortrait.get()}) portrait->Object().SetActive(false);
}

}  // namespace ZVK
