#pragma once

#include "data/player/PlayerMemory.h"
#include "data/requests/Endpoint.h"
#include "modes/league/FightClubDataExtensions.h"
#include "modes/league/FightClubEvents.h"
#include "records/ModeMessages.h"

namespace ZVK {

class GameClock;
class PlayerDataManager;
struct FightClubRequestManager;

namespace Battle {
class ResultReporter;
}

// ---- What the loads hand to their callers

struct ActiveSeasonDataLoadedEvent : ISignal {
    explicit ActiveSeasonDataLoadedEvent(bool success) : Success(success) {}
    bool Success;
    std::shared_ptr<const BaseResponse> Refusal;  // when the server didn't say
};
struct ActiveSeasonsDataLoadSuccessEvent : ActiveSeasonDataLoadedEvent {
    using Seasons = std::vector<std::shared_ptr<Shared::FightClubActiveSeasonDataModel>>;
    explicit ActiveSeasonsDataLoadSuccessEvent(Seasons list)
        : ActiveSeasonDataLoadedEvent(true), List(std::move(list)) {}
    Seasons List;
};
struct ActiveSeasonDataLoadFailedEvent : ActiveSeasonDataLoadedEvent {
    ActiveSeasonDataLoadFailedEvent() : ActiveSeasonDataLoadedEvent(false) {}
};
struct UpcomingSeasonsLoadedEvent : ActiveSeasonDataLoadFailedEvent {
    explicit UpcomingSeasonsLoadedEvent(ActiveSeasonsDataLoadSuccessEvent::Seasons upcoming)
        : Upcoming(std::move(upcoming)) {}
    ActiveSeasonsDataLoadSuccessEvent::Seasons Upcoming;
};
struct EmptyActiveSeasonsEvent : ActiveSeasonDataLoadFailedEvent {};

// The others carry the server's answer, whose `IsSuccess` is false for a refusal.
struct FightClubAnswer : ISignal {
    explicit FightClubAnswer(std::shared_ptr<const BaseResponse> answer) : Answer(std::move(answer)) {}
    bool IsSuccess() const { return Answer->IsSuccess; }
    std::shared_ptr<const BaseResponse> Answer;
};
struct FightClubTiersDataLoadedEvent : FightClubAnswer {
    using FightClubAnswer::FightClubAnswer;
    std::vector<std::shared_ptr<Shared::FightClubTierDataModel>> List;
};
struct PlayerFightClubDataLoadedEvent : FightClubAnswer {
    using FightClubAnswer::FightClubAnswer;
    std::shared_ptr<Shared::PlayerFightClubDataModel> PlayerFightClub;  // null for who hasn't joined
};
struct FightClubHighlightLoadedEvent : FightClubAnswer {
    using FightClubAnswer::FightClubAnswer;
    std::vector<std::string> Heroes;
};
struct PlayerBattleHistoryDataLoadedEvent : FightClubAnswer {
    using FightClubAnswer::FightClubAnswer;
    std::vector<std::shared_ptr<Shared::FightClubBattleHistoryDataModel>> List;
};
using HeroParty = std::vector<std::shared_ptr<Shared::HeroPossession>>;  // six places, free ones with an empty id
struct FightClubPeekOpponentEvent : ISignal {
    explicit FightClubPeekOpponentEvent(HeroParty party) : OpponentParty(std::move(party)) {}
    std::string_view SoundName() const override { return "SFX_LabOpenDoor"; }
    HeroParty OpponentParty;
};
struct FightClubChallengeEvent : FightClubAnswer {
    using FightClubAnswer::FightClubAnswer;
    virtual bool Success() const = 0;
};
struct FightClubChallengeSuccessEvent : FightClubChallengeEvent {
    using FightClubChallengeEvent::FightClubChallengeEvent;
    bool Success() const override { return true; }
    std::string_view SoundName() const override { return "SFX_LabOpenDoor"; }
    int Seed = 0;
    HeroParty PlayerParty, OpponentParty;
    std::vector<std::shared_ptr<Shared::PlayerMudraModel>> OpponentMudras;
};
struct FightClubChallengeFailedEvent : FightClubChallengeEvent {
    using FightClubChallengeEvent::FightClubChallengeEvent;
    bool Success() const override { return false; }
};

// The client's side of the fight club: seasons, arenas and tiers, and the player's record in the present season. Every
// request of the club goes through here. Peeks and challenges that succeed are signals, too. Nothing is loaded before
// the club is opened, and a refusal changes nothing.
//
// All of it belongs to one player and one season: `ForgetWhatIsOver` begins anew for another.
class FightClubDataManager : public Service {
public:
    using Record = std::shared_ptr<Shared::PlayerFightClubDataModel>;
    using Ids = std::vector<std::string>;
    template <class Event>
    using Told = Callback<const Event&>;

