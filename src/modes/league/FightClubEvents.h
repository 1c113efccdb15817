#pragma once

#include "data/heroes/HeroFrontDetail.h"
#include "foundation/AnalyticSignals.h"
#include "records/FightClub.h"

// What is told of the fight club, to analytics and to whoever plays a sound for it.

namespace ZVK {

// The names of what analytics is told, and the mark from which a duel's loading is measured.
struct FightClubConstants {
    static constexpr const char* SeasonId = "season_id";
    static constexpr const char* LoadingDuration = "loading_duration";
    static constexpr const char* Tier = "tier";
    static constexpr const char* DurationSinceLastTier = "durationSinceLastTier";
    static constexpr const char* PlayerCombatPoint = "player_CP";
    static constexpr const char* PlayerLadder = "player_LP";
    static constexpr const char* PotentialGain = "player_LP_PotentialGain";
    static constexpr const char* OpponentCombatPoint = "opponent_CP";
    static constexpr const char* OpponentLadder = "opponent_LP";
    static constexpr const char* IsBot = "is_bot";
    static constexpr const char* BattleResult = "battle_result";
    static constexpr const char* UseHighlight = "useHighlightedZivi";
    static constexpr const char* Formation = "formation";
    static constexpr const char* OpenBattle = "open_battle";
};

// How analytics names things. A hero is "ember5"; empty for none.
std::string HeroFrontNameRarityConverter(const Hero::HeroFrontDetail* hero);
std::string SeasonIdAnalyticConverter(const Shared::FightClubActiveSeasonDataModel& season);
std::string TierNameLowerConverter(const Shared::FightClubTierDataModel& tier);
int LadderPointConverter(const Shared::PlayerFightClubDataModel& player);

using SeasonRecord = std::shared_ptr<const Shared::FightClubActiveSeasonDataModel>;
using TierRecord = std::shared_ptr<const Shared::FightClubTierDataModel>;

// A fight that the server has taken. The points are those from before it.
struct FightClubBattleResultEvent : AnalyticSignal {
    TrackAnalyticSignal ToEvent() const override;

    bool IsWon = false;
    SeasonRecord ActiveSeason;
    std::vector<std::shared_ptr<Hero::HeroFrontDetail>> PlayerFormation;
    TierRecord PlayerTier;  // after the fight
    bool UseHighlight = false;
    int PlayerLadder = 0, PlayerCombatPoint = 0, OpponentLadder = 0, OpponentCombatPoint = 0;
    bool IsBot = false;
    std::optional<int> LadderIncrease, TierIncrease;
    std::optional<Engine::DateTime> LastTierUpdate;
    std::shared_ptr<const Shared::PlayerFightClubDataModel> Player;
    std::shared_ptr<const Shared::MatchingOpponent> Opponent;
};

struct FightClubMenuOpenEvent : AnalyticSignal {
    explicit FightClubMenuOpenEvent(SeasonRecord season) : ActiveSeason(std::move(season)) {}
    TrackAnalyticSignal ToEvent() const override;
    SeasonRecord ActiveSeason;
};
struct FightClubBattleEnterEvent : AnalyticSignal {
    explicit FightClubBattleEnterEvent(Engine::TimeSpan loading) : LoadingSpan(loading) {}
    TrackAnalyticSignal ToEvent() const override;
    Engine::TimeSpan LoadingSpan;
};
struct FightClubShowChallengeListEvent : AnalyticSignal {
    TrackAnalyticSignal ToEvent() const override { return TrackAnalyticSignal("Game_Arena_TapChallenge"); }
    std::string_view SoundName() const override { return "SFX_ScreenOpen"; }
};
struct FightClubRefreshMatchMakingEvent : AnalyticSignal {
    explicit FightClubRefreshMatchMakingEvent(TierRecord tier) : PlayerTier(std::move(tier)) {}
    TrackAnalyticSignal ToEvent() const override;
    std::string_view SoundName() const override { return "SFX_ScreenOpen"; }
    TierRecord PlayerTier;
};
struct FightClubPlayerTierIncreaseEvent : AnalyticSignal {
    FightClubPlayerTierIncreaseEvent(SeasonRecord season, TierRecord tier, Engine::TimeSpan duration)
        : ActiveSeason(std::move(season)), PlayerTier(std::move(tier)), Duration(duration) {}
    TrackAnalyticSignal ToEvent() const override;
    SeasonRecord ActiveSeason;
    TierRecord PlayerTier;
    Engine::TimeSpan Duration;  // since the tier before
};
struct FightClubRefillCostEvent : AnalyticSignal {
    TrackAnalyticSignal ToEvent() const override { return TrackAnalyticSignal("Game_Arena_RefillToken"); }
};
struct FightClubPlayerReturningEvent : AnalyticSignal {
    FightClubPlayerReturningEvent(SeasonRecord season, TierRecord tier)
        : ActiveSeason(std::move(season)), PlayerTier(std::move(tier)) {}
    TrackAnalyticSignal ToEvent() const override;
    SeasonRecord ActiveSeason;
    TierRecord PlayerTier;
};
struct FightClubPlayerGoToPremiumShop : AnalyticSignal {
    TrackAnalyticSignal ToEvent() const override { return TrackAnalyticSignal("Game_Arena_RedirectToShop"); }
};

}  // namespace ZVK
