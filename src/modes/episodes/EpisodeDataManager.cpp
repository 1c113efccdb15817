#include "modes/episodes/EpisodeDataManager.h"

#include "data/campaign/CampaignDataManager.h"
#include "data/player/PlayerProgress.h"

#include <algorithm>

namespace ZVK {

using Shared::ChapterDataModel, Shared::SegmentDataModel;

bool EpisodeDataManager::IsReached(const ChapterDataModel& chapter) const {
    return chapter.TotalEpisode > 0 && _playerProgress->HasReachChapter(chapter.ChapterId);
}

bool EpisodeDataManager::IsCompleted(const ChapterDataModel& chapter, const SegmentDataModel& segment) const {
    return _playerProgress->HasCompletedSegment(chapter.ChapterId, segment.SegmentId);
}

bool EpisodeDataManager::IsPlayable(const ChapterDataModel& chapter, const SegmentDataModel& segment) const {
    return IsCompleted(chapter, segment) || _playerProgress->HasSurpassedSegment(chapter.ChapterId, segment.SegmentId);
}

int EpisodeDataManager::CompletedCount(const ChapterDataModel& chapter) const {
    auto count = std::ranges::count_if(
        chapter.Segments, [&](const auto& segment) { return segment->IsEpisode && IsCompleted(chapter, *segment); });
    return std::min(static_cast<int>(count), chapter.TotalEpisode);
}

bool EpisodeDataManager::IsPrizeClaimed(const ChapterDataModel& chapter) const {
    return _playerProgress->HasClaimedChapterReward(chapter.ChapterId);
}

bool EpisodeDataManager::HasPrize(const ChapterDataModel& chapter) const {
    return IsReached(chapter) && _campaign->HasStory(chapter.ChapterId) && !IsPrizeClaimed(chapter) &&
           CompletedCount(chapter) == chapter.TotalEpisode;
}

bool EpisodeDataManager::HasAvailableSegment(const ChapterDataModel& chapter) const {
    return std::ranges::any_of(chapter.Segments, [&](const auto& segment) {
        return segment->IsEpisode && !IsCompleted(chapter, *segment) && IsPlayable(chapter, *segment);
    });
}

bool EpisodeDataManager::HasNews(const ChapterDataModel& chapter) const {
    return HasPrize(chapter) || HasAvailableSegment(chapter);
}

int EpisodeDataManager::NotificationCount() const {
    int count = 0;
    for (const auto& chapter : _campaign->ChapterList()) count += HasPrize(*chapter) + HasAvailableSegment(*chapter);
    return count;
}

}  // namespace ZVK
