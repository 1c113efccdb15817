#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Animator;
class Button;
class Image;
class ParticleSystem;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class HeroSpriteManager;
class PlayerHeroes;
class ZiviListView;

namespace Hero {
class HeroDataLibrary;
struct HeroFrontData;
}  // namespace Hero
namespace Shared {
struct PlayerLendHeroItem;
}  // namespace Shared

// A hero on the stage of the lending screen, and below it who has it.
class RentHeroSpriteWorldSpaceView : public Component {
    COMPONENT(RentHeroSpriteWorldSpaceView, Component)
public:
    void DisplayZiviPreview(const Hero::HeroFrontData* hero);  // null leaves the place empty
    void SetContent(const std::string& name, const std::string& label);

protected:
    void OnEnable() override;

private:
    void Breathe();

    Ref<Image> _figure, _ringBack, _ringFront;
    Ref<Animator> _breath;
    Ref<SceneObject> _empty;
    Ref<ParticleSystem> _spawnParticle;
    Ref<Text> _nameText, _labelText;
    Inject<HeroSpriteManager> _heroSprites;
    Inject<Hero::HeroDataLibrary> _skins;
    Inject<Pictures> _pictures;
    const Hero::HeroFrontData* _current = nullptr;
};

// A hero that another player lends: to be borrowed, or with whom it is.
class FriendHeroPortraitView : public Component {
    COMPONENT(FriendHeroPortraitView, Component)
public:
    // False for one that nobody knows.
    bool Show(const Shared::PlayerLendHeroItem& hero, bool canBorrow);
    void SetOnBorrow(Callback<> borrow);

private:
    Ref<ZiviListView> _display;
    Ref<Text> _combatPointText, _helpingNameText;
    Ref<Button> _borrowButton;
    Ref<SceneObject> _helpingContainer;
    Inject<PlayerHeroes> _playerHeroes;
};

}  // namespace ZVK
