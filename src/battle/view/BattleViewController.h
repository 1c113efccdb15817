#pragma once

#include "engine/Container.h"
#include "simulation/BattleConfirmResult.h"
#include "simulation/HeroSpeed.h"

#include <span>
#include <string>

namespace ZVK {
class IAudioManager;
class PlayerDataManager;
class PlayerProgress;
}  // namespace ZVK

namespace ZVK::Battle {

using namespace Engine;

class BattleBackgroundManager;
class BattleCameraHandler;
class BattleFormationLevelManager;
class BattleFormationManager;
class BattleRestrictionData;
class BattleSelection;
class BattleUiHandler;
class TurnDisplayHandler;
struct IBattleDataManager;

// What the conductor of a battle asks of the screens.
struct IBattleViewController {
    virtual ~IBattleViewController() = default;
    // Background and music. `onBattleStart` is called when the player has put the party together.
    virtual void InitScreen(Callback<> onBattleStart) = 0;
    virtual void ViewZiviSelect() = 0;
    virtual void ViewBattle() = 0;                // with the sequence that opens it
    virtual bool IsPreparationReady() const = 0;  // that sequence has ended
    virtual void ShowTurn(int curActorIdx, std::span<const HeroSpeed> curSpeedList) = 0;
    virtual void ShowRound(int round, int maxRound) = 0;
    virtual void ShowEndRound() = 0;
    virtual void DisplayVictory(const BattleConfirmResult& confirmResult) = 0;
    virtual void DisplayDefeat() = 0;
};

// The button that starts a battle hands this over; calling it lets the button be pressed again.
using ReenableBattleButtonDelegate = Callback<>;

// What a mode gets when it takes over the battle button.
struct ButtonBattleParams {
    ReenableBattleButtonDelegate ReenableCallback;
    Callback<ReenableBattleButtonDelegate> DefaultAction;  // starts the battle as usual
    Ref<BattleUiHandler> UiHandler;
};

// Battle infos may have these besides.
struct IHasBattleButtonInitializer {
    virtual ~IHasBattleButtonInitializer() = default;
    virtual bool CanPause() const = 0;
    virtual std::string StringId() const = 0;  // of the button's caption
    virtual bool CanBeCalledMultipleTimes() const = 0;
    virtual Callback<const ButtonBattleParams&> ButtonCallback() const = 0;  // may be empty
};
struct IBattleStartListener {
    virtual ~IBattleStartListener() = default;
    // Decides when the battle starts, by calling the action.
    virtual void OnBattleStart(Callback<> startBattle) = 0;
};

// Turns the steps of a battle into changes of the screen.
class BattleViewController : public Service, public IBattleViewController {
public:
    void InitScreen(Callback<> onBattleStart) override;
    void ViewZiviSelect() override;
    void ViewBattle() override;
    bool IsPreparationReady() const override { return _startBattleUiSequenceDone; }
    void ShowTurn(int curActorIdx, std::span<const HeroSpeed> curSpeedList) override;
    void ShowRound(int round, int maxRound) override;
    void ShowEndRound() override;
    void DisplayVictory(const BattleConfirmResult& confirmResult) override;
    void DisplayDefeat() override;

    void PlayBgm();

private:
    void NormalBattleButtonCallback();

    Inject<BattleUiHandler> _uiHandler;
    Inject<BattleSelection> _selection;
    Inject<IBattleDataManager> _battleManager;
    Inject<BattleCameraHandler> _cameraHandler;
    Inject<BattleFormationManager> _battleFormationManager;
    Inject<BattleFormationLevelManager> _battleFormationLevelManager;
    Inject<BattleBackgroundManager> _battleBackgroundManager;
    Inject<BattleRestrictionData> _battleRestrictionData;
    Inject<TurnDisplayHandler> _turnDisplayHandler;
    Inject<IAudioManager> _audioManager;
    Inject<PlayerDataManager, Maybe> _playerDataManager;
    Inject<PlayerProgress, Maybe> _playerProgress;
    Callback<> _onBattleStart;
    bool _startBattleUiSequenceDone = false;
};

}  // namespace ZVK::Battle
