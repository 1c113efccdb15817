#pragma once

#include "foundation/SignalManager.h"
#include "records/Campaign.h"
#include "records/Teams.h"
#include "simulation/StatGrowth.h"

namespace ZVK::HttpRequest {
struct BaseResponse;
}

namespace ZVK {

struct CampaignRequestManager;

struct CampaignDataLoadedSignal : ISignal {};

// A slot of the enemy's party.
struct EnemyData {
    std::string Id;  // "0" for an empty slot
    int Level = 0;
    Shared::NPCType Type = Shared::NPCType::Normal;
    Battle::HeroStatMultiplier StatMultiplier;
    bool IsShadow = false;  // of the hero
};

// Those of a battle, by slot.
std::vector<EnemyData> EnemiesOf(const std::vector<std::shared_ptr<Shared::HeroNPC>>& enemies);

// The chapters of the campaign and their segments. Ids are numbers in texts. Look-ups answer null for what isn't there.
class CampaignDataManager : public Service, public IInitializable {
public:
    void Initialize() override;
    bool IsDataReady() const { return !_chapterList.empty(); }
    const std::vector<std::shared_ptr<Shared::ChapterDataModel>>& ChapterList() const { return _chapterList; }

    const Shared::ChapterDataModel* GetChapter(std::string_view chapterId) const;  // logs a missing one
    // A segment that doesn't exist stands for the one before it.
    const Shared::SegmentDataModel* GetSegment(std::string_view chapterId, std::string_view segmentId) const;
    struct ThreeSegments {
        const Shared::SegmentDataModel *Current = nullptr, *Previous = nullptr, *Next = nullptr;
    };
    ThreeSegments GetThreeSegment(std::string_view chapterId, std::string_view segmentId) const;

    // Six of them; none for a segment without a battle.
    static std::vector<EnemyData> GetEnemies(const Shared::SegmentDataModel* segment);
    bool HasStory(std::string_view chapterId) const;
    // Whether the chapter lies behind all that have a story.
    bool HasStoryFinished(std::string_view chapterId) const;

    // `done` gets null when the segment has none.
    void GetTeamPreset(const std::string& chapterId, const std::string& segmentId,
        Callback<std::shared_ptr<Shared::TeamPresetDataModel>> done,
        Callback<const HttpRequest::BaseResponse&> failed = {});

private:
    const Shared::ChapterDataModel* Find(std::string_view chapterId) const;

    Inject<CampaignRequestManager> _requestManager;
    Inject<SignalManager> _signalManager;
    std::vector<std::shared_ptr<Shared::ChapterDataModel>> _chapterList;
};

}  // namespace ZVK
