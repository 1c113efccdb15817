#pragma once

#include "engine/Pictures.h"
#include "foundation/BaseUiHandler.h"

namespace Engine {
class Animator;
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class DisplayPlayerDataHandler;
class EquippableMenuUiHandler;
class EquippableSlotView;
class FittingRoomView;
class HeroSpriteManager;
class HeroSummaryView;
class HubFeatures;
class MainMenuController;
class PlayerHeroes;
class SecondaryStatPopupView;
class SkinRedirectPopUpUiHandler;
class ZiviDetailCharHandler;
class ZiviEquipHandler;
class ZiviLevelUpHandler;

struct ISkinShop;

namespace Hero {
class HeroDataLibrary;
class HeroFrontDetail;
}  // namespace Hero
namespace Shared {
struct HeroRosterData;
struct HeroVisualDataModel;
}  // namespace Shared

// One of the player's heroes, in person: what it is, what it wears, what it can do, and how to make more of it. The
// arrows lead through all of them. Who has changed the hero asks for `DisplayZiviDetail`.
//
// Raising it is done by the `ZiviLevelUpHandler` beside it, dressing it by the `ZiviEquipHandler`.
class ZiviDetailUiHandler : public BaseScreenUiHandler {
    COMPONENT(ZiviDetailUiHandler, BaseScreenUiHandler)
public:
    // By its place in `PlayerHeroes::HeroRosters`. False for a hero whom this client's catalogue lacks: there is
    // nothing to show, and the arrows step over it.
    bool Open(int ziviIdx);
    int ZiviIdx() const { return _ziviIdx; }
    const std::shared_ptr<Hero::HeroFrontDetail>& Hero() const { return _hero; }

    void DisplayZiviDetail();
    void UpdateLevelUp();  // after a level
    void UpdateRankUp();   // after a rank: the clip "Rank Up" calls it
    void DisplayIllustration(const std::string& assetId);
    void DisplayZivi3D(const std::string& assetId);

    void PlayLevelUpAnimation(bool isHeld) { Trigger(isHeld ? "Level On" : "Level Up"); }
    void PlayPowerUpAnimation() { Trigger("PowerUp"); }
    void PlayEquipSkinAnimation();                  // in the fitting room; outside of it the hero only changes
    void PlayRankUpAnimation(Callback<bool> done);  // whether it came to its end
    void OnRankUp() { _onRankUp.RunOnce(true); }    // called by the clip

    void OpenFittingRoom();
    void BuySkin(const std::string& skinItemId);  // in the shop, if it has it

    void OnBackButtonPressed() override;
    // Goes back to the list, and then on, once the server knows of all levels.
    void Leave(Callback<> then);

protected:
    std::string_view OpenSound() const override { return {}; }  // the list has its own
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Trigger(const char* name);
    std::shared_ptr<Hero::HeroFrontDetail> HeroAt(int place) const;
    void FindHeroAgain();
    void Close(const Callback<>& then);
    void EndNotices();  // they speak of one hero, and of what he wore then
    void UpdateCosts();
    void DisplayZiviVisual();
    void PlaceIllustration(const Sprite& sprite, const Shared::HeroVisualDataModel* visual);
    void HideOther(const std::string& assetId);
    static std::string PainterOf(const Shared::HeroVisualDataModel* visual);
    void DisplayZiviLore();
    void SetButtons(bool areInteractable);

    void Step(int by);
    void ToggleLock();
    void ShowLock();
    void ToggleZiviView();
    void RefillFittingRoom();  // after the hero has changed
    void LeaveFittingRoom();
    void CloseFittingRoom();
    void AskAboutTrial(Callback<> then);
    void AskAboutSkin(const std::string& skinItemId, Callback<> leave);  // one that the player doesn't own

    Ref<HeroSummaryView> _summary;
    std::vector<Ref<EquippableSlotView>> _equippableSlotViewList;
    Ref<Button> _btnUnequipAll, _btnAutoEquip, _openSecondaryStat;
    Ref<SceneObject> _illustrationContainer;
    Ref<Image> _illustrationImage;
    Ref<Text> _ziviInfo, _illustratorInfo, _loreAlone, _illustratorAlone;
    Ref<Button> _viewZiviButton, _btnAnimAttackTrigger, _lockZiviToggle, _btnArrowLeft, _btnArrowRight, _btnBack;
    Ref<SceneObject> _ziviLockedSign, _ziviUnlockedSign;

    Inject<ZiviDetailCharHandler> _stage;
    Inject<ZiviEquipHandler> _equipment;
    Inject<ZiviLevelUpHandler> _raising;
    Inject<EquippableMenuUiHandler> _equippableMenu;
    Inject<FittingRoomView> _fittingRoom;
    Inject<SecondaryStatPopupView> _stats;
    Inject<SkinRedirectPopUpUiHandler> _skinRedirect;
    Inject<ISkinShop> _skinShop;
    Inject<HubFeatures> _features;
    Inject<MainMenuController> _controller;
    Inject<DisplayPlayerDataHandler> _playerPanel;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<HeroSpriteManager> _sprites;

    int _ziviIdx = 0;
    std::shared_ptr<Hero::HeroFrontDetail> _hero;
    bool _isAlone = false;     // without its sheet of paper
    bool _isInDetails = true;  // not in the fitting room
    std::string _figure;       // the asset id of the picture that stands there, or is on its way
    Callback<bool> _onRankUp;
};

}  // namespace ZVK
