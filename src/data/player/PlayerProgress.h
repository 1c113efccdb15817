#pragma once

#include "data/requests/Endpoint.h"
#include "records/CampaignPlace.h"
#include "records/PlayerMessages.h"
#include "simulation/BattleConfirmResult.h"

namespace ZVK {

class GameClock;
struct BattleRequestManager;
struct CampaignRequestManager;
class LocalSettingsUtility;
class PlayerDataManager;
struct PlayerRequestManager;
namespace HttpRequest {
struct CampaignBattleResultResponse;
struct ClaimCampaignCompletionRewardResponse;
struct CompleteSegmentResponse;
}  // namespace HttpRequest

// How far the player is: his place in the campaign, the rewards that come with time, lessons, and his profile.
class PlayerProgress : public Service {
public:
    using Ids = std::vector<std::string>;

    CampaignPlace Place() const;  // in the campaign; records without a number count as 0
    int CurrentCampaignChapterInt() const;
    int CurrentCampaignSegmentInt() const;
    bool HasCompletedSegment(std::string_view chapterId, std::string_view segmentId) const;
    bool HasCompletedSegment(CampaignPlace place) const;
    bool HasCompletedChapter(std::string_view chapterId) const;
    bool HasReachChapter(std::string_view chapterId) const;
    bool HasSurpassedSegment(std::string_view chapterId, std::string_view segmentId) const;
    bool HasClaimedChapterReward(std::string_view chapterId) const;
    bool IsFirstChapterCompleted() const;
    bool IsBattleButtonAccessible() const;
    bool IsInFreePlay() const;
    bool IsFTUECompleted() const;

    bool IsBattleWon = true;  // the server has taken the last victory, in any mode
    void BattleResult(
        const Battle::BattleConfirmResult& result, const Ids& formation, Answer<CampaignBattleResultResponse> done);
    void LoseBattle();  // the server hears of it when it can
    void CompleteSegment(
        const std::string& chapterId, const std::string& segmentId, Answer<CompleteSegmentResponse> done);
    void ClaimeChapterCompletionReward(
        const std::string& chapterId, Answer<ClaimCampaignCompletionRewardResponse> done);

    void AcceptDailyRequest(Answer<AcceptDailyRewardResponse> done);
    void ClaimPassiveIncome(Answer<ClaimPassiveIncomeResponse> done);
    void RequestPassiveIncome(Answer<CalculatePassiveIncomeResponse> done = {}, Loading how = Loading::Awaited);

    // `completedCount` is how many lessons are done with it; the device remembers the highest.
    void RecordTutorial(const std::string& tutorialId, int completedCount, Answer<RecordTutorialResponse> done);
    int TutorialCompletedCount() const;

    float ExpPercent = 0;  // of the way to the next level
    void ChangeProfileName(const std::string& playerId, const std::string& name, Answer<ChangePlayerNameResponse> done);
    void ChangeProfileBio(const std::string& playerId, const std::string& bio, Answer<ChangePlayerBioResponse> done);
    void ChangePlayerName(const std::string& name);  // in the record, after the server's consent
    void JoinDiscord(Answer<JoinDiscordResponse> done);
    void FollowTwitter(Answer<FollowTwitterResponse> done);
    void FillSurvey(Answer<FillSurveyResponse> done);

private:
    Inject<PlayerDataManager> _player;
    Inject<PlayerRequestManager> _requests;
    Inject<BattleRequestManager> _battleRequests;
    Inject<CampaignRequestManager> _campaignRequests;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<GameClock> _clock;
};

}  // namespace ZVK
