#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Animator;
class Button;
class Image;
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {

class GachaMenuUiHandler;
class GachaResultUiHandler;
class HeroSpriteManager;
class HubFeatures;
class IconManager;
class MainMenuController;
class PlayerDataManager;
class Scheduler;
struct ITutorialState;

namespace Hero {
class HeroDataLibrary;
struct HeroFrontData;
}  // namespace Hero
namespace Shared {
struct HeroRosterData;
}  // namespace Shared

enum class GachaType { None, Summon, Shard };

// Shows heroes that have just been won, one after the other and then all together:
//
//     _reveal->DisplayGacha(GachaType::Shard, heroes, heroesBefore);
//
// A lantern comes out of the dark ("Fade In"), waits for a tap, and somebody steps out of its light ("Reveal"). The
// clip says by its events how far it is. It is grander for rarer heroes: the clip's value "Grade" is 0 below four
// stars, 1 with four, and 2 above.
class GachaPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(GachaPopupUiHandler, BasePopupUiHandler)
public:
    using Heroes = std::vector<std::shared_ptr<Shared::HeroRosterData>>;
    void DisplayGacha(GachaType gachaType, const Heroes& heroes, int beforeGachaZiviCount);

    void AnimEventOnFadeInCompleted();
    void AnimEventAnywhereButtonInvokeNothing() { _phase = Phase::Revealing; }
    void AnimEventAnywhereButtonInvokeNext() { _phase = Phase::Revealed; }
    void AnimEventAutoNext();
    void StarShow(float index);  // the sound of a star, counted from 1

    void OnBackButtonPressed() override {}  // there is no way back from a gift

protected:
    void OnCreate() override;
    std::string_view OpenSound() const override { return ""; }

private:
    enum class Phase { FadingIn, Waiting, Revealing, Revealed };

    void ShowNext();
    void Present(const Hero::HeroFrontData& hero);
    void LoadFigures(const Hero::HeroFrontData& hero);
    void Reveal();
    void GoOn();  // from where it waits for a tap
    void ShowResults();
    void CheckCapacity();
    void GoToInbox();

    Ref<Animator> _summonAnimator;
    std::vector<Ref<Image>> _ziviIconImages;  // the hero, and its outline in the light
    Ref<Image> _ziviIconSmallImage;           // a glimpse of it behind
    Ref<Text> _characterName;
    Ref<Image> _characterClass, _characterElement, _characterElementBackground;
    std::vector<Ref<Image>> _characterRarityStars;
    std::vector<Ref<SceneObject>> _lights;  // by grade
    Ref<Button> _buttonAcceptGacha, _skipAllButton;
    Ref<Toggle> _autoNextButton;

    Inject<GachaResultUiHandler> _results;
    Inject<GachaMenuUiHandler> _menu;
    Inject<MainMenuController> _mainMenuController;
    Inject<HubFeatures> _features;
    Inject<Hero::HeroDataLibrary> _heroFrontLibrary;
    Inject<HeroSpriteManager> _heroSpriteManager;
    Inject<IconManager> _iconManager;
    Inject<PlayerDataManager> _player;
    Inject<ITutorialState> _tutorialManager;
    Inject<Scheduler> _scheduler;

    GachaType _currentGachaType = GachaType::None;
    Heroes _ziviRostersToShow;
    size_t _popupIdx = 0;  // of the next one
    int _beforeGachaZiviCount = 0;
    const Hero::HeroFrontData* _currentDisplayedZivi = nullptr;
    Phase _phase = Phase::FadingIn;
    bool _isEager = false;  // tapped before the lantern was there
    bool _isOver = false;   // the results are on their way
    int _starCount = 0;
};

}  // namespace ZVK
