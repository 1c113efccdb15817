#include "data/player/PlayerDataManager.h"
#include "data/requests/CampaignRequests.h"
#include "data/requests/PlayerRequests.h"
#include "foundation/LocalSettingsUtility.h"

namespace ZVK {

using namespace Shared;

void PlayerDataManager::BattleResult(const Battle::BattleConfirmResult& result, const Ids& formation,
    Answer<CampaignBattleResultResponse> done) {
    auto apply = [this, isWin = result.IsWin](const CampaignBattleResultResponse& reply) {
        IsBattleWon = isWin;
        if (!isWin) return;
        if (reply.PlayerCampaign) _player->Campaign = *reply.PlayerCampaign;
        AddRewards(RewardsOf(reply));
        SetCurrency(reply.PlayerCurrency);  // the server's balances win over our sums
    };
    _battleRequests->CampaignBattleResult({.PlayerId = PlayerId(),
                                              .IsWin = result.IsWin,
                                              .CombatPoint = result.CombatPoint,
                                              .Formation = formation,
                                              .BattleSeed = result.BattleSeed,
                                              .SkillInputs = result.SkillInputs},
        After<CampaignBattleResultResponse>(apply, std::move(done)));
}

void PlayerDataManager::CompleteSegment(const std::string& chapterId, const std::string& segmentId,
    Answer<CompleteSegmentResponse> done) {
    _campaignRequests->CompleteSegment({PlayerId(), chapterId, segmentId},
        After<CompleteSegmentResponse>([this, done = CompletedCampaignContent{chapterId, segmentId}](const auto&) {
        if (!HasCompletedSegment(done.ChapterId, done.SegmentId)) _player->Campaign.CompletedCampaign.push_back(done);
    }, std::move(done)));
}

void PlayerDataManager::ClaimeChapterCompletionReward(const std::string& chapterId,
    Answer<ClaimCampaignCompletionRewardResponse> done) {
    _campaignRequests->ClaimCompletionReward({PlayerId(), chapterId},
        After<ClaimCampaignCompletionRewardResponse>([this, chapterId](const auto& reply) {
        _player->Campaign.ClaimedChapterReward.push_back(chapterId);
        if (reply.Reward) UpdatePlayerRewardData(reply.Reward->Rewards);
    }, std::move(done)));
}

void PlayerDataManager::AcceptDailyRequest(Answer<AcceptDailyRewardResponse> done) {
    _playerRequests->AcceptDailyReward({PlayerId()}, After<AcceptDailyRewardResponse>([this](const auto& reply) {
        UpdatePlayerRewardData(RewardsOf(reply));
        ++_player->LoginStatus.Day;
        _player->LoginStatus.LastCheck = _clock->UtcNow();
    }, std::move(done), "Accepting Daily Bonus"));
}

void PlayerDataManager::ClaimPassiveIncome(Answer<ClaimPassiveIncomeResponse> done) {
    _playerRequests->ClaimPassiveIncome({PlayerId()}, After<ClaimPassiveIncomeResponse>([this](const auto& reply) {
        if (reply.PlayerPassiveIncome) _player->PassiveIncome = *reply.PlayerPassiveIncome;
        if (!RewardsOf(reply).empty()) AddRewards(RewardsOf(reply));
    }, std::move(done)));
}

void PlayerDataManager::RequestPassiveIncome(Answer<CalculatePassiveIncomeResponse> done) {
    _playerRequests->CalculatePassiveIncome({PlayerId()},
        After<CalculatePassiveIncomeResponse>([this](const auto& reply) {
        if (reply.PlayerPassiveIncome) _player->PassiveIncome = *reply.PlayerPassiveIncome;
    }, std::move(done)));
}

void PlayerDataManager::RecordTutorial(const std::string& tutorialId, int completedCount,
    Answer<RecordTutorialResponse> done) {
    auto apply = [this, tutorialId, completedCount](const auto&) {
        _localSettings->SaveTutorial(std::max(TutorialCompletedCount(), completedCount));
        auto& completed = _player->Tutorial.TutorialsCompleted;
        if (!std::ranges::count(completed, tutorialId)) completed.push_back(tutorialId);
    };
    _playerRequests->RecordTutorial({PlayerId(), tutorialId}, After<RecordTutorialResponse>(apply, std::move(done)));
}

int PlayerDataManager::TutorialCompletedCount() const { return _localSettings->InteractiveTutorialCompletedCount(); }

// ---- The profile

void PlayerDataManager::ChangeProfileName(const std::string& playerId, const std::string& name,
    Answer<ChangePlayerNameResponse> done) {
    _playerRequests->ChangePlayerName({playerId, name}, std::move(done));
}

void PlayerDataManager::ChangeProfileBio(const std::string& playerId, const std::string& bio,
    Answer<ChangePlayerBioResponse> done) {
    _playerRequests->ChangePlayerBio({playerId, bio}, std::move(done));
}

void PlayerDataManager::ChangePlayerName(const std::string& name) {
    _player->PlayerInfo.Name = name;
    ++_player->Miscellaneous.NameChangeCount;
}

void PlayerDataManager::JoinDiscord(Answer<JoinDiscordResponse> done) {
    _playerRequests->JoinDiscord({PlayerId()}, std::move(done));
}

void PlayerDataManager::FollowTwitter(Answer<FollowTwitterResponse> done) {
    _playerRequests->FollowTwitter({PlayerId()}, std::move(done));
}

void PlayerDataManager::FillSurvey(Answer<FillSurveyResponse> done) {
    _playerRequests->FillSurvey({PlayerId()}, std::move(done));
}

}  // namespace ZVK
