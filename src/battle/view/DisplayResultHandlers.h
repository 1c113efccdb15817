#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "foundation/GameState.h"
#include "simulation/BattleConfirmResult.h"

namespace Engine {
class Button;
class Image;
class Text;
class Time;
class Tweens;
}  // namespace Engine

namespace ZVK {
class HeroSpriteManager;
class InventoryItemView;
struct Landing;
class PlayerHeroes;
class PlayerProgress;
class TutorialManager;
enum class MainTabScreen;
enum class QuickMenu;
struct IStringCollectionService;
}  // namespace ZVK
namespace ZVK::Shared {
struct RewardItem;
}

namespace ZVK::Battle {

class BattleUiHandler;
struct IBattleManager;

// What both ends of a battle have in common: they come with their clip, and go once.
class DisplayResultHandler : public BaseUiHandler {
    COMPONENT(DisplayResultHandler, BaseUiHandler)
public:
    using BaseUiHandler::FadeOut;
    void FadeOut() override;
    void FinishFadeIn() { _fadeInFinished = true; }
    virtual void FinishFadeOut() = 0;
    void CloseBattle();

protected:
    void ShowResult(std::string_view sound);

    bool _fadeInFinished = false;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<IBattleManager> _battleManager;
    Inject<BattleUiHandler> _battleUi;
    Inject<SignalManager> _signalManager;
    Inject<Time> _time;
};

// The win is told to the mode, which answers with rewards; accepting them leads back.
class DisplayVictoryHandler : public DisplayResultHandler {
    COMPONENT(DisplayVictoryHandler, DisplayResultHandler)
public:
    void Show(const BattleConfirmResult& confirmResult);
    void ShowReward(const std::vector<std::shared_ptr<Shared::RewardItem>>& rewards);
    void ShowCells();  // called by its clip: they wait for the paper
    void FinishFadeOut() override;
    void OnBackButtonPressed() override;  // "Continue"

protected:
    void OnCreate() override;

private:
    void ShowHeroes();
    void CountUp(InventoryItemView& view, int amount);

    Ref<Button> _acceptReward;
    std::vector<Ref<Image>> _heroes;  // the strongest ones of the party, the first in the middle
    Rows<InventoryItemView> _inventoryItemViewList;
    Ref<SceneObject> _note;  // says why there is no reward
    std::vector<std::shared_ptr<Shared::RewardItem>> _rewards;
    bool _isRewardShown = false, _isPaperThere = false;
    Inject<Tweens> _tweens;
    Inject<HeroSpriteManager> _heroSprites;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerProgress> _playerProgress;
};

// The loss is told to the mode; then the player may go and grow stronger, try another formation, or go back.
class DisplayDefeatHandler : public DisplayResultHandler {
    COMPONENT(DisplayDefeatHandler, DisplayResultHandler)
public:
    void Show() override;
    void FinishFadeOut() override;
    void OnBackButtonPressed() override;  // "Back"

    void EnableUpgradeZivi() { SetLocked(_upgradeZiviLock, _upgradeZiviText, false); }
    void DisableUpgradeZivi() { SetLocked(_upgradeZiviLock, _upgradeZiviText, true); }
    void EnableSummonZivi() { SetLocked(_summonZiviLock, _summonZiviText, false); }
    void DisableSummonZivi() { SetLocked(_summonZiviLock, _summonZiviText, true); }
    void ButtonInputSetAllowance(bool isAllowed) { _buttonInputIsAllowed = isAllowed; }
    void FadeOutCustom(Callback<> hideAction);
    void RestartBattle();
    Button* ChangeFormationButton() const { return _changeFormationButton.get(); }

protected:
    void OnCreate() override;

private:
    bool CanPress() const;
    static void SetLocked(const Ref<SceneObject>& lock, const Ref<Text>& label, bool isLocked);
    // False, with a word about it, while the feature is locked.
    bool CheckLock(const Ref<SceneObject>& lock, TutorialMenuLock feature);
    void GoToMain(MainTabScreen tab, QuickMenu quickMenu, const char* button);

    Ref<Button> _upgradeZivi, _summonZivi, _changeFormationButton, _back;
    Ref<SceneObject> _upgradeZiviLock, _summonZiviLock;
    Ref<Text> _upgradeZiviText, _summonZiviText, _battleLostCauseText;
    bool _isRestarting = false, _buttonInputIsAllowed = false;
    Callback<> _globalFadeOutHideAction;
    Inject<Landing> _landing;
    Inject<IStringCollectionService> _stringCollectionService;
    Inject<TutorialManager, Maybe> _tutorialManager;
};

}  // namespace ZVK::Battle
