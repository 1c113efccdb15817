#pragma once

#include "records/Rewards.h"

// Quests, sets of counted tasks whose points open chests; milestones; and community quests, which all players of an
// event fill together.

namespace ZVK::Shared {

// The screen that a task leads to.
enum class QuestRedirection {
    None,
    Campaign,
    ZiviList,
    Errand,
    Blacksmith,
    Tower,
    Arena,
    Labyrinth,
    GeneralStore,
    Altar,
    Gacha,
    Fusion,
    Episode,
    Quest,
    FightClub,
    Dungeon,
    PremiumStore,
    Chronicle,
    Friend,
    Rent
};
ENUM_NAMES(QuestRedirection, None, Campaign, ZiviList, Errand, Blacksmith, Tower, Arena, Labyrinth, GeneralStore, Altar,
    Gacha, Fusion, Episode, Quest, FightClub, Dungeon, PremiumStore, Chronicle, Friend, Rent)

// A task. What it counts is its class; the server does the counting.
struct QuestItem {
    std::string QuestItemId;  // unique within its quest
    int32_t Point = 0;        // quest points that it brings
    int32_t Amount = 0;       // to be reached
    QuestRedirection Redirect = QuestRedirection::None;
    int32_t Order = 0;
    std::string Description;
    RECORD_FAMILY(QuestItem, QuestItemId, Point, Amount, Redirect, Order, Description)
};

RECORD_KIND(AltarQuestItem, QuestItem);

RECORD_KIND(BlacksmithQuestItem, QuestItem);
struct CraftTierExclusiveEquipment : BlacksmithQuestItem {
    int32_t Tier = 0;
    Hero::EquipSlotType Type = Hero::EquipSlotType::Weapon;
    std::string TierInRoman;
    int32_t TierInNumber = 0;
    RECORD_OF(CraftTierExclusiveEquipment, BlacksmithQuestItem, Tier, Type, TierInRoman, TierInNumber)
};

RECORD_KIND(CampaignQuestItem, QuestItem);
struct CompleteChapterQuestItem : CampaignQuestItem {
    std::string Chapter, Segment;
    RECORD_OF(CompleteChapterQuestItem, CampaignQuestItem, Chapter, Segment)
};
RECORD_KIND(CompleteSegmentQuestItem, CompleteChapterQuestItem);
struct UnlockFeatureQuestItem : CompleteChapterQuestItem {
    std::string Feature;
    RECORD_OF(UnlockFeatureQuestItem, CompleteChapterQuestItem, Feature)
};
RECORD_KIND(PlayCampaignQuestItem, CampaignQuestItem);
RECORD_KIND(WinCampaignQuestItem, CampaignQuestItem);

RECORD_KIND(ChronicleQuestItem, QuestItem);
struct CompleteStageChronicle : ChronicleQuestItem {
    std::string ChronicleId, ChronicleName;
    RECORD_OF(CompleteStageChronicle, ChronicleQuestItem, ChronicleId, ChronicleName)
};

struct ClaimQuestItem : QuestItem {
    std::string QuestId;
    RECORD_OF(ClaimQuestItem, QuestItem, QuestId)
};
struct ClaimQuestRewardQuestItem : QuestItem {
    std::string QuestId;
    int32_t PointCollected = 0;
    RECORD_OF(ClaimQuestRewardQuestItem, QuestItem, QuestId, PointCollected)
};
struct ClaimAllQuestRewardQuestItem : ClaimQuestRewardQuestItem {
    std::string QuestName;
    RECORD_OF(ClaimAllQuestRewardQuestItem, ClaimQuestRewardQuestItem, QuestName)
};

RECORD_KIND(DungeonQuestItem, QuestItem);
RECORD_KIND(EnterDungeonQuestItem, DungeonQuestItem);
struct ReachDungeonFloorQuestItem : DungeonQuestItem {
    int32_t Floor = 0;
    RECORD_OF(ReachDungeonFloorQuestItem, DungeonQuestItem, Floor)
};
RECORD_KIND(WinDungeonBattleQuestItem, DungeonQuestItem);

struct EpisodeQuestItem : QuestItem {
    std::string ChapterId;
    RECORD_OF(EpisodeQuestItem, QuestItem, ChapterId)
};
RECORD_KIND(ClaimEpisodeRewardQuestItem, EpisodeQuestItem);

RECORD_KIND(ErrandQuestItem, QuestItem);
RECORD_KIND(CompleteErrandQuestItem, ErrandQuestItem);
RECORD_KIND(SpeedupErrandQuestItem, ErrandQuestItem);
RECORD_KIND(StartErrandQuestItem, ErrandQuestItem);

RECORD_KIND(FightClubQuestItem, QuestItem);
RECORD_KIND(AssignZiviHighlightQuestItem, FightClubQuestItem);
RECORD_KIND(BeginFightClubQuestItem, FightClubQuestItem);
struct ReachLadderPointQuestItem : FightClubQuestItem {
    int32_t LadderPoint = 0;
    RECORD_OF(ReachLadderPointQuestItem, FightClubQuestItem, LadderPoint)
};
struct ReachTierQuestItem : FightClubQuestItem {
    std::string TierName;
    int32_t Tier = 0;
    RECORD_OF(ReachTierQuestItem, FightClubQuestItem, TierName, Tier)
};
RECORD_KIND(WinFightClubQuestItem, FightClubQuestItem);

RECORD_KIND(FriendQuestItem, QuestItem);
RECORD_KIND(FriendAcceptRequestQuestItem, FriendQuestItem);
RECORD_KIND(FriendSendRequestQuestItem, FriendQuestItem);
RECORD_KIND(GetFriendQuestItem, FriendQuestItem);
RECORD_KIND(RentBattleBorrowHeroQuestItem, FriendQuestItem);
RECORD_KIND(RentBattleWinBorrowHeroQuestItem, FriendQuestItem);
RECORD_KIND(RentBorrowHeroQuestItem, FriendQuestItem);
RECORD_KIND(RentLendUpdateQuestItem, FriendQuestItem);

RECORD_KIND(FusionQuestItem, QuestItem);

RECORD_KIND(HeroQuestItem, QuestItem);
RECORD_KIND(EvolveMudraQuestItem, HeroQuestItem);
RECORD_KIND(LevelUpHeroQuestItem, HeroQuestItem);
struct LevelUpHeroToSpecificLevelQuestItem : LevelUpHeroQuestItem {
    int32_t Level = 0;
    RECORD_OF(LevelUpHeroToSpecificLevelQuestItem, LevelUpHeroQuestItem, Level)
};
RECORD_KIND(RankUpHeroQuestItem, HeroQuestItem);
struct RankUpSpecificHeroQuestItem : RankUpHeroQuestItem {
    std::string HeroId, HeroName;
    RECORD_OF(RankUpSpecificHeroQuestItem, RankUpHeroQuestItem, HeroId, HeroName)
};
struct RankUpSpecificHeroToSpecificRankQuestItem : RankUpSpecificHeroQuestItem {
    int32_t Rank = 0;
    RECORD_OF(RankUpSpecificHeroToSpecificRankQuestItem, RankUpSpecificHeroQuestItem, Rank)
};

RECORD_KIND(LabyrinthQuestItem, QuestItem);
RECORD_KIND(BeginLabyrinth, LabyrinthQuestItem);
RECORD_KIND(ChallengeRoomQuestItem, LabyrinthQuestItem);
struct CollectCurrencyFromLab : LabyrinthQuestItem {
    CurrencyType Type = CurrencyType::Gold;
    RECORD_OF(CollectCurrencyFromLab, LabyrinthQuestItem, Type)
};
struct CollectItemFromLab : LabyrinthQuestItem {
    std::string ItemId, ItemName;
    RECORD_OF(CollectItemFromLab, LabyrinthQuestItem, ItemId, ItemName)
};
RECORD_KIND(DefeatLabyrinthBostQuestItem, LabyrinthQuestItem);
struct DefeatSpecificLabyrinthBossQuest : DefeatLabyrinthBostQuestItem {
    int32_t Floor = 0;
    RECORD_OF(DefeatSpecificLabyrinthBossQuest, DefeatLabyrinthBostQuestItem, Floor)
};
RECORD_KIND(FinishLabyrinthQuestItem, LabyrinthQuestItem);
RECORD_KIND(ResurectZiviQuestItem, LabyrinthQuestItem);
RECORD_KIND(UseElixirQuestItem, LabyrinthQuestItem);
RECORD_KIND(UseHealingFountainActivity, LabyrinthQuestItem);

RECORD_KIND(LoginQuestItem, QuestItem);

struct ObtainItemQuestItem : QuestItem {
    std::string ItemId, ItemName;
    RECORD_OF(ObtainItemQuestItem, QuestItem, ItemId, ItemName)
};

RECORD_KIND(PassiveIncomeQuestItem, QuestItem);
RECORD_KIND(ClaimPassiveIncomeQuestItem, PassiveIncomeQuestItem);

RECORD_KIND(StoreQuestItem, QuestItem);
RECORD_KIND(BuyStoreQuestItem, StoreQuestItem);
struct PurchaseSpecificStoreItemQuestItem : StoreQuestItem {
    std::string StoreId, StoreItemId, StoreName, StoreItemName;
    RECORD_OF(PurchaseSpecificStoreItemQuestItem, StoreQuestItem, StoreId, StoreItemId, StoreName, StoreItemName)
};

RECORD_KIND(SummonQuestItem, QuestItem);
struct ObtainHeroQuestItem : SummonQuestItem {
    std::string HeroId, HeroName;
    RECORD_OF(ObtainHeroQuestItem, SummonQuestItem, HeroId, HeroName)
};
struct SummonElementQuestItem : SummonQuestItem {
    std::vector<Hero::FactionType> FactionTypes;
    RECORD_OF(SummonElementQuestItem, SummonQuestItem, FactionTypes)
};

RECORD_KIND(TowerQuestItem, QuestItem);
RECORD_KIND(ReachTowerFlooQuestItem, TowerQuestItem);

struct QuestReward {
    int32_t Point = 0;  // quest points that open this chest
    RewardDataModel Reward;
    RECORD(QuestReward, Point, Reward)
};

struct QuestDataModel : MongoModelWithFixSharding {
    std::string QuestId;
    std::string Name;  // one that contains "Daily" or "Weekly" makes the quest daily or weekly
    std::vector<std::shared_ptr<QuestItem>> Items;
    std::vector<QuestReward> Rewards;
    RECORD_OF(QuestDataModel, MongoModelWithFixSharding, QuestId, Name, Items, Rewards)
};
struct EventQuestDataModel : QuestDataModel {
    std::string EventId;
    RECORD_OF(EventQuestDataModel, QuestDataModel, EventId)
};

// Milestones

struct MilestoneItem {
    std::string MilestoneItemId;
    int32_t Amount = 0, Achieved = 0;
    std::string Description;
    RewardDataModel Reward;
    bool IsClaimed = false;
    RECORD_FAMILY(MilestoneItem, MilestoneItemId, Amount, Achieved, Description, Reward, IsClaimed)

