#include "modes/league/FightClubDataManager.h"

#include "battle/ResultReporter.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerMemory.h"
#include "data/requests/ModeRequests.h"
#include "foundation/GameClock.h"
#include "foundation/RecordRules.h"
#include "records/Attachments.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// ---- Seasons and tiers

bool FightClubDataManager::ForgetWhatIsOver() {
    bool isOver = _playerId != _player->PlayerId();
    if (auto season = Current()) {
        DateTime now = _clock->UtcNow();
        isOver |= (season->Status == SeasonStatus::Upcoming && season->Start <= now) ||
                  (season->Status == SeasonStatus::Ongoing && season->End <= now);
    }
    if (!isOver) return false;
    // Who returns is told of with the tier that he had, until his new record comes.
    if (std::exchange(_playerId, _player->PlayerId()) != _player->PlayerId()) PlayerTier = nullptr;
    IsActiveSeasonsLoaded = false;
    ActiveSeasons.clear();
    PlayerFightClub = _player->PlayerFightClub = nullptr;
    PlayerHistory.clear();
    HighlightHeroes.reset();
    WinCount = 0;
    return true;
}

void FightClubDataManager::LoadData(Told<ActiveSeasonDataLoadedEvent> done) {
    _requests->GetActiveSeasons(On([this, done](std::shared_ptr<GetActiveSeasonsResponse> reply) {
        if (!reply->IsSuccess) {
            EmptyActiveSeasonsEvent unknown;
            unknown.Refusal = reply;
            return done(unknown);
        }
        IsActiveSeasonsLoaded = true;
        ActiveSeasons = reply->ActiveSeasons;
        ArenaList = reply->Arenas;
        auto has = [this](SeasonStatus status) {
            return std::ranges::any_of(
                ActiveSeasons, [status](const auto& season) { return season->Status == status; });
        };
        if (has(SeasonStatus::Ongoing))
            done(ActiveSeasonsDataLoadSuccessEvent(ActiveSeasons));
        else if (has(SeasonStatus::Upcoming))
            done(UpcomingSeasonsLoadedEvent(ActiveSeasons));
        else
            done(EmptyActiveSeasonsEvent());
    }));
}

void FightClubDataManager::LoadTiers(Told<FightClubTiersDataLoadedEvent> done) {
    _requests->GetTiers(On([this, done](std::shared_ptr<GetTiersResponse> reply) {
        FightClubTiersDataLoadedEvent event(reply);
        if (reply->IsSuccess) {
            Tiers = event.List = reply->Tiers;
            if (PlayerFightClub) PlayerTier = GetTier(PlayerFightClub->Tier);
        }
        done(event);
    }));
}

std::shared_ptr<FightClubTierDataModel> FightClubDataManager::GetTier(int tier) const {
    auto found = std::ranges::find(Tiers, tier, &FightClubTierDataModel::Tier);
    return found == Tiers.end() ? nullptr : *found;
}

std::shared_ptr<FightClubArenaDataModel> FightClubDataManager::GetArena(std::string_view arenaId) const {
    auto found = std::ranges::find(ArenaList, arenaId, &FightClubArenaDataModel::ArenaId);
    return found == ArenaList.end() ? nullptr : *found;
}

bool FightClubDataManager::CanChallenge() const { return _player->HasItem("ART"); }

std::string FightClubDataManager::GetCurrentFrameRewards() const {
    return PlayerFightClub && PlayerTier ? FrameOf(*PlayerTier) : "";
}

std::string FightClubDataManager::FrameOf(const FightClubTierDataModel& tier) {
    auto rewards = GetInfo<TierSeasonRewards>(tier.Rewards);
    std::string greatest;
    if (rewards)
        for (const auto& reward : rewards->Items)
            if (auto item = dynamic_cast<const GameItemRewardItem*>(reward.get()))
                if (item->ItemId.find("FRA") != std::string::npos) greatest = std::max(greatest, item->ItemId);
    return greatest;
}

// ---- The player's record

void FightClubDataManager::TakeRewards(const BaseResponse& reply) {
    if (auto payment = reply.Get<PaymentAttachment>()) _player->AddRewards(payment->Payment.Rewards);
    if (auto rewards = reply.Get<RewardsAttachment>()) _player->AddRewards(rewards->Rewards.Rewards);
}

void FightClubDataManager::Store(
    const std::shared_ptr<GetPlayerFightClubResponse>& reply, const Told<PlayerFightClubDataLoadedEvent>& done) {
    PlayerFightClubDataLoadedEvent event(reply);
    if (reply->IsSuccess) {
        TakeRewards(*reply);
        if (!reply->PlayerFightClub && !done) return;  // nobody hears that it is gone
        PlayerFightClub = _player->PlayerFightClub = event.PlayerFightClub = reply->PlayerFightClub;
        if (PlayerFightClub) {
            if (auto wins = GetItem<ActiveWinCount>(PlayerFightClub)) WinCount = wins->Wins;
            _playerMemory->SetPartyMember(Battle::BattleType::Arena, GetFormationRosterIds(PlayerFightClub));
            if (!Tiers.empty()) PlayerTier = GetTier(PlayerFightClub->Tier);
        }
    }
    done(event);
}

