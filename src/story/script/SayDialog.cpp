#include "story/script/SayDialog.h"

#include "engine/Time.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/IAudioManager.h"

namespace ZVK::Story {

DEFINE_COMPONENT(StoryCharacter, FIELDS(Portraits, _nameText, _nameTextEN, _sayDialog), EVENTS())
DEFINE_COMPONENT(Writer, FIELDS(WritingSpeed, _text), EVENTS(Pause, Resume))
DEFINE_COMPONENT(DialogInput, FIELDS(ClickMode, _dialog), EVENTS())
DEFINE_COMPONENT(SayDialog, FIELDS(_box, _writer, _input, _namePlate, _continue, _nameText, _characterImage), EVENTS())

const std::string& StoryCharacter::NameIn(std::string_view language) const {
    const std::string& name = language == "EN" && !_nameTextEN.empty() ? _nameTextEN : _nameText;
    return name.empty() ? Object().Name : name;
}

// ---- Writing

namespace {

// Tags aren't written letter by letter.
float CountLetters(std::string_view text) {
    int letters = 0;
    bool isInTag = false;
    for (char c : text) {
        if (c == '<') isInTag = true;
        letters += !isInTag && (c & 0xc0) != 0x80;
        if (c == '>') isInTag = false;
    }
    return static_cast<float>(letters);
}

}  // namespace

void Writer::Write(std::string text) {
    _written = text.starts_with(_value) && !_value.empty() ? CountLetters(_value) : 0;
    _length = CountLetters(text);
    _value = std::move(text);
    _text->SetValue(_value);
    if (WritingSpeed <= 0) return WriteAll();
    Show();
}

void Writer::WriteAll() {
    _written = _length;
    Show();
}

void Writer::Update() {
    if (_isPaused || !IsWriting()) return;
    _written = std::min(_length, _written + _time->UnscaledDelta * WritingSpeed);
    Show();
}

void Writer::Show() { _text->Written = _length > 0 ? _written / _length : 1; }

void DialogInput::OnTap(const PointerEvent& event) {
    bool counts = ClickMode == ClickMode::ClickAnywhere ||
                  (ClickMode == ClickMode::ClickOnDialog && _dialog && _dialog->ScreenArea().Contains(event.Place));
    if (counts) Tapped();
}

// ---- The box

namespace {
constexpr float fadeTime = 0.18f, longestSilence = 0.3f;
constexpr size_t longestHistory = 60;
}  // namespace

void SayDialog::Remember(Line line) {
    if (_history.size() >= longestHistory) _history.erase(_history.begin());
    _history.push_back(std::move(line));
    Remembered();
}

void SayDialog::OnCreate() {
    _input->Tapped.Add(On(&SayDialog::OnTapped));
    _continue->SetActive(false);
    _box->Opacity = 0;
}

void SayDialog::SetCharacter(const StoryCharacter* character, std::string_view language) {
    _name = character ? character->NameIn(language) : "";
    _nameText->SetValue(_name);
    _namePlate->SetActive(!_name.empty());
}

void SayDialog::SetCharacterImage(Sprite image) {
    if (!_characterImage) return;
    _characterImage->Object().SetActive(image != nullptr);
    _characterImage->Shown = std::move(image);
}

void SayDialog::FadeTo(float opacity) {
    bool isShown = opacity > 0;
    if (std::exchange(_isShown, isShown) == isShown) return;
    _tweens->Fade(*_box, opacity, fadeTime).InRealTime();
}

Routine SayDialog::Say(std::string text, Manner manner) {
    _silence = -1;
    FadeTo(1);
    if (manner.ExtendPrevious) text = _writer->Written() + text;
    if (manner.ExtendPrevious && !_history.empty())
        _history.back().Text = text;
    else
        Remember({_name, text});
    if (_audio) _audio->PlaySfx("SFX_vn_text_box");
    _writer->Write(std::move(text));
    co_await Until([this] { return !_writer->IsWriting(); });
    if (manner.WaitForClick) {
        _isWaiting = true;
        _continue->SetActive(true);
        co_await Until([this] { return !_isWaiting; });
        _continue->SetActive(false);
    }
    if (manner.FadeWhenDone) _silence = 0;
}

void SayDialog::OnTapped() {
    if (_writer->IsPaused()) return;
    if (_writer->IsWriting())
        _writer->WriteAll();
    else
        _isWaiting = false;
}

// One line mostly follows another at once, and the box stays for it.
void SayDialog::Update() {
    if (_silence < 0) return;
    _silence += _time->UnscaledDelta;
    if (_silence >= longestSilence) FadeTo(0);
}

}  // namespace ZVK::Story
