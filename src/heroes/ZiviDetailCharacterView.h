#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Animator;
class Image;
class Layouts;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

struct AppearanceInfo;

// A hero as large as life, standing or striking. A tap turns one into the other: the clip for "Flip" calls
// `PlayVFXTransition`, `SwitchSprite` and `PlayVFXIdle`.
class ZiviDetailCharacterView : public Component {
    COMPONENT(ZiviDetailCharacterView, Component)
public:
    void InitZiviPreview(const AppearanceInfo& appearance, Sprite idle, Sprite attack);
    void Flip();

    void PlayVFXTransition();
    void SwitchSprite();
    void PlayVFXIdle();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Pose {
        Sprite Picture;
        Vector2 Place;
        Ref<SceneObject> Effect, Arrival;  // while it stands so, and while it turns to it; null without one
    };
    void Begin();
    void Show(const Pose& pose);
    void ClearEffects();

    Ref<Image> _spriteRenderer;
    Ref<Animator> _ziviAnim;
    Inject<Layouts> _layouts;
    std::shared_ptr<const AppearanceInfo> _appearance;  // null before there is anybody
    Pose _idle, _attack;
    std::optional<Vector3> _rest;  // where the layout has it
    bool _currentlyIdle = true, _inTransition = false;
};

}  // namespace ZVK
