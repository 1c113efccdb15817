#include "story/script/Commands.h"

#include "engine/Log.h"
#include "engine/Scenes.h"
#include "records/Records.h"

#include <charconv>

namespace ZVK::Story {

static constexpr const RecordInfo& (*commands[])() = {
    FOR_EACH(RECORD_ENTRY, , Say, Wait, SetVariable, RunBlock, Call, Portrait, FadeTo, MoveTo, ScaleTo, Shake)};
const RecordTable ScriptCommands = {"ZVK.Story", "zvk.story", commands};

SayDialog* Say::DialogFor(const Flowchart& flowchart, const StoryCharacter* character) {
    SayDialog* dialog = character ? character->OwnDialog() : nullptr;
    return dialog ? dialog : FindInSet<SayDialog>(flowchart);
}

Routine Say::SayThrough(SayDialog* dialog, Flowchart* flowchart, Ref<StoryCharacter> character, Sprite portrait,
    std::string text, std::string textEN, SayDialog::Manner manner) {
    const std::string& language = flowchart->Set().Get<Localization>()->ActiveLanguage();
    if (auto stage = FindInSet<PortraitStage>(*flowchart)) stage->SetSpeaker(character.get());
    dialog->SetCharacter(character.get(), language);
    dialog->SetCharacterImage(std::move(portrait));
    if (language == "EN" && !textEN.empty()) text = std::move(textEN);
    text = flowchart->SubstituteVariables(std::move(text));
    if (auto main = FindInSet<SayDialog>(*flowchart); main && main != dialog) main->Remember({"", text});
    co_await dialog->Say(text, manner);
}

Routine Say::Run(Flowchart* flowchart) {
    SayDialog* dialog = DialogFor(*flowchart, character.get());
    if (!dialog) co_return;
    SayDialog::Manner manner{extendPrevious, waitForClick, fadeWhenDone};
    co_await SayThrough(dialog, flowchart, character, nullptr, storyText, EN, manner);
}

Routine Wait::Run(Flowchart*) {
    co_await RealSeconds(duration);  // also while a battle behind the story is paused
}

Routine SetVariable::Run(Flowchart* flowchart) {
    flowchart->SetBooleanVariable(variable, value);
    co_return;
}

Routine RunBlock::Run(Flowchart* flowchart) {
    if (waitUntilFinished)
        co_await flowchart->Run(block);
    else
        flowchart->ExecuteBlock(block);
}

Routine Call::Run(Flowchart* flowchart) {
    EventArgument given;
    float number = 0;
    auto [end, problem] = std::from_chars(argument.data(), argument.data() + argument.size(), number);
    if (!argument.empty() && problem == std::errc() && end == argument.data() + argument.size())
        given = number;
    else if (!argument.empty())
        given = argument;

    auto components = (target ? *target : flowchart->Set()).GetAllBelow<Component>();
    for (Component* component : components) {
        const ComponentEvent* operation = component->ActualInfo().FindEvent(method);
        if (!operation) continue;
        operation->Call(*component, given);
        co_return;
    }
    Log::Error("{}: nothing in {} answers {}", flowchart->Object().Name, flowchart->Set().Name, method);
}

Routine Portrait::Run(Flowchart* flowchart) {
    auto stage = FindInSet<PortraitStage>(*flowchart);
    if (!stage || !character) co_return;
    PortraitOptions options{.Character = character,
        .ReplacedCharacter = replacedCharacter,
        .Portrait = character->Portraits.empty() ? nullptr : character->Portraits[0],
        .Display = display,
        .FromPosition = fromPosition,
        .ToPosition = toPosition,
        .Facing = facing,
        .FadeDuration = fadeDuration,
        .MoveDuration = moveDuration,
        .Dim = dim,
        .WaitUntilFinished = waitUntilFinished};
    co_await stage->RunPortraitCommand(options);
}

Tween TweenCommand::Begin(Flowchart& flowchart) {
    if (!target) return {};
    Tweens& tweens = *flowchart.Object().GetScene().GetContainer()->Find<Tweens>();
    if (stopPreviousTweens) tweens.Kill(*target);
    Tween tween = Start(tweens, *target).With(ease).InRealTime().Named(tweenName);
    return loops == 1 ? tween : tween.Repeat(loops, true);
}

Routine TweenCommand::Run(Flowchart* flowchart) {
    Tween tween = Begin(*flowchart);
    if (waitUntilFinished && loops != 0) {
        co_await Until([tween] { return !tween.IsRunning(); });
    }
}

}  // namespace ZVK::Story
