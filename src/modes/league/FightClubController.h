#pragma once

#include "battle/IBattleManager.h"
#include "battle/view/BattleModes.h"
#include "battle/view/BattleViewController.h"
#include "data/player/Landing.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "modes/league/FightClubDataManager.h"

namespace Engine {
class Layouts;
class Settings;
}  // namespace Engine

namespace ZVK {

class GameClock;
class TimeMarkerTool;
class TutorialManager;
struct IUiLayerSaverService;

namespace Hero {
class FrontDetailBuilder;
}

// The points of the last fight, until the club has shown them.
struct PointIncreaseData {
    int PreviousPoint = 0, CurrentPoint = 0, Increase = 0;
    std::shared_ptr<Shared::FightClubTierDataModel> NewTier = nullptr;  // if they have brought the player into one
};

// The formation of a player's guard, which nobody fights.
struct ArenaTeamSelectionBattleInfo : Battle::FrontBattleInfo, Battle::IHasBattleButtonInitializer {
    explicit ArenaTeamSelectionBattleInfo(Callback<const Battle::ButtonBattleParams&> button, int seed = 0)
        : FrontBattleInfo(seed), Button(std::move(button)) {}
    std::string StringId() const override { return "BUTTON_SET_DEFENSE"; }
    bool CanPause() const override { return false; }
    bool CanBeCalledMultipleTimes() const override { return true; }
    Callback<const Battle::ButtonBattleParams&> ButtonCallback() const override { return Button; }
    Callback<const Battle::ButtonBattleParams&> Button;
};

struct ArenaFightBattleInfo : Battle::FrontBattleInfo,
                              Battle::IHasBattleButtonInitializer,
                              Battle::IBattleStartListener {
    ArenaFightBattleInfo(int seed, Callback<const Battle::ButtonBattleParams&> button, Callback<Callback<>> start)
        : FrontBattleInfo(seed), Button(std::move(button)), Start(std::move(start)) {}
    std::string StringId() const override { return ""; }
    bool CanPause() const override { return false; }
    bool CanBeCalledMultipleTimes() const override { return true; }  // after a refusal
    Callback<const Battle::ButtonBattleParams&> ButtonCallback() const override { return Button; }
    void OnBattleStart(Callback<> startBattle) override { Start(std::move(startBattle)); }
    Callback<const Battle::ButtonBattleParams&> Button;
    Callback<Callback<>> Start;
};

// Leads through the fight club: into it, with a guard to begin with, and through a duel from the challenge to its
// result. It lives as long as the application, since a duel outlives the main menu.
class FightClubController : public Service, public Battle::IOpponentParty {
public:
    // Answers whether the club can be shown. If not, the player has been told why, or is asked for his guard.
    void Open(Callback<bool> answer);
    void OpenDefensePartySelection();
    void RefreshMatching();
    void RefillArenaToken() { RefillToken("popup.insufficient_resource_refill_fightclub_token"); }
    void PeekOpponent(const Shared::MatchingOpponent& opponent, Callback<const FightClubPeekOpponentEvent&> done);
    void StartArenaBattle(std::shared_ptr<Shared::MatchingOpponent> opponent);
    void ForgetChallenge() { _isChallenging = false; }  // whoever leaves before the answer doesn't fight
    void ResetPointIncrease() { PointIncrease.reset(); }
    const FightClubDataManager::Record& PlayerFightClubData() const { return _data->PlayerFightClub; }
    // Tells a refusal, unless it has told itself. After the season's end there is only one reason.
    void TellRefusal(const BaseResponse& refusal, const char* popup = "popup.fightclub_refused");

    std::string GetOpponentRosterId(int place) const override;
    bool IsFoughtBare() const override;

    std::shared_ptr<Shared::FightClubActiveSeasonDataModel> ActiveSeasonData;
    int QuickSubMenu = 0;                                     // the screen's last tab
    Callback<> RefillAction, RefreshAction, GoToStoreAction;  // the screen's
    std::shared_ptr<Shared::MatchingOpponent> CurrentOpponent;
    std::shared_ptr<ArenaFightBattleInfo> CurrentBattle;
    HeroParty OpponentParty;
    std::optional<PointIncreaseData> PointIncrease;
    std::shared_ptr<Shared::LastTierUpTime> LastTierUpdate;
    static const std::vector<std::string> EmptyRosterIds;

private:
    using Ids = std::vector<std::string>;

    void OpenSeason(Callback<bool> answer);
    void TellUpcoming(const Shared::FightClubActiveSeasonDataModel& season, Callback<bool> answer);
    void LoadPlayer(Callback<bool> answer);
    void TellOfLeftDuel();
    bool HasGuard() const;
    void LoadTiers(Callback<bool> answer);
    void ShowSetupDefenseTeam(Callback<bool> answer);
    void UsePreviousParty(const Ids& party, Callback<bool> answer);
    void OpenSelection(const Ids& party, bool isNew);
    void SaveDefense(const Battle::ButtonBattleParams& button, bool isNew);
    void PlayerRejoin();

    void RefillToken(const std::string& insufficientTexts);
    void Refill(Callback<> close);
    void InitiateBattle(const FightClubChallengeSuccessEvent& challenge);
    // False when there is somebody whom this client doesn't know.
    bool FillEnemySide(const FightClubChallengeSuccessEvent& challenge, Battle::BattleZiviVisualInfo& visuals);
    bool IsEquipmentIgnored() const;

    void OnBattleBegin();
    void OnBattleConfirm(const Battle::ButtonBattleParams& button);
    void ReloadRecord(FightClubDataManager::Record old, int power, Callback<> done);
    void ShowVersus(const Battle::ButtonBattleParams& button, const Ids& party);
    void OnBattleStart(Callback<> startBattle);
    void OnBattleWon(const Battle::BattleConfirmResult& result, Battle::ShowRewardCallback callback);
    void OnBattleLose(Callback<> callback);
    void OnBattleDone(Callback<> callback);
    void Report(bool won, int seed, const std::vector<std::vector<int32_t>>& casts, Callback<> done);
    void TakeResult(const FightClubBattleResultEvent& result);

    std::shared_ptr<ArenaTeamSelectionBattleInfo> _selection;  // of the guard, the last one
    bool _isChallenging = false;                               // the server hasn't answered yet
    Inject<FightClubDataManager> _data;
    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerMemory> _playerMemory;
    Inject<Landing> _landing;
    Inject<SignalManager> _signalManager;
    Inject<Battle::IBattleManager> _battleManager;
    Inject<Battle::BattleFormationData> _formationData;
    Inject<Hero::FrontDetailBuilder> _builder;
    Inject<IUiLayerSaverService> _uiLayers;
    Inject<Layouts> _layouts;
    Inject<TimeMarkerTool> _timeMarker;
    Inject<TutorialManager> _tutorialManager;
    Inject<GameClock> _clock;
    Inject<Settings> _settings;
};

}  // namespace ZVK
