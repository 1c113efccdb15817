#include "battle/BattleAnalyticEventHandler.h"

#include "battle/view/BattleScreenSignals.h"
#include "data/player/PlayerDataManager.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "integrations/analytics/KelvSignals.h"

namespace ZVK {

namespace {

// For the game's own analytics service.
EventPayload About(const auto& battle, const Shared::PlayerCampaign& campaign) {
    return {{"episode_id", campaign.CurrentChapter}, {"chapter_id", campaign.CurrentSegment},
        {"mode", std::string(NameOf(battle.BattleType))},
        {"battle_sessionid", battle.BattleSessionId.empty() ? "N/A" : battle.BattleSessionId}};
}

}  // namespace

void BattleAnalyticEventHandler::Initialize() {
    _signalManager->Subscribe<BattleStartedSignal>(this, &BattleAnalyticEventHandler::OnStarted);
    _signalManager->Subscribe<BattleFinishedSignal>(this, &BattleAnalyticEventHandler::OnFinished);
}

void BattleAnalyticEventHandler::OnStarted(const BattleStartedSignal& battle) {
    if (!_player->IsPlayerDataAvailable()) return;
    const Shared::PlayerCampaign& campaign = _player->Player().Campaign;
    _signalManager->Fire(BattleStartedAnalyticSignal(About(battle, campaign)));
    if (battle.BattleType == Battle::BattleType::Campaign)
        _analytics->TrackCampaignStart_Battle(campaign.CurrentChapter, campaign.CurrentSegment);
}

void BattleAnalyticEventHandler::OnFinished(const BattleFinishedSignal& battle) {
    if (!_player->IsPlayerDataAvailable()) return;
    const Shared::PlayerCampaign& campaign = _player->Player().Campaign;
    EventPayload payload = About(battle, campaign);
    payload.Add("duration", battle.Duration);
    payload.Add("result", battle.IsBattleWon);
    _signalManager->Fire(BattleFinishedAnalyticSignal(payload));

    const std::string &chapter = campaign.CurrentChapter, &segment = campaign.CurrentSegment;
    _analytics->TrackMetaBatte_Campaign(chapter, segment, battle.Formations, battle.IsBattleWon ? "WON" : "LOSE");
    _analytics->TrackCampaignEnd_Battle(chapter, segment);
    _analytics->SendUserPropertiesProgression(chapter, segment);
}

}  // namespace ZVK
