#include "story/tutorial/TutorialPages.h"

#include "engine/Layouts.h"
#include "foundation/BaseUiHandler.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "story/tutorial/DialogueUIHandler.h"

namespace ZVK {

namespace {

// A step over a screen with a button that it may point at.
void ShowStep(Pilot& pilot, SceneObject& stage, Dialogue step) {
    auto& layouts = pilot.Client().Get<Layouts>();
    layouts.Build("gallery/backdrop", stage);
    SceneObject& button = *layouts.Build("parts/button", stage);
    button.SetWorldPosition({360, 1130, 0});
    button.Add<InteractiveTutorialTarget>().SetId("battle");
    auto view = layouts.Build("tutorial/dialogue", stage)->Get<DialogueUIHandler>();
    view->Show();
    view->SetDialogue(std::make_shared<const Dialogue>(std::move(step)));
}

void ShowSpoken(Pilot& pilot, SceneObject& stage) {
    ShowStep(pilot, stage,
        {.DialogueType = TutorialDialogueType::Conversation,
            .Portrait = "hero/pyra",
            .Text = "There you are. The lanterns have been asking for you, in their way.\n\nThey flicker."});
}

void ShowPointing(Pilot& pilot, SceneObject& stage) {
    ShowStep(pilot, stage,
        {.Type = TutorialTaskType::ActionWithDialogue,
            .DialogueType = TutorialDialogueType::Conversation,
            .ConversationDialogueSide = TutorialDialogueConversationSide::Right,
            .Portrait = "hero/borrik",
            .Text = "Strike while it is hot. Here.",
            .ButtonId = "battle"});
}

void ShowTextBox(Pilot& pilot, SceneObject& stage) {
    ShowStep(pilot, stage,
        {.Type = TutorialTaskType::ActionWithDialogue,
            .Portrait = "hero/faelyn/token",
            .Text = "I shoot better from the back. Draw me there.",
            .Position = {0, -120},
            .TargetPosition = {-120, 160},
            .TargetSize = {180, 220},
            .PointerType = PointerType::Hold});
}

void ShowFrame(Pilot& pilot, SceneObject& stage) {
    ShowPointing(pilot, stage);
    pilot.Client().Get<Layouts>().Build("tutorial/frame-switch", stage);
    pilot.Tap("FrameSwitch");
}

void ShowElements(Pilot& pilot, SceneObject& stage) {
    ShowSpoken(pilot, stage);
    SceneObject& elements = *pilot.Client().Get<Layouts>().Build("tutorial/elements", stage);
    pilot.Wait(0.1);  // it hides until a step asks for it
    elements.SetActive(true);
    pilot.Wait(1);
}

void ShowGuide(Pilot& pilot, SceneObject& stage) {
    pilot.Client().Get<Layouts>().Build("tutorial/guide", stage)->Get<BaseUiHandler>()->FadeIn();
    pilot.Wait(0.5);
    pilot.Tap("Guide/Panel/Next");
}

constexpr GalleryPage tutorialPages[] = {
    {"lesson spoken", &ShowSpoken},
    {"lesson pointing", &ShowPointing},
    {"lesson text box", &ShowTextBox},
    {"lesson elements", &ShowElements},
    {"lesson frame", &ShowFrame},
    {"lesson guide", &ShowGuide},
};

}  // namespace

GalleryPages TutorialPages() { return tutorialPages; }

}  // namespace ZVK
