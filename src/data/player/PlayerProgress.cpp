#include "data/player/PlayerProgress.h"

#include "data/player/PlayerDataManager.h"
#include "data/requests/Ask.h"
#include "data/requests/CampaignRequests.h"
#include "data/requests/PlayerRequests.h"
#include "foundation/GameClock.h"
#include "foundation/LocalSettingsUtility.h"
#include "records/Attachments.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// ---- How far the player is

CampaignPlace PlayerProgress::Place() const { return {CurrentCampaignChapterInt(), CurrentCampaignSegmentInt()}; }
int PlayerProgress::CurrentCampaignChapterInt() const {
    return ReadCampaignNumber(_player->Player().Campaign.CurrentChapter).value_or(0);
}
int PlayerProgress::CurrentCampaignSegmentInt() const {
    return ReadCampaignNumber(_player->Player().Campaign.CurrentSegment).value_or(0);
}

bool PlayerProgress::HasCompletedSegment(std::string_view chapterId, std::string_view segmentId) const {
    return std::ranges::any_of(_player->Player().Campaign.CompletedCampaign, [&](const CompletedCampaignContent& done) {
        return done.ChapterId == chapterId && done.SegmentId == segmentId;
    });
}

bool PlayerProgress::HasCompletedSegment(CampaignPlace place) const {
    return HasCompletedSegment(std::to_string(place.Chapter), std::to_string(place.Segment));
}

bool PlayerProgress::HasCompletedChapter(std::string_view chapterId) const {
    auto chapter = ReadCampaignNumber(chapterId);
    return chapter && *chapter < CurrentCampaignChapterInt();
}

bool PlayerProgress::HasReachChapter(std::string_view chapterId) const {
    auto chapter = ReadCampaignNumber(chapterId);
    return chapter && *chapter <= CurrentCampaignChapterInt();
}

bool PlayerProgress::HasSurpassedSegment(std::string_view chapterId, std::string_view segmentId) const {
    auto place = ReadCampaignPlace(chapterId, segmentId);
    return place && *place < Place();
}

bool PlayerProgress::HasClaimedChapterReward(std::string_view chapterId) const {
    return std::ranges::count(_player->Player().Campaign.ClaimedChapterReward, chapterId) > 0;
}

bool PlayerProgress::IsFirstChapterCompleted() const {
    return _player->IsPlayerDataAvailable() && HasCompletedSegment(CampaignPlaces::Beginning);
}

bool PlayerProgress::IsBattleButtonAccessible() const {
    return (_player->IsPlayerDataAvailable() && Place() >= CampaignPlaces::MenuLessons) ||
           _localSettings->IsMarkedInFreePlay();
}

bool PlayerProgress::IsInFreePlay() const {
    return (_player->IsPlayerDataAvailable() && Place() >= CampaignPlaces::FreePlay) ||
           _localSettings->IsMarkedInFreePlay();
}

bool PlayerProgress::IsFTUECompleted() const {
    return _player->IsPlayerDataAvailable() && Place() >= CampaignPlaces::FreePlay &&
           _localSettings->IsMarkedInFreePlay();
}

// ---- What he does for it

void PlayerProgress::BattleResult(
    const Battle::BattleConfirmResult& result, const Ids& formation, Answer<CampaignBattleResultResponse> done) {
    auto apply = [this, isWin = result.IsWin](const CampaignBattleResultResponse& reply) {
        IsBattleWon = isWin;
        if (!isWin) return;
        if (reply.PlayerCampaign) _player->Player().Campaign = *reply.PlayerCampaign;
        _player->AddRewards(RewardsOf(reply));
        _player->SetCurrency(reply.PlayerCurrency);  // the server's balances win over our sums
    };
    Ask(this, _battleRequests->CampaignBattleResult,
        {.PlayerId = _player->PlayerId(),
            .IsWin = result.IsWin,
            .CombatPoint = result.CombatPoint,
            .Formation = formation,
            .BattleSeed = result.BattleSeed,
            .SkillInputs = result.SkillInputs},
        apply, std::move(done));
}

void PlayerProgress::LoseBattle() {
    IsBattleWon = false;
    _battleRequests->TellOfDefeat({.PlayerId = _player->PlayerId()}, {});
}

