#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class AltarDataManager;
class AscensionMenuUiHandler;
class HeroSpriteManager;
class IconManager;
class LocalizationObject;
class PlayerHeroes;
class TutorialManager;
class ZiviListView;

namespace Hero {
class FrontDetailBuilder;
class HeroDataLibrary;
class HeroFrontDetail;
struct HeroFrontData;
}  // namespace Hero

// Two heroes side by side, or one as he is and as he can be.
class AscensionStatsView : public Component {
    COMPONENT(AscensionStatsView, Component)
public:
    void Show(const Hero::HeroFrontDetail& main, const Hero::HeroFrontDetail& goal);

private:
    std::vector<Ref<LocalizationObject>> _headings;                 // of both columns, with the tag "[level]"
    std::vector<Ref<Text>> _fuseMainMaterialStats, _fuseGoalStats;  // rating, level, health, attack, defence, speed
};

// The new hero, after a fusion.
class AscensionResultUiHandler : public BasePopupUiHandler {
    COMPONENT(AscensionResultUiHandler, BasePopupUiHandler)
public:
    void SetFuseResultData(const Hero::HeroFrontDetail& main, const Hero::HeroFrontDetail& goal);
    void ShowFuseResults();
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    Ref<Text> _goalZiviNameText;
    Ref<Image> _goalZiviFactionImage, _goalZiviClassImage, _heroImage;
    std::vector<Ref<Image>> _rarityStarImages;
    const Hero::HeroFrontData* _goal = nullptr;
    Ref<AscensionStatsView> _fuseInfo;
    Ref<Button> _resultPopupButton;

    Inject<AscensionMenuUiHandler> _screen;
    Inject<IconManager> _iconManager;
    Inject<HeroSpriteManager> _heroSprites;
    Inject<Hero::HeroDataLibrary> _skins;
    std::optional<Vector3> _rest;  // where the layout has the hero
    bool _isAllowingInput = false;
};

// The last question before heroes are joined. Yes sends them.
class AscensionConfirmationUiHandler : public BasePopupUiHandler {
    COMPONENT(AscensionConfirmationUiHandler, BasePopupUiHandler)
public:
    void ShowConfirmationPopup();
    void Withdraw();         // when somebody of those whom it names is gone
    void ShowFuseResults();  // once the screen has played its part
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    void Fuse();

    Ref<ZiviListView> _goalZiviPreview, _mainZiviMaterialPreview;
    std::vector<Ref<ZiviListView>> _otherMaterialsPreview;
    Ref<AscensionStatsView> _stats;
    Ref<LocalizationObject> _question, _lostLevel;
    Ref<Button> _noButton, _yesButton, _closePopupFull;

    Inject<AscensionMenuUiHandler> _screen;
    Inject<AscensionResultUiHandler> _result;
    Inject<AltarDataManager> _altar;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<Hero::FrontDetailBuilder> _builder;
    Inject<TutorialManager> _tutorialManager;

    std::shared_ptr<Hero::HeroFrontDetail> _main, _goal;  // fully grown
    bool _allowButtonInput = false;
};

}  // namespace ZVK
