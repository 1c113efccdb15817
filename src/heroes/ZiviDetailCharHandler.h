#pragma once

#include "engine/Component.h"

namespace Engine {
class Animator;
class ParticleSystem;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class ZiviDetailCharacterView;
namespace Hero {
enum class FactionType;
}

// Where a hero stands on its screen: the light of its faction, and what rises when it grows.
class ZiviDetailCharHandler : public Component {
    COMPONENT(ZiviDetailCharHandler, Component)
public:
    void DisplayBackground(Hero::FactionType faction);
    void PlayZiviViewFadeAnimation(bool isFadeIn);
    void Flip();

    void PlayLevelUpVfx();  // for one level; the other goes on until it is stopped
    void PlayLevelUpRepeatableVfx();
    void StopLevelUpRepeatableVfx();

    Ref<ZiviDetailCharacterView> ZiviDetailCharacter;

private:
    std::vector<Ref<SceneObject>> _backgrounds;  // of the six factions
    Ref<ParticleSystem> _levelUpVfx, _levelUpRepeatableVfx;
    Ref<Animator> _animator;
};

}  // namespace ZVK