template <class Reply>
Answer<Reply> FightClubDataManager::ThenStore(Told<PlayerFightClubDataLoadedEvent> done) {
    return On([this, done](std::shared_ptr<Reply> reply) { Store(reply, done); });
}

void FightClubDataManager::LoadPlayerData(const std::string& seasonId, Told<PlayerFightClubDataLoadedEvent> done) {
    _requests->GetPlayerFightClub({_player->PlayerId(), seasonId}, ThenStore<GetPlayerFightClubResponse>(done));
}

void FightClubDataManager::Join(
    const std::string& seasonId, int combatPoint, const Ids& formation, Told<PlayerFightClubDataLoadedEvent> done) {
    JoinFightClubMessage body;
    static_cast<UpdateFormationMessage&>(body) = {_player->PlayerId(), seasonId, combatPoint, formation};
    _requests->Join(body, On([this, done](std::shared_ptr<FightClubSeasonJoinSuccess> reply) {
        if (reply->IsSuccess && reply->Returning) ReturningPlayerAction();
        if (reply->IsSuccess && reply->StartingToken > 0)
            _player->Player().Inventory.Items["ART"] = reply->StartingToken;
        Store(reply, done);
    }));
}

void FightClubDataManager::UpdateFormation(
    const std::string& seasonId, int combatPoint, const Ids& formation, Told<PlayerFightClubDataLoadedEvent> done) {
    _requests->UpdateFormation(
        {_player->PlayerId(), seasonId, combatPoint, formation}, ThenStore<GetPlayerFightClubResponse>(done));
}

void FightClubDataManager::MatchMaking(const std::string& seasonId, Told<PlayerFightClubDataLoadedEvent> done) {
    MatchMakingMessage body;
    static_cast<GetPlayerFightClubMessage&>(body) = {_player->PlayerId(), seasonId};
    _requests->MatchMaking(body, ThenStore<MatchMakingResponse>(done));
}

void FightClubDataManager::UpdatePlayerInfo(Told<PlayerFightClubDataLoadedEvent> done) {
    if (!PlayerFightClub) return;
    UpdatePlayerFightClubInfoMessage body;
    static_cast<GetPlayerFightClubMessage&>(body) = {PlayerFightClub->PlayerId, PlayerFightClub->SeasonId};
    _requests->SendUpdateInfo(body, ThenStore<GetPlayerFightClubResponse>(done));
}

void FightClubDataManager::LoadHighlight(const std::string& seasonId, Told<FightClubHighlightLoadedEvent> done) {
    _requests->GetHighlight(
        {_player->PlayerId(), seasonId}, On([this, done](std::shared_ptr<GetHeroHighlightResponse> reply) {
            FightClubHighlightLoadedEvent event(reply);
            event.Heroes = reply->Heroes;
            if (reply->IsSuccess) HighlightHeroes = reply->Heroes;
            done(event);
        }));
}

void FightClubDataManager::LoadHistory(const std::string& seasonId, Told<PlayerBattleHistoryDataLoadedEvent> done) {
    _requests->GetHistory(
        {_player->PlayerId(), seasonId}, On([this, done](std::shared_ptr<FightClubHistoryResponse> reply) {
            PlayerBattleHistoryDataLoadedEvent event(reply);
            if (reply->IsSuccess) PlayerHistory = event.List = reply->History;
            done(event);
        }));
}

// ---- Duels

void FightClubDataManager::PeekOpponent(const Record& player, const MatchingOpponent& opponent,
    Told<FightClubPeekOpponentEvent> done, Callback<const BaseResponse&> refused) {
    _requests->PeekOpponent({player->PlayerId, player->SeasonId, opponent.PlayerId},
        On([this, done, refused](std::shared_ptr<FightClubPeekOpponentResponse> reply) {
            if (!reply->IsSuccess) return refused(*reply);
            FightClubPeekOpponentEvent event(reply->OpponentParty);
            _signalManager->Fire(event);
            done(event);
        }));
}

void FightClubDataManager::Challenge(
    const Record& player, const MatchingOpponent& opponent, Told<FightClubChallengeEvent> done) {
    _requests->Challenge({player->PlayerId, player->SeasonId, opponent.PlayerId},
        On([this, done](std::shared_ptr<FightClubChallengeResponse> reply) {
            if (!reply->IsSuccess) return done(FightClubChallengeFailedEvent(reply));
            FightClubChallengeSuccessEvent event(reply);
            event.Seed = reply->Seed;
            event.PlayerParty = reply->PlayerParty;
            event.OpponentParty = reply->OpponentParty;
            event.OpponentMudras = reply->OpponentMurdras;
            TakeRewards(*reply);
            _signalManager->Fire(event);
            done(event);
        }));
}

