#pragma once

#include "battle/view/PositionMarker.h"

namespace Engine {
class Tweens;
class SpriteRenderer;
}  // namespace Engine

namespace ZVK::Battle {

class BattleAvatarManager;

// Leads the eye: while a hero acts, it stands larger in the light, and the ground and everybody else fall back.
class ActorLight : public Component {
    COMPONENT(ActorLight, Component)
public:
    void Follow(int slot);  // -1: nobody acts

private:
    float _groundBrightness = 0.66f, _othersBrightness = 0.8f, _actorSize = 1.14f;
    Inject<BattleAvatarManager> _avatars;
    Inject<Tweens> _tweens;
    int _actor = -1;
    Ref<SpriteRenderer> _ground;
    Color _groundTint;
    std::array<Vector3, SlotCount> _sizes;  // of each figure at rest
};

}  // namespace ZVK::Battle
