#include "records/Campaign.h"

#include "records/Records.h"

#include <charconv>

namespace ZVK::Shared {

RECORD_TABLE(CampaignRecords, SegmentContent, BattleSegmentContent, StorySegmentContent, SegmentDataModel,
    ChapterDataModel, CompletedCampaignContent, PlayerCampaign, PlayerCampaignUpdater, BattleSetting,
    BattleBackgroundListSetting, ChronicleProperty, ChronicleHideProperty, ChronicleMainScreenBannerProperty,
    ChronicleNameProperty, ChronicleSegmentScreenBannerProperty, ChronicleSegmentContent, ChronicleBattleContent,
    ChronicleSceneContent, ChronicleSegment, ChronicleHighlightAvailability, ChroncileHighlightDayAvailability,
    ChronicleHighlightDateAvailability, ChronicleHighlightTimeAvailability, ChronicleHighlight, ChronicleDataModel,
    PlayerChronicleUnlocked, PlayerChronicleCompleted, PlayerChronicleClaimed, PlayerChronicleDataModel)

}  // namespace ZVK::Shared

namespace ZVK {

std::optional<int> ReadCampaignNumber(std::string_view text) {
    int number = 0;
    auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (problem != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

std::optional<CampaignPlace> ReadCampaignPlace(std::string_view chapterId, std::string_view segmentId) {
    auto chapter = ReadCampaignNumber(chapterId), segment = ReadCampaignNumber(segmentId);
    if (!chapter || !segment) return std::nullopt;
    return CampaignPlace{*chapter, *segment};
}

}  // namespace ZVK
