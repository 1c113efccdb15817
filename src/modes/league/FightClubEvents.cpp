#include "modes/league/FightClubEvents.h"

#include "engine/Format.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"

namespace ZVK {

std::string HeroFrontNameRarityConverter(const Hero::HeroFrontDetail* hero) {
    return hero ? ToLower(hero->HeroName() + std::to_string(hero->Rarity())) : "";
}

std::string SeasonIdAnalyticConverter(const Shared::FightClubActiveSeasonDataModel& season) {
    auto day = [](DateTime time) {
        auto date = time.ToCalendar();
        return Format("{:04}{:02}{:02}", date.Year, date.Month, date.Day);
    };
    return Format("{}_{}_S{}", day(season.Start), day(season.End), season.Number);
}

std::string TierNameLowerConverter(const Shared::FightClubTierDataModel& tier) {
    auto info = GetInfo<Shared::TierName>(tier.Info);
    return info && !info->Name.empty() ? ToLower(info->Name) : std::to_string(tier.Tier);
}

int LadderPointConverter(const Shared::PlayerFightClubDataModel& player) { return player.LadderPoint; }

namespace {

// What isn't known is left out.
void AddSeason(EventPayload& payload, const SeasonRecord& season) {
    if (season) payload.Add(FightClubConstants::SeasonId, SeasonIdAnalyticConverter(*season));
}
void AddTier(EventPayload& payload, const TierRecord& tier) {
    if (tier) payload.Add(FightClubConstants::Tier, TierNameLowerConverter(*tier));
}

}  // namespace

TrackAnalyticSignal FightClubBattleResultEvent::ToEvent() const {
    EventPayload payload{{FightClubConstants::BattleResult, IsWon ? 1 : 0}};
    AddSeason(payload, ActiveSeason);
    for (size_t i = 0; i < PlayerFormation.size(); ++i)
        payload.Add(
            Format("{}_{}", FightClubConstants::Formation, i), HeroFrontNameRarityConverter(PlayerFormation[i].get()));
    AddTier(payload, PlayerTier);
    payload.Add(FightClubConstants::UseHighlight, UseHighlight ? 1 : 0);
    payload.Add(FightClubConstants::PlayerLadder, PlayerLadder);
    payload.Add(FightClubConstants::PlayerCombatPoint, PlayerCombatPoint);
    payload.Add(FightClubConstants::OpponentLadder, OpponentLadder);
    payload.Add(FightClubConstants::OpponentCombatPoint, OpponentCombatPoint);
    payload.Add(FightClubConstants::IsBot, IsBot ? 1 : 0);
    if (LadderIncrease) payload.Add(FightClubConstants::PotentialGain, *LadderIncrease);
    return TrackAnalyticSignal("Meta_Battle_Arena", std::move(payload));
}

TrackAnalyticSignal FightClubMenuOpenEvent::ToEvent() const {
    EventPayload payload;
    AddSeason(payload, ActiveSeason);
    return TrackAnalyticSignal("Game_Arena_Enter", std::move(payload));
}

TrackAnalyticSignal FightClubBattleEnterEvent::ToEvent() const {
    return TrackAnalyticSignal(
        "Arena_Battle_Enter", {{FightClubConstants::LoadingDuration, static_cast<int>(LoadingSpan.TotalSeconds())}});
}

TrackAnalyticSignal FightClubRefreshMatchMakingEvent::ToEvent() const {
    EventPayload payload;
    AddTier(payload, PlayerTier);
    return TrackAnalyticSignal("Game_Arena_RefreshOpponent", std::move(payload));
}

TrackAnalyticSignal FightClubPlayerTierIncreaseEvent::ToEvent() const {
    EventPayload payload;
    AddSeason(payload, ActiveSeason);
    AddTier(payload, PlayerTier);
    payload.Add(FightClubConstants::DurationSinceLastTier, static_cast<int>(Duration.TotalMinutes()));
    return TrackAnalyticSignal("Game_Arena_TierUp", std::move(payload));
}

TrackAnalyticSignal FightClubPlayerReturningEvent::ToEvent() const {
    EventPayload payload;
    AddSeason(payload, ActiveSeason);
    AddTier(payload, PlayerTier);
    return TrackAnalyticSignal("Game_Arena_SeasonReturn", std::move(payload));
}

}  // namespace ZVK
