#pragma once

#include "engine/Container.h"

#include <optional>
#include <string>

namespace ZVK {

class CampaignDataManager;
class PlayerProgress;
namespace Shared {
struct ChapterDataModel;
struct SegmentDataModel;
}  // namespace Shared

// The episodes are what the player may play again of the campaign. A chapter in which he has completed enough of them
// has a prize for him.
class EpisodeDataManager : public Engine::Service {
public:
    std::optional<std::string> LastChapterId;  // of the last one played again, to open it once more

    bool IsReached(const Shared::ChapterDataModel& chapter) const;
    bool IsPlayable(const Shared::ChapterDataModel& chapter, const Shared::SegmentDataModel& segment) const;
    bool IsCompleted(const Shared::ChapterDataModel& chapter, const Shared::SegmentDataModel& segment) const;
    int CompletedCount(const Shared::ChapterDataModel& chapter) const;  // up to those that the prize takes
    bool IsPrizeClaimed(const Shared::ChapterDataModel& chapter) const;
    bool HasPrize(const Shared::ChapterDataModel& chapter) const;  // to be claimed now
    bool HasNews(const Shared::ChapterDataModel& chapter) const;   // a prize, or an episode that isn't completed yet
    int NotificationCount() const;  // chapters with a prize, and chapters with such episodes

private:
    bool HasAvailableSegment(const Shared::ChapterDataModel& chapter) const;

    Engine::Inject<CampaignDataManager> _campaign;
    Engine::Inject<PlayerProgress> _playerProgress;
};

}  // namespace ZVK
