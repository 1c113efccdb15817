#pragma once

#include "story/script/Flowchart.h"
#include "story/script/PortraitStage.h"

// The commands that every story has. Their fields are named here as the scripts name them.

namespace ZVK::Story {

extern const RecordTable ScriptCommands;

// The first of a set; null when it has none.
template <class T>
T* FindInSet(const Flowchart& flowchart) {
    auto all = flowchart.Set().GetAllBelow<T>();
    return all.empty() ? nullptr : all.front();
}

// Somebody says a line, or nobody: then it is the voice that tells the story.
struct Say : Command {
    Ref<StoryCharacter> character;
    std::string storyText, EN;
    bool extendPrevious = false, fadeWhenDone = true, waitForClick = true;
    RECORD_OF(Say, Command, character, storyText, EN, extendPrevious, fadeWhenDone, waitForClick)
    Routine Run(Flowchart* flowchart) override;
    std::string GetSummary() const override { return "\"" + storyText + "\""; }

    // For commands that speak too: the box that a character speaks through, and a line in the set's language.
    static SayDialog* DialogFor(const Flowchart& flowchart, const StoryCharacter* character);
    static Routine SayThrough(SayDialog* dialog, Flowchart* flowchart, Ref<StoryCharacter> character, Sprite portrait,
        std::string text, std::string textEN, SayDialog::Manner manner);
};

struct Wait : Command {
    float duration = 1;
    RECORD_OF(Wait, Command, duration)
    Routine Run(Flowchart* flowchart) override;
};

struct SetVariable : Command {
    std::string variable;
    bool value = true;
    RECORD_OF(SetVariable, Command, variable, value)
    Routine Run(Flowchart* flowchart) override;
};

// Beside this block, unless it waits for the other one.
struct RunBlock : Command {
    std::string block;
    bool waitUntilFinished = false;
    RECORD_OF(RunBlock, Command, block, waitUntilFinished)
    Routine Run(Flowchart* flowchart) override;
};

// Calls an operation that a component of the set offers to scripts: on `target`, or wherever it is in the set.
struct Call : Command {
    std::string method, argument;  // a number counts as one
    Ref<SceneObject> target;
    RECORD_OF(Call, Command, method, argument, target)
    Routine Run(Flowchart* flowchart) override;
};

struct Portrait : Command {
    DisplayType display = DisplayType::Show;
    Ref<StoryCharacter> character;
    std::string toPosition;
    FacingDirection facing = FacingDirection::None;
    std::string fromPosition;
    Ref<StoryCharacter> replacedCharacter;
    bool dim = false, waitUntilFinished = false;
    float fadeDuration = 0.35f, moveDuration = 0.45f;
    RECORD_OF(Portrait, Command, display, character, toPosition, facing, fromPosition, replacedCharacter, dim,
        waitUntilFinished, fadeDuration, moveDuration)
    Routine Run(Flowchart* flowchart) override;
};

// Base of what changes an object over a time.
struct TweenCommand : Command {
    Ref<SceneObject> target;
    float duration = 1;
    Ease ease = Ease::InOutQuad;
    int32_t loops = 1;  // there and back; 0: for ever
    std::string tweenName;
    bool stopPreviousTweens = false, waitUntilFinished = true;
    RECORD_OF(TweenCommand, Command, target, duration, ease, loops, tweenName, stopPreviousTweens, waitUntilFinished)
    Routine Run(Flowchart* flowchart) override;

protected:
    virtual Tween Start(Tweens& tweens, SceneObject& object) = 0;
    // With how it runs; null without a target.
    Tween Begin(Flowchart& flowchart);
};
struct FadeTo : TweenCommand {
    float opacity = 0;
    RECORD_OF(FadeTo, TweenCommand, opacity)
    Tween Start(Tweens& tweens, SceneObject& object) override { return tweens.Fade(object, opacity, duration); }
};
struct MoveTo : TweenCommand {
    Vector2 position;
    RECORD_OF(MoveTo, TweenCommand, position)
    Tween Start(Tweens& tweens, SceneObject& object) override { return tweens.Move(object, position, duration); }
};
struct ScaleTo : TweenCommand {
    float scale = 1;
    RECORD_OF(ScaleTo, TweenCommand, scale)
    Tween Start(Tweens& tweens, SceneObject& object) override {
        return tweens.Scale(object, {scale, scale, 1}, duration);
    }
};
struct Shake : TweenCommand {
    float strength = 14;
    RECORD_OF(Shake, TweenCommand, strength)
    Tween Start(Tweens& tweens, SceneObject& object) override {
        return tweens.Shake(object, {.Seconds = duration, .Strength = {strength, strength * 0.6f, 0}, .Vibrato = 16});
    }
};

}  // namespace ZVK::Story
