#pragma once

#include "story/script/SayDialog.h"

#include <string>
#include <vector>

namespace Engine {
class Layouts;
}

namespace ZVK::Story {

enum class DisplayType { Show, Hide, Replace, MoveToFront };
ENUM_NAMES(DisplayType, Show, Hide, Replace, MoveToFront)
enum class FacingDirection { None, Left, Right };
ENUM_NAMES(FacingDirection, None, Left, Right)

// What is to be done with a character's portrait.
struct PortraitOptions {
    Ref<StoryCharacter> Character, ReplacedCharacter;
    Sprite Portrait;
    DisplayType Display = DisplayType::Show;
    std::string FromPosition, ToPosition;  // places of the stage; nothing: where it stands, or at the nearer side
    FacingDirection Facing = FacingDirection::None;  // nothing: towards the middle
    float FadeDuration = 0.35f, MoveDuration = 0.45f;
    bool Dim = false;  // stands in the shade, also while it speaks
    bool WaitUntilFinished = false;
};

// Where the portraits of those who talk stand. The one who speaks stands in the light, in front of the others.
class PortraitStage : public Component {
    COMPONENT(PortraitStage, Component)
public:
    Routine RunPortraitCommand(PortraitOptions options);
    void SetSpeaker(const StoryCharacter* character);

    // A place on a character's face for something that changes its expression, or null while it isn't on the stage.
    Image* GetOverlay(const StoryCharacter* character, bool isEyes);
    void ShowOver(Image& overlay, Sprite shown, bool isDim, float fadeDuration);

private:
    struct Actor {
        Ref<StoryCharacter> Who;
        Ref<SceneObject> Holder;
        Ref<Image> Figure;
        std::string Position;
        bool IsDim = false;
    };
    Actor* Find(const StoryCharacter* character);
    void Enter(const PortraitOptions& options);
    void Clear(std::string_view position, const StoryCharacter* comer);
    void Leave(const StoryCharacter* character, float duration);
    void MoveTo(Actor& actor, const PortraitOptions& options);
    void ShowFigure(Actor& actor, const PortraitOptions& options);
    void Light(Actor& actor, bool isSpeaking, float duration);
    Vector3 PlaceOf(std::string_view position) const;

    Ref<SceneObject> _holder;     // the template of a portrait: "Figure", and on it "Eyes" and "Mouth"
    Ref<SceneObject> _positions;  // its children are the places
    FacingDirection _portraitsFace = FacingDirection::Right;
    Color _shade{0.4f, 0.45f, 0.55f, 1};

    Inject<Layouts> _layouts;
    Inject<Tweens> _tweens;
    std::vector<Actor> _actors;
    Ref<StoryCharacter> _speaker;
};

}  // namespace ZVK::Story
