#include "data/campaign/CampaignDataManager.h"

#include "data/requests/CampaignRequests.h"
#include "engine/Log.h"
#include "records/CampaignPlace.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

namespace {

// The place of a segment in its chapter, or of the nearest one below it; the end when there is none.
auto FindNearest(const ChapterDataModel& chapter, std::string_view segmentId) {
    const auto& segments = chapter.Segments;
    auto found = std::ranges::find(segments, segmentId, &SegmentDataModel::SegmentId);
    if (found != segments.end()) return found;
    int wanted = ReadCampaignNumber(segmentId).value_or(-1), nearest = -1;
    for (auto segment = segments.begin(); segment != segments.end(); ++segment) {
        int number = ReadCampaignNumber((*segment)->SegmentId).value_or(-1);
        if (number > wanted || number <= nearest) continue;
        nearest = number;
        found = segment;
    }
    return found;
}

bool HasEpisodes(const ChapterDataModel& chapter) {
    return std::ranges::any_of(chapter.Segments, [](const auto& segment) { return segment->IsEpisode; });
}

}  // namespace

std::vector<EnemyData> EnemiesOf(const std::vector<std::shared_ptr<HeroNPC>>& enemies) {
    std::vector<EnemyData> side;
    for (const auto& enemy : enemies)
        side.push_back({enemy->HeroId, enemy->Level, enemy->Type, {enemy->HealthModifier, enemy->AttackModifier}});
    return side;
}

void CampaignDataManager::Initialize() {
    _signalManager->SubscribeOnce<MasterDataVersionCheckedSignal>(
        this,
        [this] {
            _requestManager->GetAllCampaign(On([this](std::shared_ptr<GetCampaignResponse> reply) {
                if (!reply->IsSuccess) return;
                _chapterList = reply->Chapters;
                _signalManager->Fire(CampaignDataLoadedSignal());
            }));
        },
        Retroactive);
}

const ChapterDataModel* CampaignDataManager::Find(std::string_view chapterId) const {
    auto found = std::ranges::find(_chapterList, chapterId, &ChapterDataModel::ChapterId);
    return found == _chapterList.end() ? nullptr : found->get();
}

const ChapterDataModel* CampaignDataManager::GetChapter(std::string_view chapterId) const {
    const ChapterDataModel* chapter = Find(chapterId);
    if (!chapter) Log::Error("ChapterDataModel With ChapterId {} Not Found", chapterId);
    return chapter;
}

const SegmentDataModel* CampaignDataManager::GetSegment(std::string_view chapterId, std::string_view segmentId) const {
    return GetThreeSegment(chapterId, segmentId).Current;
}

CampaignDataManager::ThreeSegments CampaignDataManager::GetThreeSegment(
    std::string_view chapterId, std::string_view segmentId) const {
    const ChapterDataModel* chapter = Find(chapterId);
    if (!chapter) return {};
    const auto& segments = chapter->Segments;
    auto found = FindNearest(*chapter, segmentId);
    if (found == segments.end()) return {};
    return {found->get(), found == segments.begin() ? nullptr : found[-1].get(),
        found + 1 == segments.end() ? nullptr : found[1].get()};
}

std::vector<EnemyData> CampaignDataManager::GetEnemies(const SegmentDataModel* segment) {
    auto battle = segment ? dynamic_cast<const BattleSegmentContent*>(segment->Content.get()) : nullptr;
    auto enemies = battle ? EnemiesOf(battle->Enemies) : std::vector<EnemyData>();
    for (EnemyData& enemy : enemies) enemy.IsShadow = battle->AreShadows;
    return enemies;
}

bool CampaignDataManager::HasStory(std::string_view chapterId) const {
    const ChapterDataModel* chapter = Find(chapterId);
    return chapter && HasEpisodes(*chapter);
}

bool CampaignDataManager::HasStoryFinished(std::string_view chapterId) const {
    int last = -1;
    for (const auto& chapter : _chapterList)
        if (HasEpisodes(*chapter)) last = std::max(last, ReadCampaignNumber(chapter->ChapterId).value_or(-1));
    return last >= 0 && ReadCampaignNumber(chapterId).value_or(-1) > last;
}

void CampaignDataManager::GetTeamPreset(const std::string& chapterId, const std::string& segmentId,
    Callback<std::shared_ptr<TeamPresetDataModel>> done, Callback<const BaseResponse&> failed) {
    _requestManager->GetTeamChapterPreset(
        {chapterId, segmentId}, On([done, failed](std::shared_ptr<GetChapterSegmentTeamPresetResponse> reply) {
            if (reply->IsSuccess)
                done(reply->TeamPreset);
            else
                failed(*reply);
        }));
}

}  // namespace ZVK