void FightClubDataManager::ConfirmBattle(
    const std::string& seasonId, int combatPoint, const Ids& formation, Told<PlayerFightClubDataLoadedEvent> done) {
    ConfirmBattleFormation body;
    static_cast<UpdateFormationMessage&>(body) = {_player->PlayerId(), seasonId, combatPoint, formation};
    _requests->ConfirmBattle(body, ThenStore<GetPlayerFightClubResponse>(done));
}

void FightClubDataManager::SendBattleResult(bool won, int seed, const Record& player,
    std::shared_ptr<MatchingOpponent> opponent, const std::vector<std::vector<int32_t>>& skillInputs,
    Callback<const FightClubBattleResultEvent*> done) {
    FightClubBattleResultMessage body{.Won = won,
        .BattleSeed = seed,
        .PlayerId = player->PlayerId,
        .OpponentId = opponent->PlayerId,
        .SeasonId = player->SeasonId,
        .SkillInputs = skillInputs};
    FightClubBattleResultEvent event;
    event.IsWon = won;
    event.Player = player;
    event.Opponent = opponent;
    auto season = std::ranges::find(ActiveSeasons, player->SeasonId, &FightClubActiveSeasonDataModel::SeasonId);
    if (season != ActiveSeasons.end()) event.ActiveSeason = *season;

    using Reply = std::shared_ptr<FightClubBattleResultResponse>;
    _results->Report<FightClubBattleResultResponse>(
        On([this, body](Callback<Reply> answer) { _requests->SendBattleResult(body, std::move(answer)); }),
        On([this, event, done](Reply reply) {
            if (reply) return TakeResult(*reply, event, done);
            // The server knows what has become of it: the next opening asks.
            PlayerFightClub = _player->PlayerFightClub = nullptr;
            done(nullptr);
        }),
        won ? "popup.fightclub_result_failed" : nullptr);
}

void FightClubDataManager::TakeResult(const FightClubBattleResultResponse& reply, FightClubBattleResultEvent event,
    const Callback<const FightClubBattleResultEvent*>& done) {
    TakeRewards(reply);
    if (event.IsWon) ++WinCount;
    int risen = reply.TierIncrease.value_or(0);
    if (PlayerFightClub) PlayerTier = GetTier(PlayerFightClub->Tier + risen);
    event.PlayerFormation = LastPartyHeroes;
    event.PlayerTier = PlayerTier;
    event.UseHighlight = HighlightHeroes && std::ranges::any_of(LastPartyHeroes, [this](const auto& hero) {
        return std::ranges::count(*HighlightHeroes, hero->HeroId()) > 0;
    });
    event.PlayerLadder = event.Player->LadderPoint;
    if (auto combat = GetInfo<PlayerCombatPoint>(event.Player->Items)) event.PlayerCombatPoint = combat->Point;
    event.OpponentLadder = event.Opponent->LadderPoint;
    event.OpponentCombatPoint = event.Opponent->CombatPoint;
    event.IsBot = dynamic_cast<const BotOpponent*>(event.Opponent.get()) != nullptr;
    event.LadderIncrease = reply.LadderIncrease;
    event.TierIncrease = reply.TierIncrease;
    event.LastTierUpdate = reply.LastTierUpdate;
    done(&event);
    if (!PlayerFightClub) return;
    PlayerFightClub->Tier += risen;
    PlayerFightClub->LadderPoint += reply.LadderIncrease.value_or(0);
    RemoveItem<PlayerMatchingOpponents>(PlayerFightClub);
    auto guard = GetItem<PlayerDefenseFormation>(PlayerFightClub);
    auto power = GetItem<PlayerCombatPoint>(PlayerFightClub);
    if (!guard) return;
    // The party has gone home: from now on, power and heroes are those of the guard again.
    if (power) power->Point = guard->Formation.CombatPoint;
    _playerMemory->SetPartyMember(Battle::BattleType::Arena, GetRosterIds(guard->Formation));
}

void FightClubDataManager::RefillCost(
    Callback<const FightClubRefillCostEvent*> done, Callback<const BaseResponse&> refused) {
    if (!PlayerFightClub) return;
    _requests->RefillCost({PlayerFightClub->PlayerId, PlayerFightClub->SeasonId},
        On([this, done, refused](std::shared_ptr<FightClubRefillResponse> reply) {
            if (!reply->IsSuccess) {
                done(nullptr);
                return refused(*reply);
            }
            TakeRewards(*reply);
            if (PlayerFightClub && PlayerFightClub->NumberRefresh && reply->Get<RewardsAttachment>())
                ++*PlayerFightClub->NumberRefresh;
            FightClubRefillCostEvent event;
            done(&event);
        }));
}

}  // namespace ZVK