    // Where the text tables have the description of this kind.
    virtual std::string_view LocalizationId() const { return ""; }
};
#define MILESTONE_TEXT(Id)                                                                                             \
    std::string_view LocalizationId() const override { return Id; }

struct CollectZiviMilestoneItem : MilestoneItem {
    RECORD_OF(CollectZiviMilestoneItem, MilestoneItem)
    MILESTONE_TEXT("COLLECT_ZIVI")
};
struct CollectMoneyMilestoneItem : MilestoneItem {
    CurrencyType Type = CurrencyType::Gold;
    RECORD_OF(CollectMoneyMilestoneItem, MilestoneItem, Type)
    MILESTONE_TEXT("COLLECT_MONEY")
};
struct CompleteChapterMilestoneItem : MilestoneItem {
    std::string Chapter;
    RECORD_OF(CompleteChapterMilestoneItem, MilestoneItem, Chapter)
    MILESTONE_TEXT("COMPLETE_CHAPTER")
};
struct DefeatLabyrinthBossMilestoneItem : MilestoneItem {
    RECORD_OF(DefeatLabyrinthBossMilestoneItem, MilestoneItem)
    MILESTONE_TEXT("DEFEAT_LABYRINTH_BOSS")
};
RECORD_KIND(FillSurveyMilestoneItem, MilestoneItem);
struct FollowTwitterMilestoneItem : MilestoneItem {
    RECORD_OF(FollowTwitterMilestoneItem, MilestoneItem)
    MILESTONE_TEXT("FOLLOW_TWITTER")
};
struct JoinDiscordMilestoneItem : MilestoneItem {
    RECORD_OF(JoinDiscordMilestoneItem, MilestoneItem)
    MILESTONE_TEXT("JOIN_DISCORD")
};
struct LoginAcountMilestoneItem : MilestoneItem {
    RECORD_OF(LoginAcountMilestoneItem, MilestoneItem)
    MILESTONE_TEXT("LOGIN_ACCOUNT")
};
struct RankUpMudraMilestoneItem : MilestoneItem {
    RECORD_OF(RankUpMudraMilestoneItem, MilestoneItem)
    MILESTONE_TEXT("RANK_UP_MUDRA")
};
struct ReachArenaPointMilestoneItem : MilestoneItem {
    RECORD_OF(ReachArenaPointMilestoneItem, MilestoneItem)
    MILESTONE_TEXT("REACH_ARENA_POINT")
};
struct ReachZiviLevelMilestoneItem : MilestoneItem {
    RECORD_OF(ReachZiviLevelMilestoneItem, MilestoneItem)
    MILESTONE_TEXT("REACH_ZIVI_LEVEL")
};
struct ReachMudraLevelMilestoneItem : MilestoneItem {
    int32_t Level = 0;
    RECORD_OF(ReachMudraLevelMilestoneItem, MilestoneItem, Level)
    MILESTONE_TEXT("REACH_MUDRA_LEVEL")
};
struct ReachMudraRankMilestoneItem : MilestoneItem {
    int32_t Rank = 0;
    RECORD_OF(ReachMudraRankMilestoneItem, MilestoneItem, Rank)
    MILESTONE_TEXT("REACH_MUDRA_RANK")
};
struct ReachPlayerLevelMilestoneItem : MilestoneItem {
    RECORD_OF(ReachPlayerLevelMilestoneItem, MilestoneItem)
    MILESTONE_TEXT("REACH_LEVEL")
};
struct ReachTowerFloorMilestoneItem : MilestoneItem {
    RECORD_OF(ReachTowerFloorMilestoneItem, MilestoneItem)
    MILESTONE_TEXT("REACH_TOWER_FLOOR")
};
#undef MILESTONE_TEXT

struct MilestoneDataModel {
    std::string PlayerId, MilestoneId;
    std::vector<std::shared_ptr<MilestoneItem>> Milestones;
    RECORD(MilestoneDataModel, PlayerId, MilestoneId, Milestones)
};
struct MilestoneProgressionDataModel : MongoModelWithFixSharding {
    std::string MilestoneProgressionId;
    std::shared_ptr<MilestoneItem> MilestoneFocus;
    std::vector<std::shared_ptr<MilestoneItem>> Items;
    RECORD_OF(MilestoneProgressionDataModel, MongoModelWithFixSharding, MilestoneProgressionId, MilestoneFocus, Items)
};

// Community quests

RECORD_ROOT(CommunityQuestInfo);
struct CommunityQuestName : CommunityQuestInfo {
    std::string Name;
    RECORD_OF(CommunityQuestName, CommunityQuestInfo, Name)
};

struct CommunityQuestItem {
    std::string ItemId, CustomName;
    std::shared_ptr<QuestItem> Item;   // what is counted
    std::vector<QuestReward> Rewards;  // by the community's points
    int32_t Order = 0;
    RECORD(CommunityQuestItem, ItemId, CustomName, Item, Rewards, Order)
};
struct CommunityQuestDataModel : MongoModelWithFixSharding {
    std::string CommunityQuestId;
    std::vector<std::shared_ptr<CommunityQuestItem>> Items;
    std::vector<std::shared_ptr<CommunityQuestInfo>> Info;
    RECORD_OF(CommunityQuestDataModel, MongoModelWithFixSharding, CommunityQuestId, Items, Info)
};
struct CommunityQuestEvent : MongoModelWithFixSharding {
    std::string CommunityQuestId, EventId;
    std::shared_ptr<CommunityQuestDataModel> CommunityQuest;
    RECORD_OF(CommunityQuestEvent, MongoModelWithFixSharding, CommunityQuestId, EventId, CommunityQuest)
};

struct CommunityQuestProgress {
    std::string PlayerId;
    Engine::DateTime Timestamp;
    int32_t Point = 0;
    RECORD(CommunityQuestProgress, PlayerId, Timestamp, Point)
};
struct CommunityQuestProgression : MongoModelWithFixSharding {
    std::string CommunityQuestId, EventId, ItemId;
    std::vector<CommunityQuestProgress> Progress;
    int32_t TotalPoint = 0, ProgressCount = 0;
    RECORD_OF(CommunityQuestProgression, MongoModelWithFixSharding, CommunityQuestId, EventId, ItemId, Progress,
        TotalPoint, ProgressCount)
};

struct CommunityQuestResultItem {
    std::string ItemId;
    int32_t Point = 0;  // of the whole community
    RECORD(CommunityQuestResultItem, ItemId, Point)
};
struct CommunityQuestResult : MongoModelWithFixSharding {
    std::string CommunityQuestId, EventId;
    std::vector<CommunityQuestResultItem> Items;
    RECORD_OF(CommunityQuestResult, MongoModelWithFixSharding, CommunityQuestId, EventId, Items)
};

struct PlayerCommunityClaimData {
    std::string ItemId;
    int32_t LastClaim = 0;  // points of the highest reward claimed
    RECORD(PlayerCommunityClaimData, ItemId, LastClaim)
};
struct PlayerCommunityQuest {
    std::string PlayerId, CommunityQuestId, EventId;
    std::vector<PlayerCommunityClaimData> Claims;
    RECORD(PlayerCommunityQuest, PlayerId, CommunityQuestId, EventId, Claims)
};

}  // namespace ZVK::Shared
