#pragma once

#include "battle/BattleVisuals.h"
#include "battle/FrontBattleInfo.h"
#include "engine/Owner.h"
#include "records/Rewards.h"
#include "records/Teams.h"
#include "simulation/BattleConfirmResult.h"
#include "simulation/BattleResult.h"

// How a mode (the campaign, the tower, an arena …) has a battle fought:
//
//     auto battle = std::make_shared<FrontBattleInfo>(NewBattleSeed());
//     battle->AddRightSide(…);                                                           the enemies
//     _battles->OpenBattle(battle, {.BattleType = BattleType::Tower,
//                                   .ReturnScreen = "Tower",
//                                   .OnBattleWon = On(&TowerController::OnWon),
//                                   .OnBattleLost = On(&TowerController::OnLost)},
//                          BattleBackgroundInfo(StageName::TowerFire), visuals);
//
// The player then puts the party together in the battle's own scene. The mode's callbacks must belong to a service of
// the application: its scene is gone while the battle lasts.

namespace ZVK::Battle {

// Whoever gets the inner callback runs it when it is done, perhaps much later.
using BattleFrontAction = Engine::Callback<Engine::Callback<>>;
using ShowRewardCallback = Engine::Callback<const std::vector<std::shared_ptr<Shared::RewardItem>>&>;
using WonBattleAction = Engine::Callback<const BattleConfirmResult&, ShowRewardCallback>;

// What a mode wants of a battle. All callbacks may be left out.
struct BattleCommand {
    Battle::BattleType BattleType = Battle::BattleType::None;
    std::string ReturnScreen;        // the scene after the battle
    BattleFrontAction OnBattleDone;  // the screen with the result closes; the way back begins when the mode is done
    WonBattleAction OnBattleWon;     // tells the server, and shows what it gives
    BattleFrontAction OnBattleLost;
    Engine::Callback<> OnBattleClose;  // just before the way back
    Engine::Callback<> OnBattleBegin;  // the battle's scene is there
};

struct SecondaryBattleSetting {
    bool FastBattleSequenceSetting = false;  // active skills are cast without their close-up
};

// The present battle, or the last one. Nothing is there before the first.
struct IBattleDataManager {
    virtual ~IBattleDataManager() = default;
    // The formation screen puts the party into it.
    virtual const std::shared_ptr<FrontBattleInfo>& CurrentBattleInfo() const = 0;
    virtual const BattleBackgroundInfo& CurrentBattleBackgroundInfo() const = 0;
    virtual const std::shared_ptr<BattleZiviVisualInfo>& ZiviVisualInfo() const = 0;
    virtual const Battle::SecondaryBattleSetting& SecondaryBattleSetting() const = 0;
    virtual const BattleResult& LastBattleResult() const = 0;
    virtual BattleType CurrentBattleType() const = 0;
    virtual const std::vector<std::string>& PlayerPartyRosterIds() const = 0;  // by slot
};

struct IBattleManager : IBattleDataManager {
    // A team that the server gives for the next battle, set before it is opened. Null when there is none.
    std::shared_ptr<const Shared::TeamPresetDataModel> TeamPreset;
    // Heroes lent by friends. They may join some kinds of battle only, see TeamPresets.h.
    std::vector<std::shared_ptr<ZVK::TeamPreset::TempHeroRoster>> TemporartyRosters;

    // Brings the guests into the roster and loads the battle's scene.
    virtual void OpenBattle(std::shared_ptr<FrontBattleInfo> battleInfo, BattleCommand battleCommand,
        BattleBackgroundInfo backgroundInfo, std::shared_ptr<BattleZiviVisualInfo> ziviVisualInfo) = 0;

    // For the battle's screens, in the order of a battle.
    virtual void PrepareBattle() = 0;
    virtual void SetPlayerPartyRosterIds(std::vector<std::string> rosterIds) = 0;
    virtual void SetResult(BattleResult battleResult) = 0;
    // The guests leave as soon as the mode has been told, though its request still runs.
    virtual void WinBattle(const BattleConfirmResult& confirmResult, ShowRewardCallback callback) = 0;
    virtual void LoseBattle(Engine::Callback<> callback) = 0;
    virtual void CloseBattle() = 0;    // after the result
    virtual void RestartBattle() = 0;  // after a defeat
    virtual void CancelBattle() = 0;   // in the midst of it: nobody has won or lost

    virtual void SetBattleInfo(std::shared_ptr<FrontBattleInfo> battleInfo) = 0;
    virtual void SetReturnScene(std::string returnScene) = 0;  // for `CloseBattle`
    virtual void ResetTemporaryRoster() = 0;                   // sends the guests away
};

// Another one for each battle.
int NewBattleSeed();

}  // namespace ZVK::Battle
