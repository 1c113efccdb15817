#pragma once

#include "engine/Component.h"
#include "engine/Pointer.h"
#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {
class HeroSpriteManager;
class IconManager;
class PlayerProgress;
struct IHeroFrontLibrary;
struct ITutorialState;
}  // namespace ZVK
namespace ZVK::Hero {
struct HeroFrontData;
}

namespace ZVK::Battle {

class BattleCameraHandler;
class EnemyDetailPopupInfoHandler;
class PositionMarker;

// On each opponent: a tap tells about it.
class FormationTapHandler : public Component, public IPressTarget {
    COMPONENT(FormationTapHandler, Component)
public:
    std::string HeroId;
    int PositionIndex = 0;  // 0 to 5
    void OnTap(const PointerEvent&) override;
    bool IsBlockedByTutorial() const;

private:
    Inject<IHeroFrontLibrary> _heroLibrary;
    Inject<PlayerProgress> _playerProgress;
    Inject<EnemyDetailPopupInfoHandler> _popup;
    Inject<ITutorialState, Maybe> _tutorial;
};

// Beside an opponent, to which it points: its name, a few words, class, faction and rarity. A tap on another opponent
// tells about that one, any other tap closes it.
class EnemyDetailPopupInfoHandler : public BasePopupUiHandler {
    COMPONENT(EnemyDetailPopupInfoHandler, BasePopupUiHandler)
public:
    using BasePopupUiHandler::FadeOut;
    void ShowEnemy(const Hero::HeroFrontData& hero, int positionIndex);
    bool IsShowing() const;
    void Show() override;
    void FadeOut() override;  // tells the lessons

protected:
    void OnCreate() override;

private:
    void OnVeilTapped();
    void Display();

    std::string LocalizationGroup = "ENEMY_FLAVOUR_TEXT";
    Ref<Text> _nameText, _flavourText;
    Ref<Image> _factionImage, _typeImage, _iconImage, _frameImage, _backgroundImage;
    Ref<SceneObject> _container, _arrow;
    Ref<Button> _closeShadow;
    std::vector<Vector2> _containerOffsets, _arrowOffsets;  // from the opponent's feet, by its place
    const Hero::HeroFrontData* _heroData = nullptr;
    int _positionIndex = 0;
    double _shownAt = 0;
    Inject<Time> _time;
    Inject<BattleCameraHandler> _camera;
    Inject<PositionMarker> _positions;
    Inject<Pointer> _pointer;
    Inject<IconManager> _icons;
    Inject<HeroSpriteManager> _heroSprites;
};

}  // namespace ZVK::Battle