    void LoadData(Told<ActiveSeasonDataLoadedEvent> done);
    void LoadTiers(Told<FightClubTiersDataLoadedEvent> done);
    void LoadPlayerData(const std::string& seasonId, Told<PlayerFightClubDataLoadedEvent> done);
    void LoadHighlight(const std::string& seasonId, Told<FightClubHighlightLoadedEvent> done = {});
    void LoadHistory(const std::string& seasonId, Told<PlayerBattleHistoryDataLoadedEvent> done);
    // A party is six roster ids, empty for free places.
    void Join(
        const std::string& seasonId, int combatPoint, const Ids& formation, Told<PlayerFightClubDataLoadedEvent> done);
    void UpdateFormation(
        const std::string& seasonId, int combatPoint, const Ids& formation, Told<PlayerFightClubDataLoadedEvent> done);
    void MatchMaking(const std::string& seasonId, Told<PlayerFightClubDataLoadedEvent> done);
    void PeekOpponent(const Record& player, const Shared::MatchingOpponent& opponent,
        Told<FightClubPeekOpponentEvent> done, Callback<const BaseResponse&> refused = {});
    void Challenge(const Record& player, const Shared::MatchingOpponent& opponent, Told<FightClubChallengeEvent> done);
    void ConfirmBattle(
        const std::string& seasonId, int combatPoint, const Ids& formation, Told<PlayerFightClubDataLoadedEvent> done);
    // A refusal is told, and can be sent again. `done` gets null when the player has given up; it runs before the
    // record changes, so that it still finds the points from before the fight.
    void SendBattleResult(bool won, int seed, const Record& player, std::shared_ptr<Shared::MatchingOpponent> opponent,
        const std::vector<std::vector<int32_t>>& skillInputs, Callback<const FightClubBattleResultEvent*> done);
    void UpdatePlayerInfo(Told<PlayerFightClubDataLoadedEvent> done);
    // Null after a refusal, which the second callback tells of.
    void RefillCost(Callback<const FightClubRefillCostEvent*> done, Callback<const BaseResponse&> refused = {});

    // Whoever opens the club asks for this first. Whether there was something to forget.
    bool ForgetWhatIsOver();

    std::shared_ptr<Shared::FightClubActiveSeasonDataModel> Current() const {
        return ActiveSeasons.empty() ? nullptr : ActiveSeasons.front();
    }
    bool IsPlayerDataLoaded() const { return PlayerFightClub != nullptr; }
    PlayerDataManager& PlayerManager() const { return *_player; }
    void UpdateLastPartyHeroes(std::vector<std::shared_ptr<Hero::HeroFrontDetail>> heroes) {
        LastPartyHeroes = std::move(heroes);
    }
    std::shared_ptr<Shared::FightClubTierDataModel> GetTier(int tier) const;
    std::shared_ptr<Shared::FightClubArenaDataModel> GetArena(std::string_view arenaId) const;
    bool CanChallenge() const;
    // The frame that the player's tier brings at the end of the season; empty when there is none.
    std::string GetCurrentFrameRewards() const;
    // The greatest frame that a tier brings at the end of the season, or nothing.
    static std::string FrameOf(const Shared::FightClubTierDataModel& tier);

    bool IsActiveSeasonsLoaded = false;
    std::vector<std::shared_ptr<Shared::FightClubActiveSeasonDataModel>> ActiveSeasons;  // the first one counts
    std::vector<std::shared_ptr<Shared::FightClubArenaDataModel>> ArenaList;
    std::vector<std::shared_ptr<Shared::FightClubTierDataModel>> Tiers;
    Record PlayerFightClub;
    std::shared_ptr<Shared::FightClubTierDataModel> PlayerTier;
    std::vector<std::shared_ptr<Shared::FightClubBattleHistoryDataModel>> PlayerHistory;
    int WinCount = 0;
    std::optional<Ids> HighlightHeroes;  // none until they are loaded
    Callback<> ReturningPlayerAction;
    std::vector<std::shared_ptr<Hero::HeroFrontDetail>> LastPartyHeroes;

private:
    void Store(
        const std::shared_ptr<GetPlayerFightClubResponse>& reply, const Told<PlayerFightClubDataLoadedEvent>& done);
    template <class Reply>
    Answer<Reply> ThenStore(Told<PlayerFightClubDataLoadedEvent> done);
    void TakeRewards(const BaseResponse& reply);
    void TakeResult(const FightClubBattleResultResponse& reply, FightClubBattleResultEvent event,
        const Callback<const FightClubBattleResultEvent*>& done);

    std::string _playerId;  // whose all this is
    Inject<FightClubRequestManager> _requests;
    Inject<PlayerDataManager> _player;
    Inject<PlayerMemory> _playerMemory;
    Inject<Battle::ResultReporter> _results;
    Inject<GameClock> _clock;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
