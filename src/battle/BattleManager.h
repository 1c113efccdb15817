/*
 * Keeps the setup, looks, callbacks and result of one battle at a time and passes them between the
 * mode that wants it and the screens that fight it. The mode hands these in through OpenBattle;
 * the screens read them through the const getters and report back through the setters and the
 * calls that end the battle. The getters return references to the members, so a kept reference
 * shows the next battle's values once they are set; whoever needs the old setup for longer must
 * copy the shared pointer.
 */
#pragma once

#include "battle/IBattleManager.h"
#include "engine/Container.h"

namespace Engine {
class Settings;
}

namespace ZVK {
class PlayerHeroes;
class PlayerMemory;
class SignalManager;
struct ISceneLoaderService;
}  // namespace ZVK

namespace ZVK::Battle {

struct ILabyrinthParty;

// Opens battles for all modes and hands their outcome back. One for the application; it keeps a battle's setup until
// the next is opened.
class BattleManager : public Engine::Service, public IBattleManager {
public:
    void OpenBattle(std::shared_ptr<FrontBattleInfo> battleInfo, BattleCommand battleCommand,
        BattleBackgroundInfo backgroundInfo, std::shared_ptr<BattleZiviVisualInfo> ziviVisualInfo) override;
    void PrepareBattle() override { _battleCommand.OnBattleBegin(); }
    void SetPlayerPartyRosterIds(std::vector<std::string> ids) override { _playerPartyRosterIds = std::move(ids); }
    void SetResult(BattleResult battleResult) override { _lastBattleResult = std::move(battleResult); }
    void WinBattle(const BattleConfirmResult& confirmResult, ShowRewardCallback callback) override;
    void LoseBattle(Engine::Callback<> callback) override;
    void CloseBattle() override;
    void RestartBattle() override;
    void CancelBattle() override;
    // Swaps the setup alone: the background, the visuals and the command with its callbacks stay
    // as they were.
    void SetBattleInfo(std::shared_ptr<FrontBattleInfo> info) override { _currentBattleInfo = std::move(info); }
    void SetReturnScene(std::string returnScene) override { _returnScene = std::move(returnScene); }
    void ResetTemporaryRoster() override;

    const std::shared_ptr<FrontBattleInfo>& CurrentBattleInfo() const override { return _currentBattleInfo; }
    const BattleBackgroundInfo& CurrentBattleBackgroundInfo() const override { return _currentBattleBackgroundInfo; }
    const std::shared_ptr<BattleZiviVisualInfo>& ZiviVisualInfo() const override { return _ziviVisualInfo; }
    const Battle::SecondaryBattleSetting& SecondaryBattleSetting() const override { return _secondaryBattleSetting; }
    const BattleResult& LastBattleResult() const override { return _lastBattleResult; }
    // Read from the command rather than kept apart, so it is None until a command has been stored.
    BattleType CurrentBattleType() const override { return _battleCommand.BattleType; }
    const std::vector<std::string>& PlayerPartyRosterIds() const override { return _playerPartyRosterIds; }

    // Of the battle that is over, for another try.
    std::shared_ptr<const Shared::TeamPresetDataModel> LastTeamPreset;

private:
    void InitTemporaryRoster();
    void OpenScene(bool forceUseFadeOut);
    void Leave(const std::string& scene);
    bool FindEnemiesAgain();       // those whom the labyrinth's last battle has left; false when it has shifted since
    bool CanAnybodyFight() const;  // of the player's heroes, in the labyrinth
    // Adding a null hero also puts the slot's type back to Normal and clears its equipment. The
    // slot counts across both sides, so the enemies begin at SideSize and not at 0. The setup must
    // exist before this is called.
    void EmptySlot(int slot) { _currentBattleInfo->Add(nullptr, slot); }

    Engine::Inject<PlayerHeroes> _playerHeroes;
    Engine::Inject<PlayerMemory> _playerMemory;
    Engine::Inject<ISceneLoaderService> _sceneLoaderService;
    Engine::Inject<SignalManager> _signalManager;
    Engine::Inject<ILabyrinthParty> _labyrinth;
    Engine::Inject<Engine::Settings> _settings;

    std::shared_ptr<FrontBattleInfo> _currentBattleInfo;
    // The type has no default constructor, so it needs a start value. None makes it draw one of
    // the first ten stages, so number and name are filled in even before a battle opens.
    BattleBackgroundInfo _currentBattleBackgroundInfo{StageName::None};
    std::shared_ptr<BattleZiviVisualInfo> _ziviVisualInfo;
    Battle::SecondaryBattleSetting _secondaryBattleSetting;
    BattleResult _lastBattleResult;
    BattleCommand _battleCommand;
    std::vector<std::string> _playerPartyRosterIds;
    std::string _returnScene;
};

}  // namespace ZVK::Battle
