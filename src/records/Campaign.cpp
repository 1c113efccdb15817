#include "records/Campaign.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(CampaignRecords, SegmentContent, BattleSegmentContent, StorySegmentContent, SegmentDataModel,
    ChapterDataModel, PlayerCampaignUpdater, BattleSetting, BattleBackgroundListSetting, ChronicleProperty,
    ChronicleHideProperty, ChronicleMainScreenBannerProperty, ChronicleNameProperty,
    ChronicleSegmentScreenBannerProperty, ChronicleSegmentContent, ChronicleBattleContent, ChronicleSceneContent,
    ChronicleSegment, ChronicleHighlightAvailability, ChroncileHighlightDayAvailability,
    ChronicleHighlightDateAvailability, ChronicleHighlightTimeAvailability, ChronicleHighlight, ChronicleDataModel,
    PlayerChronicleUnlocked, PlayerChronicleCompleted, PlayerChronicleClaimed, PlayerChronicleDataModel)

}  // namespace ZVK::Shared
