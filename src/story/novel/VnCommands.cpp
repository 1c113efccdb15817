#include "story/novel/VnCommands.h"

#include "engine/Log.h"
#include "engine/widgets/Image.h"
#include "records/Records.h"

#include <algorithm>

namespace ZVK::Story {

static constexpr const RecordInfo& (*novelCommands[])() = {
    FOR_EACH(RECORD_ENTRY, , CrossFadeBgm, FadeBgmVolume, ChangeBgmLayer, FadeOutBgm, FadeInAmbience, FadeOutAmbience,
        PlaySfx, FadeInCharacter, FadeOutCharacter, ChangeExpression, PortraitExpression, WaitForCond, ChoiceButton)};
const RecordTable NovelCommands = {"ZVK.Story", "zvk.story", novelCommands};

Routine AudioCommand::Run(Flowchart* flowchart) {
    if (auto set = flowchart->Set().Get<FlowchartManager>()) Play(*set->VNConnector());
    co_return;
}

void CrossFadeBgm::Play(VNConnector& connector) {
    if (multiLayerAudio)
        connector.CrossFadeMultiBgm(bgmName, startAt, fadeDuration, audioType);
    else
        connector.CrossFadeBgm(bgmName, startAt, fadeDuration);
}

void ChangeBgmLayer::Play(VNConnector& connector) {
    if (audioType == BGMAudioType::CALM)
        connector.StartBgmCalm(fadeDuration);
    else if (audioType == BGMAudioType::INTENSE)
        connector.StartBgmIntense(fadeDuration);
}

std::vector<std::string> FindSavedBgm(Flowchart& flowchart) {
    std::vector<std::string> names;
    for (const auto& [block, all] : flowchart.Blocks())
        for (const auto& command : all) {
            auto music = dynamic_cast<const CrossFadeBgm*>(command.get());
            if (music && music->save && std::find(names.begin(), names.end(), music->bgmName) == names.end())
                names.push_back(music->bgmName);
        }
    return names;
}

DEFINE_COMPONENT(FlowchartExplorer, FIELDS(_flowchart), EVENTS(SearchPlayBgm))

void FlowchartExplorer::SearchPlayBgm() {
    Log::Info("=============================================");
    Flowchart* flowchart = _flowchart ? _flowchart.get() : Object().Get<Flowchart>();
    if (!flowchart) return;
    for (const auto& [block, all] : flowchart->Blocks())
        for (const auto& command : all)
            if (auto music = dynamic_cast<const CrossFadeBgm*>(command.get()))
                Log::Info("play bgm {} {} {}", music->bgmName, music->save ? "True" : "False", block);
}

// ---- Figures

namespace {

// Until a fade has told that it is done, or can't any more since its figure was switched off.
struct FadeWait {
    std::shared_ptr<bool> IsDone = std::make_shared<bool>(false);
    Callback<> Done(Flowchart* flowchart) const {
        return {flowchart, [isDone = IsDone] { *isDone = true; }};
    }
};
Routine WaitFor(FadeWait fade, Ref<CharacterHandler> character) {
    const bool* isDone = fade.IsDone.get();
    const CharacterHandler* who = character.get();
    co_await Until([isDone, who] { return *isDone || !who->Object().IsActiveInHierarchy(); });
}

}  // namespace

Routine FadeInCharacter::Run(Flowchart* flowchart) {
    if (!character) co_return;
    FadeWait fade;
    character->FadeInCharacter(expressionName, fadeDuration, waitAfter, dim, facing, fade.Done(flowchart));
    if (waitUntilFinish) {
        co_await WaitFor(fade, character);
    }
}

Routine FadeOutCharacter::Run(Flowchart* flowchart) {
    if (!character) co_return;
    FadeWait fade;
    character->FadeOutCharacter(fadeDuration, fade.Done(flowchart));
    if (waitUntilFinish) {
        co_await WaitFor(fade, character);
    }
}

Routine ChangeExpression::Run(Flowchart*) {
    if (character) character->ChangeExpression(expressionName, true);
    co_return;
}

Routine PortraitExpression::Run(Flowchart* flowchart) {
    const StoryCharacter* source = expressionPortrait ? expressionPortrait.get() : targetCharacter.get();
    PortraitStage* shownOn = stage ? stage.get() : FindInSet<PortraitStage>(*flowchart);
    Image* overlay = shownOn ? shownOn->GetOverlay(targetCharacter.get(), eyes) : nullptr;
    if (!overlay || !source) co_return;
    size_t number = static_cast<size_t>(std::max(expressionNumber, 0));
    SceneObject& place = overlay->Object();
    if (width > 0 && height > 0) {
        place.SetScale({1, 1, 1});
        place.SetSize({width, height});
        place.SetPosition({x, y});
    }
    shownOn->ShowOver(
        *overlay, number < source->Portraits.size() ? source->Portraits[number] : nullptr, dim, fadeDuration);
    if (waitUntilFinished) {
        co_await RealSeconds(fadeDuration + waitForDialog);
    }
}

// ---- Flow

Routine WaitForCond::Run(Flowchart* flowchart) {
    do {
        co_await RealSeconds(0.1f);
    } while (flowchart->GetBooleanVariable(waitVariable));
}

Tween ChoiceButton::Start(Tweens& tweens, SceneObject& object) {
    if (_toTransform) return tweens.MoveInWorld(object, _toTransform->WorldPosition(), duration);
    return isLocal ? tweens.Move(object, _toPosition, duration) : tweens.MoveInWorld(object, _toPosition, duration);
}

Routine ChoiceButton::Run(Flowchart* flowchart) {
    constexpr float offScreen = -3200;
    if (target) target->SetPosition({offScreen, 0, 0});
    if (!showAlways && executionCount >= showCount) co_return;
    ++executionCount;
    SayDialog* dialog = setSayDialog ? setSayDialog.get() : Say::DialogFor(*flowchart, character.get());
    if (!dialog) co_return;
    Writer& writer = dialog->GetWriter();
    float speed = std::exchange(writer.WritingSpeed, 0);
    Begin(*flowchart);
    if (auto set = flowchart->Set().Get<FlowchartManager>(); set && !voiceOverClip.empty())
        set->VNConnector()->PlaySfx(voiceOverClip);
    SayDialog::Manner manner{extendPrevious, waitForClick, fadeWhenDone};
    co_await Say::SayThrough(dialog, flowchart, character, portrait, storyText, EN, manner);
    writer.WritingSpeed = speed;
}

}  // namespace ZVK::Story

void ZVK::AddStoryCommands() {
    Engine::AddRecords(Story::ScriptCommands);
    Engine::AddRecords(Story::NovelCommands);
}
