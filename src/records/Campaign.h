#pragma once

#include "records/Settings.h"
#include "records/Store.h"

// The story: the campaign's chapters, the heroes' chronicles, and how far the player is in these.

namespace ZVK::Shared {

enum class SegmentType { Battle, Story };
ENUM_NAMES(SegmentType, Battle, Story)

RECORD_ROOT(SegmentContent);
struct BattleSegmentContent : SegmentContent {
    std::vector<std::shared_ptr<HeroNPC>> Enemies, Allies;
    bool AreShadows = false;  // the enemies, of the heroes whose faces they wear
    RECORD_OF(BattleSegmentContent, SegmentContent, Enemies, Allies, AreShadows)
};
struct StorySegmentContent : SegmentContent {
    std::string SceneId;
    RECORD_OF(StorySegmentContent, SegmentContent, SceneId)
};

struct SegmentDataModel {
    std::string SegmentId;  // a number, unique within the chapter
    std::string Name;
    int32_t Background = 0;
    Shared::SegmentType SegmentType = Shared::SegmentType::Battle;
    bool IsContinue = false;  // it follows at once when the one before it is done
    std::shared_ptr<SegmentContent> Content;
    RewardDataModel ClearReward;
    PassiveIncomeDataModel PassiveIncome;  // that clearing it unlocks
    std::string BGM;
    std::string Description;
    bool IsEpisode = false;  // it counts for the chapter's `TotalEpisode`
    RECORD(SegmentDataModel, SegmentId, Name, Background, SegmentType, IsContinue, Content, ClearReward, PassiveIncome,
        BGM, Description, IsEpisode)
};

struct ChapterDataModel : MongoModelWithFixSharding {
    std::string ChapterId;  // a number; "0" is the intro
    std::string Name;
    RewardDataModel CompletionReward;
    int32_t TotalEpisode = 0;  // episodes to complete before that reward
    Shared::StoreRule StoreRule;
    std::vector<std::shared_ptr<SegmentDataModel>> Segments;
    RECORD_OF(ChapterDataModel, MongoModelWithFixSharding, ChapterId, Name, CompletionReward, TotalEpisode, StoreRule,
        Segments)
};

struct PlayerCampaignUpdater {
    std::string ChapterId, SegmentId;
    RECORD(PlayerCampaignUpdater, ChapterId, SegmentId)
};

RECORD_KIND(BattleSetting, StringValuePairOptionSetting);
RECORD_KIND(BattleBackgroundListSetting, StringBasedOptionSetting);

// Chronicles

RECORD_ROOT(ChronicleProperty);
struct ChronicleHideProperty : ChronicleProperty {
    bool OnHide = false;
    RECORD_OF(ChronicleHideProperty, ChronicleProperty, OnHide)
};
struct ChronicleMainScreenBannerProperty : ChronicleProperty {
    std::string Asset;
    RECORD_OF(ChronicleMainScreenBannerProperty, ChronicleProperty, Asset)
};
struct ChronicleNameProperty : ChronicleProperty {
    std::string Name;
    RECORD_OF(ChronicleNameProperty, ChronicleProperty, Name)
};
struct ChronicleSegmentScreenBannerProperty : ChronicleProperty {
    std::string Asset;
    RECORD_OF(ChronicleSegmentScreenBannerProperty, ChronicleProperty, Asset)
};

RECORD_ROOT(ChronicleSegmentContent);
struct ChronicleBattleContent : ChronicleSegmentContent {
    std::vector<std::shared_ptr<HeroNPC>> Enemies;
    std::string Background;
    RECORD_OF(ChronicleBattleContent, ChronicleSegmentContent, Enemies, Background)
};
RECORD_KIND(ChronicleSceneContent, ChronicleSegmentContent);

struct ChronicleSegment {
    std::string SegmentId, Name;
    std::shared_ptr<ChronicleSegmentContent> Content;
    std::string NextSegment;
    RewardDataModel Reward;
    RECORD(ChronicleSegment, SegmentId, Name, Content, NextSegment, Reward)
};

enum class ChronicleHighlightPriority { High, Low };
ENUM_NAMES(ChronicleHighlightPriority, High, Low)

RECORD_ROOT(ChronicleHighlightAvailability);
RECORD_KIND(ChroncileHighlightDayAvailability, ChronicleHighlightAvailability);
struct ChronicleHighlightDateAvailability : ChronicleHighlightAvailability {
    Engine::DateTime From, To;
    RECORD_OF(ChronicleHighlightDateAvailability, ChronicleHighlightAvailability, From, To)
};
RECORD_KIND(ChronicleHighlightTimeAvailability, ChronicleHighlightAvailability);

struct ChronicleHighlight {
    ChronicleHighlightPriority Priority = ChronicleHighlightPriority::High;
    std::shared_ptr<ChronicleHighlightAvailability> Availability;
    RECORD(ChronicleHighlight, Priority, Availability)
};

struct ChronicleDataModel : MongoModelWithFixSharding {
    std::string ChronicleId;
    std::vector<std::shared_ptr<ChronicleProperty>> Properties;
    Engine::Dictionary<std::string, std::shared_ptr<ChronicleSegment>> Segments;  // by segment id
    std::vector<ChronicleHighlight> Highlights;
    std::vector<std::string> RelatedHeroes;
    RewardDataModel Reward;
    int32_t Price = 0;
    std::string FirstSegment;
    bool OnHide = false;
    RECORD_OF(ChronicleDataModel, MongoModelWithFixSharding, ChronicleId, Properties, Segments, Highlights,
        RelatedHeroes, Reward, Price, FirstSegment, OnHide)
};

struct PlayerChronicleUnlocked {
    std::string ChronicleId;
    Engine::DateTime Date;
    RECORD(PlayerChronicleUnlocked, ChronicleId, Date)
};
struct PlayerChronicleCompleted {
    std::string ChronicleId, SegmentId;
    Engine::DateTime Date;
    RECORD(PlayerChronicleCompleted, ChronicleId, SegmentId, Date)
};
struct PlayerChronicleClaimed {
    std::string ChronicleId;
    Engine::DateTime Date;
    RECORD(PlayerChronicleClaimed, ChronicleId, Date)
};
struct PlayerChronicleDataModel {
    std::string PlayerId;
    Engine::Dictionary<std::string, PlayerChronicleUnlocked> Unlocked;    // by chronicle id
    Engine::Dictionary<std::string, PlayerChronicleCompleted> Completed;  // by chronicle id, "-" and segment id
    Engine::Dictionary<std::string, PlayerChronicleClaimed> Claimed;      // by chronicle id
    RECORD(PlayerChronicleDataModel, PlayerId, Unlocked, Completed, Claimed)
};

}  // namespace ZVK::Shared
