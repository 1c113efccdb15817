#pragma once

#include "story/novel/CharacterHandler.h"
#include "story/novel/FlowchartManager.h"
#include "story/script/Commands.h"

// The story's own commands, beside those that every script has (script/Commands.h).

namespace ZVK {
ENUM_NAMES(BGMAudioType, CALM, INTENSE)

// Lets the scripts of the stories name the commands below, and those of every script.
void AddStoryCommands();
}  // namespace ZVK

namespace ZVK::Story {

// ---- Sound. These never hold their block up.

struct AudioCommand : Command {
    RECORD_OF(AudioCommand, Command)
    Routine Run(Flowchart* flowchart) override;

protected:
    virtual void Play(VNConnector& connector) = 0;
};

struct CrossFadeBgm : AudioCommand {
    std::string bgmName;
    float fadeDuration = 1, startAt = 0;
    bool save = false;  // it may be what the scene leaves playing, see `VNSceneInfo`
    bool multiLayerAudio = false;
    BGMAudioType audioType = BGMAudioType::CALM;
    RECORD_OF(CrossFadeBgm, AudioCommand, bgmName, fadeDuration, startAt, save, multiLayerAudio, audioType)
    void Play(VNConnector& connector) override;
    std::string GetSummary() const override { return "Audio BGM: " + bgmName; }
};
struct FadeBgmVolume : AudioCommand {
    std::string bgmName;
    float volume = 1, fadeDuration = 1;
    RECORD_OF(FadeBgmVolume, AudioCommand, bgmName, volume, fadeDuration)
    void Play(VNConnector& connector) override { connector.FadeBgmVolume(bgmName, fadeDuration, volume); }
    std::string GetSummary() const override { return "Fade Bgm Volume " + bgmName; }
};
struct ChangeBgmLayer : AudioCommand {
    BGMAudioType audioType = BGMAudioType::CALM;
    float fadeDuration = 1;
    RECORD_OF(ChangeBgmLayer, AudioCommand, audioType, fadeDuration)
    void Play(VNConnector& connector) override;
    std::string GetSummary() const override { return "Change audio layer"; }
};
struct FadeOutBgm : AudioCommand {
    float fadeDuration = 1;
    RECORD_OF(FadeOutBgm, AudioCommand, fadeDuration)
    void Play(VNConnector& connector) override { connector.FadeOutBgm(fadeDuration); }
    std::string GetSummary() const override { return "Fade Out all audio"; }
};
struct FadeInAmbience : AudioCommand {
    std::string ambienceName;
    float fadeDuration = 1;
    RECORD_OF(FadeInAmbience, AudioCommand, ambienceName, fadeDuration)
    void Play(VNConnector& connector) override { connector.FadeInAmbience(ambienceName, fadeDuration); }
    std::string GetSummary() const override { return "Audio Ambience: " + ambienceName; }
};
struct FadeOutAmbience : AudioCommand {
    float fadeDuration = 1;
    RECORD_OF(FadeOutAmbience, AudioCommand, fadeDuration)
    void Play(VNConnector& connector) override { connector.FadeOutAmbience(fadeDuration); }
    std::string GetSummary() const override { return "Fade out Ambience"; }
};
struct PlaySfx : AudioCommand {
    std::string sfxName;
    RECORD_OF(PlaySfx, AudioCommand, sfxName)
    void Play(VNConnector& connector) override { connector.PlaySfx(sfxName); }
    std::string GetSummary() const override { return "Audio SFX: " + sfxName; }
};

// The music that may play on when a scene is skipped, for `VNSceneInfo`: what its script saves.
std::vector<std::string> FindSavedBgm(Flowchart& flowchart);

// For whoever writes stories: tells the log which music a script plays, and where.
class FlowchartExplorer : public Component {
    COMPONENT(FlowchartExplorer, Component)
public:
    void SearchPlayBgm();

private:
    Optional<Flowchart> _flowchart;  // nothing: the one beside it
};

// ---- Figures

struct FadeInCharacter : Command {
    Ref<CharacterHandler> character;
    Facing facing = Facing::RIGHT;
    std::string expressionName;
    float fadeDuration = 1, waitAfter = 0;
    bool dim = false, waitUntilFinish = true;
    RECORD_OF(
        FadeInCharacter, Command, character, facing, expressionName, fadeDuration, waitAfter, dim, waitUntilFinish)
    Routine Run(Flowchart* flowchart) override;
    std::string GetSummary() const override { return "Fade In Character "; }
};
struct FadeOutCharacter : Command {
    Ref<CharacterHandler> character;
    float fadeDuration = 1;
    bool waitUntilFinish = true;
    RECORD_OF(FadeOutCharacter, Command, character, fadeDuration, waitUntilFinish)
    Routine Run(Flowchart* flowchart) override;
    std::string GetSummary() const override { return "Fade Out Character "; }
};
struct ChangeExpression : Command {
    Ref<CharacterHandler> character;
    std::string expressionName;
    RECORD_OF(ChangeExpression, Command, character, expressionName)
    Routine Run(Flowchart* flowchart) override;
    std::string GetSummary() const override { return "Change Expression"; }
};

// Puts an expression over a portrait on the stage, at its eyes or its mouth.
struct PortraitExpression : Command {
    Ref<StoryCharacter> targetCharacter;     // whose portrait it is
    int32_t expressionNumber = 1;            // of the other's portraits; 0 is the whole figure
    Ref<StoryCharacter> expressionPortrait;  // whose expression; nothing: the same one's
    bool eyes = true, dim = false;
    Ref<PortraitStage> stage;                   // nothing: the set's
    float x = 0, y = 0, width = 0, height = 0;  // of the overlay; without a size it stays where the stage has it
    float fadeDuration = 0.25f;
    bool waitUntilFinished = false;
    float waitForDialog = 0.5f;  // seconds, after it has come
    RECORD_OF(PortraitExpression, Command, targetCharacter, expressionNumber, expressionPortrait, eyes, dim, stage, x,
        y, width, height, fadeDuration, waitUntilFinished, waitForDialog)
    Routine Run(Flowchart* flowchart) override;
    std::string GetSummary() const override { return "New Expression"; }
};

// ---- Flow

// Waits until another block has set the variable to false.
struct WaitForCond : Command {
    std::string waitVariable;
    RECORD_OF(WaitForCond, Command, waitVariable)
    Routine Run(Flowchart* flowchart) override;
    std::string GetSummary() const override { return "Wait Until \"" + waitVariable + "\" false"; }
};

// A line that slides in on a target of its own and stands there at once, without being written.
struct ChoiceButton : TweenCommand {
    Ref<StoryCharacter> character;
    std::string storyText, EN;
    Ref<SceneObject> _toTransform;  // where it slides to, or else
    Vector2 _toPosition;
    bool isLocal = true;
    Sprite portrait;
    std::string voiceOverClip;    // a sound effect that is heard with it
    Ref<SayDialog> setSayDialog;  // nothing: the character's own, or the set's
    bool showAlways = true;
    int32_t executionCount = 0;  // how often it has been said
    int32_t showCount = 1;       // how often it is said at most, unless `showAlways`
    bool extendPrevious = false, fadeWhenDone = true, waitForClick = true;
    RECORD_OF(ChoiceButton, TweenCommand, character, storyText, EN, _toTransform, _toPosition, isLocal, portrait,
        voiceOverClip, setSayDialog, showAlways, showCount, executionCount, extendPrevious, fadeWhenDone, waitForClick)
    Routine Run(Flowchart* flowchart) override;
    void Reset() override { executionCount = 0; }

protected:
    Tween Start(Tweens& tweens, SceneObject& object) override;
};

}  // namespace ZVK::Story
