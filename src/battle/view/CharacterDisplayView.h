#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Animator;
class Button;
class Image;
class ProgressBar;
}  // namespace Engine

namespace ZVK {
class HeroSpriteManager;
class IconManager;
class SignalManager;
}  // namespace ZVK
namespace ZVK::Hero {
struct HeroFrontData;
}
namespace ZVK::Shared {
struct HeroRosterData;
}

namespace ZVK::Battle {

using namespace Engine;

class BattleSceneInput;
class SkillDataLibrary;

// One of the player's heroes during a battle. When its energy is full, a tap orders its active skill; with auto mode on
// it orders it by itself.
class CharacterDisplayView : public Component {
    COMPONENT(CharacterDisplayView, Component)
public:
    void Show(const Shared::HeroRosterData* roster, const Hero::HeroFrontData& hero, int slot);
    void Hide();
    void InitValue(float healthRatio, float energyRatio);
    void UpdateValue(float healthRatio, float energyRatio);

    void PlayAnimAttack() { PlayMove("Attack"); }
    void PlayAnimAttackEnd() { PlayMove("Attack End"); }
    void PlayAnimCastSkill();
    void PlayAnimDead();
    void StandUp();
    void StopAnimation() { SetSkillState(SkillState::Inactive); }
    bool IsDead() const { return _isDead; }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    enum class SkillState { Inactive, Ready, Casting, Charging };

    void OnTapped();
    void OnAutoUpdated();
    void OnEnergyFilled();
    void PlayAnimation(const char* trigger);
    void PlayMove(const char* trigger);
    void SetSkillState(SkillState state);
    void ShowEnergy();
    void InitRarityVisual(int rarity);

    Ref<SceneObject> _root, _activeSkillContainer;
    Ref<Animator> _animator;
    Ref<Animator> _moves;  // blows, given and taken, which leave what the other one shows as it is
    Ref<Image> _picture, _factionImage, _activeSkillIcon, _rankBackground, _rankRim;
    Optional<Image> _sigilImage;  // behind the faction's icon
    Optional<Image> _factionGround;
    Ref<ProgressBar> _healthSlider, _energySlider;
    Ref<Button> _button;
    std::vector<Sprite> _rankBackgrounds, _rankRims;
    int _slot = -1;
    std::string _ziviID;
    SkillState _skillState = SkillState::Inactive;
    int _loading = 0;  // pictures on their way
    bool _isEnergyFull = false, _hasCharged = false, _isDead = false;
    Inject<SignalManager> _signalManager;
    Inject<IconManager> _icons;
    Inject<BattleSceneInput> _input;
    Inject<SkillDataLibrary> _skills;
    Inject<HeroSpriteManager> _heroSprites;
    Inject<Pictures> _pictures;
};

}  // namespace ZVK::Battle
