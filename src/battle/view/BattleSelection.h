#pragma once

#include "battle/view/BattleViewController.h"
#include "engine/Component.h"
#include "records/Stats.h"

namespace Engine {
class Button;
class DoubleTap;
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {
class IAudioManager;
class LocalizationObject;
class PlayerBag;
class PlayerHeroes;
class SignalManager;
class TutorialManager;
}  // namespace ZVK

namespace ZVK::Battle {

using namespace Engine;

class BattleAvatarManager;
class SelectBoxList;
struct IBattleManager;
struct IHeroDetailPopup;
struct ILabyrinthParty;
struct ISpecialRulePanel;
struct SelectBoxInfo;

// A faction among which the heroes can be filtered; None shows all.
class ZiviBoxFilter : public Component {
    COMPONENT(ZiviBoxFilter, Component)
public:
    Hero::FactionType Faction{};
    Ref<Engine::Toggle> Toggle;
};

// The heroes from whom the player chooses the party, and the button that begins the battle. It lies beside the
// BattleUiHandler, which shows and hides its panels.
class BattleSelection : public Component {
    COMPONENT(BattleSelection, Component)
public:
    void ShowHeroSelection(BattleType battleType);
    void DisplayRating();
    void WaitAvatarSpawn(float delay);
    void InitializeBattleButton(bool canBeCalledMultipleTimes, Callback<ReenableBattleButtonDelegate> action,
        const std::string& buttonStringId, bool canPause);
    void EnableBattleButton();  // and gives back all that the press has taken
    void CheckBattle();
    void EnableBoxOverlays();
    void DisableBoxOverlays();
    void ValidateBoxHandlerRestrictions();
    void InvokeSelection(const std::string& rosterId);
    // Whether this tap on the field is the second of two quick ones, which would find what the first has left there.
    bool IsSecondTap(Vector2 place);
    // With the strongest of the shown faction who isn't in the party yet. Whether there was one.
    bool FillPlace(int slot);
    void HeroHoldAction(const std::string& rosterId);

protected:
    void OnCreate() override;

private:
    void DropLostHeroes();
    void DisplayHeroesBox(BattleType battleType);
    void ShowFaction(Hero::FactionType faction);
    std::optional<SelectBoxInfo> CreateSelectBoxInfo(
        const std::string& rosterId, const std::string& heroId, int level, BattleType battleType) const;
    void OnBattlePressed(bool canBeCalledMultipleTimes, Callback<ReenableBattleButtonDelegate> action);
    Routine StartBattle(Callback<ReenableBattleButtonDelegate> action);

    Ref<SelectBoxList> _scrollPaging;
    std::vector<Ref<ZiviBoxFilter>> _toggleFilter;
    Ref<SceneObject> _nobodyNotice;  // of the faction
    Ref<Button> _buttonBattle;
    Ref<LocalizationObject> _buttonBattleText;
    Ref<Text> _textPlayerTotalRating, _textEnemyTotalRating;
    Hero::FactionType _faction{};  // of the filter
    bool _battleInitialized = false, _isAllowingInput = false;
    Vector2 _tappedPlace;
    double _tappedAt = -1;

    Inject<BattleUiHandler> _battleUi;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerBag> _playerBag;
    Inject<IBattleManager> _battleManager;
    Inject<SignalManager> _signalManager;
    Inject<BattleFormationManager> _battleFormationManager;
    Inject<BattleFormationLevelManager> _battleFormationLevelManager;
    Inject<BattleAvatarManager> _battleAvatarManager;
    Inject<BattleRestrictionData> _battleRestrictionData;
    Inject<ILabyrinthParty, Maybe> _labyrinth;
    Inject<IHeroDetailPopup, Maybe> _ziviDetailPopup;
    Inject<ISpecialRulePanel, Maybe> _specialRule;
    Inject<TutorialManager, Maybe> _tutorialManager;
    Inject<DoubleTap> _doubleTap;
};

}  // namespace ZVK::Battle
