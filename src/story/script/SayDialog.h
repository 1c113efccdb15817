#pragma once

#include "engine/Pictures.h"
#include "engine/Pointer.h"
#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "foundation/LocalizationManager.h"

#include <string>
#include <vector>

namespace Engine {
class Image;
class Text;
}  // namespace Engine

namespace ZVK {
class IAudioManager;
}

namespace ZVK::Story {

using namespace Engine;

class SayDialog;

// Somebody who speaks in a set: the name on the dialogue box, and the portraits that the stage can show.
class StoryCharacter : public Component {
    COMPONENT(StoryCharacter, Component)
public:
    const std::string& NameIn(std::string_view language) const;
    // The figure itself first, then its expressions.
    std::vector<Sprite> Portraits;
    SayDialog* OwnDialog() const { return _sayDialog.get(); }

private:
    std::string _nameText, _nameTextEN;  // the object's name where nothing is said
    Optional<SayDialog> _sayDialog;      // that this one speaks through
};

// Writes a text letter by letter.
class Writer : public Component {
    COMPONENT(Writer, Component)
public:
    float WritingSpeed = 55;  // letters a second; 0 writes everything at once

    // What is there already stays when the new text begins with it.
    void Write(std::string text);
    void WriteAll();
    bool IsWriting() const { return _written < _length; }
    void Pause() { _isPaused = true; }
    void Resume() { _isPaused = false; }
    bool IsPaused() const { return _isPaused; }
    const std::string& Written() const { return _value; }

protected:
    void Update() override;

private:
    void Show();

    Ref<Text> _text;
    Inject<Time> _time;
    std::string _value;
    float _written = 0, _length = 0;  // letters
    bool _isPaused = false;
};

enum class ClickMode { Disabled, ClickAnywhere, ClickOnDialog };
ENUM_NAMES(ClickMode, Disabled, ClickAnywhere, ClickOnDialog)

// Hears the taps that lead through a dialogue. It lies on a widget that covers the screen.
class DialogInput : public Component, public IPressTarget {
    COMPONENT(DialogInput, Component)
public:
    Story::ClickMode ClickMode = Story::ClickMode::ClickOnDialog;
    Event<> Tapped;

    void OnTap(const PointerEvent& event) override;

private:
    Ref<SceneObject> _dialog;  // where a tap counts in the mode `ClickOnDialog`
};

// The dialogue box. It comes with the first line and goes when nobody says anything any more.
class SayDialog : public Component {
    COMPONENT(SayDialog, Component)
public:
    struct Manner {
        bool ExtendPrevious = false;  // goes on behind the text before
        bool WaitForClick = true, FadeWhenDone = true;
    };
    // One that was told.
    struct Line {
        std::string Name, Text;
    };

    // Null for the voice that tells the story.
    void SetCharacter(const StoryCharacter* character, std::string_view language);
    void SetCharacterImage(Sprite image);
    Routine Say(std::string text, Manner manner);
    Writer& GetWriter() const { return *_writer; }

    // The last ones, the newest at the end.
    const std::vector<Line>& History() const { return _history; }
    void Remember(Line line);  // also of what was said in another box, such as a letter
    Event<> Remembered;

protected:
    void OnCreate() override;
    void Update() override;

private:
    void OnTapped();
    void FadeTo(float opacity);

    Ref<SceneObject> _box;
    Ref<Writer> _writer;
    Ref<DialogInput> _input;
    Ref<SceneObject> _namePlate, _continue;
    Ref<Text> _nameText;
    Optional<Image> _characterImage;

    Inject<Tweens> _tweens;
    Inject<Time> _time;
    Inject<IAudioManager, Maybe> _audio;
    std::vector<Line> _history;
    std::string _name;
    bool _isWaiting = false;  // for the tap after a line
    bool _isShown = false;
    float _silence = -1;  // for how long nobody has said anything; less than 0 while it doesn't count
};

}  // namespace ZVK::Story
