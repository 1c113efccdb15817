#pragma once

#include "engine/Pictures.h"
#include "engine/SceneObject.h"

#include <string>
#include <vector>

namespace Engine {
class Image;
}

namespace ZVK {

using namespace Engine;

struct ISpriteLoader;

namespace Story {

// What stands in for a picture that can't be had.
Sprite StandIn(Pictures& pictures);

enum class Facing { LEFT, RIGHT, MIDDLE };
ENUM_NAMES(Facing, LEFT, RIGHT, MIDDLE)

struct ExpressionReference {
    std::string ExpressionName;
    Ref<SceneObject> Expression;  // holds the images that follow
    bool SingleSprite = true;     // otherwise eyes and mouth are apart
    Optional<Image> ExpressionSprite, EyesSprite, MouthSprite;
    RECORD(ExpressionReference, ExpressionName, Expression, SingleSprite, ExpressionSprite, EyesSprite, MouthSprite)

    void SetTint(Color tint) const;
    Color Tint() const;
};

// Somebody in the story who appears out of a black silhouette, with the expressions that the figure can take. The
// object's name is that of the image.
class CharacterHandler : public Component {
    COMPONENT(CharacterHandler, Component)
public:
    void LoadAllAsset();
    std::vector<std::string> GetExpressionSpriteNames() const;
    const std::vector<int32_t>& Scenes() const { return _scenes; }
    Image* MainSprite() const { return _mainSprite.get(); }
    bool HasImage() const;

    // Its images change at once with `changeNow`; otherwise the next fade shows them.
    void ChangeExpression(const std::string& name, bool changeNow);
    void FadeInCharacter(
        const std::string& expression, float fadeDuration, float waitAfter, bool dim, Facing facing, Callback<> done);
    void FadeOutCharacter(float fadeDuration, Callback<> done);

    void FlipCharacter();
    void SetColor() { Paint(1); }  // invisible, ready to fade in
    void DimCharacter() { Paint(0.3f); }
    void ShowHideExpression(int index, bool isShown);

protected:
    void OnCreate() override;

private:
    void Paint(float brightness);
    void TakeImage(Sprite image);
    void TakeExpression(size_t index, Ref<Image> shown, Sprite image);
    void ShowExpressionAsMain();
    Routine Darken(float step);
    Routine Clear(float step);
    void StartFade(Routine fade, Callback<> done);
    Routine FadeIn(float step, float waitAfter);
    Routine FadeOut(float step);

    Ref<Image> _mainSprite, _shadow;
    Facing _facing = Facing::RIGHT;  // of the images
    std::vector<ExpressionReference> _expressions;
    std::vector<int32_t> _scenes;  // the numbers of those in which it is used

    Inject<ISpriteLoader> _loader;
    Inject<Pictures> _pictures;
    Facing _nowFacing = Facing::RIGHT;
    int _activeExpression = -1;
    RoutineId _fade;
    Callback<> _onFadeDone;
};

// A background, or another single picture. The object's name is that of the image.
class SpriteHandler : public Component {
    COMPONENT(SpriteHandler, Component)
public:
    Image* Sprite() const { return _sprite.get(); }
    const std::string& GetObjectName() const { return Object().Name; }
    void SetSprite(Engine::Sprite image);
    void HideSprite();
    const std::vector<int32_t>& GetScenes() const { return _scenes; }

private:
    Ref<Image> _sprite;
    std::vector<int32_t> _scenes;
};

}  // namespace Story
}  // namespace ZVK
