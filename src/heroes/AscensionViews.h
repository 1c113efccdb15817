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

class AltarDataManager;
class HeroSpriteManager;
class IAudioManager;
class IconManager;
class ZiviListView;
struct IHeroFrontLibrary;

namespace Hero {
class HeroDataLibrary;
struct HeroFrontData;
}  // namespace Hero
namespace Shared {
struct FusionMaterial;
}

// The place of one material: which hero, or what kind, and how many are there already.
class AscensionSlotHandler : public Component {
    COMPONENT(AscensionSlotHandler, Component)
public:
    void InitMaterialSlot(std::shared_ptr<Shared::FusionMaterial> material, Callback<> onClick);  // null hides it
    void UpdateMaterialSlot();
    bool IsDone() const { return _materialDone; }
    const std::shared_ptr<Shared::FusionMaterial>& Material() const { return _material; }

private:
    void ShowNeeded();

    Ref<Text> _materialCountText;
    Ref<ZiviListView> _ziviListPreview;  // the first hero that was put there
    Ref<Button> _materialSlotButton;
    Ref<Image> _materialZiviIcon, _materialZiviElement;
    Sprite _ziviSilhouette;
    std::vector<Ref<Image>> _materialStars;

    Inject<AltarDataManager> _altar;
    Inject<IHeroFrontLibrary> _heroes;
    Inject<IconManager> _iconManager;
    Inject<HeroSpriteManager> _heroSprites;
    Inject<IAudioManager, Maybe> _audioManager;
    std::shared_ptr<Shared::FusionMaterial> _material;
    bool _materialDone = false;
};

// Where the hero appears that is to come.
class AscensionWorldSpaceHandler : public Component {
    COMPONENT(AscensionWorldSpaceHandler, Component)
public:
    void ShowGoal(const Hero::HeroFrontData* hero);  // null shows the empty circle

private:
    Ref<Image> _ziviHolder;
    Ref<SceneObject> _empty;
    Ref<Animator> _ziviHolderAnim;
    Ref<ParticleSystem> _spawnParticle;
    Inject<HeroSpriteManager> _heroSprites;
    Inject<Hero::HeroDataLibrary> _skins;
    std::optional<Vector3> _rest;  // where the layout has the hero
    int _shown = 0;                // a picture that comes late belongs to another hero
};

}  // namespace ZVK
