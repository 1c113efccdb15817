#pragma once

#include "foundation/BaseUiHandler.h"
#include "foundation/StringExtensions.h"

#include <string>

namespace Engine {
class Button;
class DoubleTap;
class Text;
}  // namespace Engine

namespace ZVK {

struct IStringCollectionService;
class LocalizationManager;

// What a popup says: the texts of a group, such as "popup.close_app", or its own where it names none.
struct PopupTexts {
    std::string Path;
    std::string Title, Content;
    std::string Yes, No;  // `Yes` is also the caption of a lone button
    Tags TagValues;
};

// The paper of a standard popup: a title, a text, and up to two buttons. It follows the language while it is open.
class PopupPanel : public Component {
    COMPONENT(PopupPanel, Component)
public:
    void Say(PopupTexts texts);
    const std::string& Content() const;  // as it stands there
    Button* Yes() const { return _yesButton.get(); }
    Button* No() const { return _noButton.get(); }

protected:
    void OnCreate() override;

private:
    void Refresh();

    Ref<Text> _content;
    Optional<Text> _title, _yesLabel, _noLabel;
    Optional<Button> _yesButton, _noButton;
    std::string _defaultTexts;  // a group for what nobody says
    PopupTexts _texts;
    Inject<IStringCollectionService> _stringCollectionService;
    Inject<LocalizationManager> _localization;
};

// A popup that ends with one answer. It is a question, or a notice, whose OK counts as a Yes. Only the first answer of
// a showing counts, however fast the player taps.
class GenericPopup : public BasePopupUiHandler {
    COMPONENT(GenericPopup, BasePopupUiHandler)
public:
    struct Request {
        PopupTexts Texts;
        Callback<> OnYes, OnNo;
        Callback<> OnUnanswered;  // where the popup can be closed without either
        Callback<> OnBack;        // where the back key answers neither
        Callback<> OnHide;        // runs first, whatever the answer; also when nothing is shown
        bool IsNoButtonInteractable = true;
        bool IsCostly = false;  // Yes spends something
    };
    virtual void Ask(Request request);
    void Show() override;  // by itself: as it was asked last

    // The back key: a No where there is one, or else the OK, unless the request wants something else.
    void Cancel() override;
    // For notices that go by themselves: their clip calls it at its end. A long text stays a little longer, unless the
    // next one waits.
    void ExecuteOnAnimationEnd();
    void Leave();            // at once
    bool IsAwaited = false;  // by the next one

protected:
    void OnCreate() override;
    virtual void SayYes();
    void SayNo();
    void SayNothing();

    // Whether the popup still waits for its answer; it doesn't any more then.
    bool TakeAnswer() { return std::exchange(_isWaiting, false); }
    // What is to run once the popup is hidden.
    Callback<> Finish(Callback<> action = {});

    Ref<PopupPanel> _panel;

private:
    void Answer(std::string_view sound, const Callback<>& action);
    Routine GoAfter(float seconds);

    Request _request;
    bool _isWaiting = false;
    RoutineId _reading;
    Inject<Engine::DoubleTap> _doubleTap;
};

}  // namespace ZVK