void PlayerProgress::CompleteSegment(
    const std::string& chapterId, const std::string& segmentId, Answer<CompleteSegmentResponse> done) {
    Ask(
        this, _campaignRequests->CompleteSegment, {_player->PlayerId(), chapterId, segmentId},
        [this, won = CompletedCampaignContent{chapterId, segmentId}](const auto&) {
            if (!HasCompletedSegment(won.ChapterId, won.SegmentId))
                _player->Player().Campaign.CompletedCampaign.push_back(won);
        },
        std::move(done));
}

void PlayerProgress::ClaimeChapterCompletionReward(
    const std::string& chapterId, Answer<ClaimCampaignCompletionRewardResponse> done) {
    Ask(
        this, _campaignRequests->ClaimCompletionReward, {_player->PlayerId(), chapterId},
        [this, chapterId](const auto& reply) {
            _player->Player().Campaign.ClaimedChapterReward.push_back(chapterId);
            if (reply.Reward) _player->UpdatePlayerRewardData(reply.Reward->Rewards);
        },
        std::move(done));
}

void PlayerProgress::AcceptDailyRequest(Answer<AcceptDailyRewardResponse> done) {
    Ask(
        this, _requests->AcceptDailyReward, {_player->PlayerId()},
        [this](const auto& reply) {
            _player->UpdatePlayerRewardData(RewardsOf(reply));
            ++_player->Player().LoginStatus.Day;
            _player->Player().LoginStatus.LastCheck = _clock->AnsweredAt();
        },
        std::move(done), "Accepting Daily Bonus");
}

void PlayerProgress::ClaimPassiveIncome(Answer<ClaimPassiveIncomeResponse> done) {
    Ask(
        this, _requests->ClaimPassiveIncome, {_player->PlayerId()},
        [this](const auto& reply) {
            if (reply.PlayerPassiveIncome) _player->Player().PassiveIncome = *reply.PlayerPassiveIncome;
            if (!RewardsOf(reply).empty()) _player->AddRewards(RewardsOf(reply));
        },
        std::move(done));
}

void PlayerProgress::RequestPassiveIncome(Answer<CalculatePassiveIncomeResponse> done, Loading how) {
    Ask(
        this, _requests->CalculatePassiveIncome.As(how), {_player->PlayerId()},
        [this](const auto& reply) {
            auto& known = _player->Player().PassiveIncome;  // an answer may come later than that to a claim
            if (reply.PlayerPassiveIncome && reply.PlayerPassiveIncome->LastClaim >= known.LastClaim)
                known = *reply.PlayerPassiveIncome;
        },
        std::move(done));
}

void PlayerProgress::RecordTutorial(
    const std::string& tutorialId, int completedCount, Answer<RecordTutorialResponse> done) {
    auto apply = [this, tutorialId, completedCount](const auto&) {
        _localSettings->SaveTutorial(std::max(TutorialCompletedCount(), completedCount));
        auto& completed = _player->Player().Tutorial.TutorialsCompleted;
        if (!std::ranges::count(completed, tutorialId)) completed.push_back(tutorialId);
    };
    Ask(this, _requests->RecordTutorial, {_player->PlayerId(), tutorialId}, apply, std::move(done));
}

int PlayerProgress::TutorialCompletedCount() const { return _localSettings->InteractiveTutorialCompletedCount(); }

// ---- The profile

void PlayerProgress::ChangeProfileName(
    const std::string& playerId, const std::string& name, Answer<ChangePlayerNameResponse> done) {
    _requests->ChangePlayerName({playerId, name}, std::move(done));
}

void PlayerProgress::ChangeProfileBio(
    const std::string& playerId, const std::string& bio, Answer<ChangePlayerBioResponse> done) {
    _requests->ChangePlayerBio({playerId, bio}, std::move(done));
}

void PlayerProgress::ChangePlayerName(const std::string& name) {
    _player->Player().PlayerInfo.Name = name;
    ++_player->Player().Miscellaneous.NameChangeCount;
}

void PlayerProgress::JoinDiscord(Answer<JoinDiscordResponse> done) {
    _requests->JoinDiscord({_player->PlayerId()}, std::move(done));
}

void PlayerProgress::FollowTwitter(Answer<FollowTwitterResponse> done) {
    _requests->FollowTwitter({_player->PlayerId()}, std::move(done));
}

void PlayerProgress::FillSurvey(Answer<FillSurveyResponse> done) {
    _requests->FillSurvey({_player->PlayerId()}, std::move(done));
}

}  // namespace ZVK
