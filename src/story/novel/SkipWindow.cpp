#include "story/novel/SkipWindow.h"

#include "data/campaign/ChronicleDataManager.h"
#include "engine/Animator.h"
#include "engine/Input.h"
#include "engine/Screen.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "foundation/SharingButtonUI.h"

namespace ZVK::Story {

DEFINE_COMPONENT(SkipHandler, FIELDS(), EVENTS(Hide, AnimEventOnUiAnimationDone))
DEFINE_COMPONENT(SkipWindow,
    FIELDS(_fm, _dialogInputs, _writers, _skipButton, _cancelButton, _chatLogButton, _shareButton, _menuButtons,
        _skipWindow, _skipWindowAnim, _summary),
    EVENTS())
DEFINE_COMPONENT(SkipButton,
    FIELDS(_menu, _skipAnim, _skipObject, _buttonSkip, _skipWindowAnim, _fadeSkip, _fadeFlowchart),
    EVENTS(EnableSkipButton, DisableSkipButton))
DEFINE_COMPONENT(ChatLog, FIELDS(_openButton, _closeButton, _window, _view, _text, _dialog, _input), EVENTS())
DEFINE_COMPONENT(StoryTitle, FIELDS(_fm, _number, _name), EVENTS())

namespace {
constexpr float fadeOut = 0.2f;

// Whether the device's back key presses this button, which a finger could reach.
bool IsPressedByKey(const Button& button, const Input& keys, const Screen& screen) {
    if (!keys.WasReleased(Key::Back) || !button.IsActiveAndEnabled()) return false;
    const SceneObject* hit = screen.HitAt(button.Object().ScreenArea().Center());
    return hit && hit->IsBelow(button.Object());
}

}  // namespace

void SkipWindow::OnCreate() {
    _skipButton->Clicked.Add(On(&SkipWindow::OpenSkipWindow));
    _cancelButton->Clicked.Add(On(&SkipWindow::CloseSkipWindow));
}

void SkipWindow::Start() {
    if (_shareButton) _shareButton->ManualSetButtonID(std::string(_fm->ShareId()));
}

void SkipWindow::Update() {
    if (IsPressedByKey(*_cancelButton, *_keys, *_screen)) CloseSkipWindow();
}

void SkipWindow::SetMenu(bool isOpen) {
    _skipButton->SetInteractable(isOpen);
    _chatLogButton->SetInteractable(isOpen);
    for (const auto& button : _menuButtons) button->SetInteractable(isOpen);
}

void SkipWindow::OpenSkipWindow() {
    SetMenu(false);
    _summary->SetValue(_fm->GetCurrentFlowchartSummary());
    _skipWindow->SetActive(true);
    for (const auto& input : _dialogInputs) input->ClickMode = ClickMode::Disabled;
    for (const auto& writer : _writers) writer->Pause();
}

void SkipWindow::CloseSkipWindow() {
    _skipWindowAnim->SetTrigger("Fade Out");
    StartRoutine(GoOn());
}

Routine SkipWindow::GoOn() {
    co_await RealSeconds(fadeOut);
    _skipWindow->SetActive(false);
    SetMenu(true);
    for (const auto& input : _dialogInputs) input->ClickMode = ClickMode::ClickOnDialog;
    for (const auto& writer : _writers) writer->Resume();
}

void SkipButton::OnCreate() {
    _flowchartManager = Object().GetAbove<FlowchartManager>();
    _buttonSkip->Clicked.Add(On(&SkipButton::OnSkip));
    if (auto sequence = _fadeFlowchart->Get<Flowchart>())
        sequence->Ended.Add({_flowchartManager.get(), &FlowchartManager::Finish});
}

void SkipButton::EnableSkipButton() {
    _menuLeaving.Kill();
    _menu->SetActive(true);
    _menu->Opacity = 1;
    _skipObject->SetActive(true);
    _skipAnim->SetTrigger("FadeIn");
}

// The picture goes dark now: there is nothing left to share or to read again.
void SkipButton::DisableSkipButton() {
    _skipAnim->SetTrigger("FadeOut");
    _menuLeaving = _tweens->Fade(*_menu, 0, 0.3f).InRealTime().Then(On([this] { _menu->SetActive(false); }));
}

void SkipButton::OnSkip() {
    if (std::exchange(_isSkipping, true)) return;
    if (_flowchartManager) _flowchartManager->TriggerSkip();
    _skipWindowAnim->SetTrigger("Fade Out");
    StartRoutine(Fade());
}

Routine SkipButton::Fade() {
    co_await RealSeconds(fadeOut);
    _fadeSkip->SetActive(true);
    _fadeFlowchart->SetActive(true);
}

void ChatLog::OnCreate() {
    _openButton->Clicked.Add(On(&ChatLog::Open));
    _closeButton->Clicked.Add(On(&ChatLog::Close));
    _openButton->Object().SetActive(false);
    _dialog->Remembered.Add(On([this] { _openButton->Object().SetActive(true); }));
}

void ChatLog::Update() {
    if (IsPressedByKey(*_closeButton, *_keys, *_screen)) Close();
}

void ChatLog::Open() {
    std::string text;
    for (const SayDialog::Line& line : _dialog->History()) {
        if (!text.empty()) text += "\n\n";
        if (!line.Name.empty()) text += "<b><color=#B92A1C>" + line.Name + "</color></b>\n";
        text += line.Text;
    }
    _text->SetValue(std::move(text));
    _window->SetActive(true);
    _input->ClickMode = ClickMode::Disabled;
    _dialog->GetWriter().Pause();
    StartRoutine(ShowNewest());
}

Routine ChatLog::ShowNewest() {
    co_await NextFrame();  // the text has got its height
    _view->SetVerticalPosition(0);
}

void ChatLog::Close() {
    _window->SetActive(false);
    _input->ClickMode = ClickMode::ClickOnDialog;
    _dialog->GetWriter().Resume();
}

void StoryTitle::OnCreate() {
    _fm->SceneStarted.Add(On([this] {
        _number->SetValue(_fm->SceneName());
        _name->SetValue(Name());
    }));
}

// The segments of chronicles have names of their own, by which the player knows them from the hero's page.
std::string StoryTitle::Name() const {
    if (_chronicles)
        for (const auto& chronicle : _chronicles->Chronicle())
            if (_fm->VnId() == GetOriginalName(*chronicle) + "Chronicle")
                if (auto segment = ChronicleDataManager::GetSegment(*chronicle, _fm->SceneName()))
                    return GetChronicleEpisode(*chronicle, *segment);
    return Localize("STORY_TITLE", _fm->SceneName(), _fm->SegmentTitle());
}

}  // namespace ZVK::Story
