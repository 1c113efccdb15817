#include "records/Quests.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(QuestRecords, QuestItem, AltarQuestItem, BlacksmithQuestItem, CraftTierExclusiveEquipment,
    CampaignQuestItem, CompleteChapterQuestItem, CompleteSegmentQuestItem, UnlockFeatureQuestItem,
    PlayCampaignQuestItem, WinCampaignQuestItem, ChronicleQuestItem, CompleteStageChronicle, ClaimQuestItem,
    ClaimQuestRewardQuestItem, ClaimAllQuestRewardQuestItem, DungeonQuestItem, EnterDungeonQuestItem,
    ReachDungeonFloorQuestItem, WinDungeonBattleQuestItem, EpisodeQuestItem, ClaimEpisodeRewardQuestItem,
    ErrandQuestItem, CompleteErrandQuestItem, SpeedupErrandQuestItem, StartErrandQuestItem, FightClubQuestItem,
    AssignZiviHighlightQuestItem, BeginFightClubQuestItem, ReachLadderPointQuestItem, ReachTierQuestItem,
    WinFightClubQuestItem, FriendQuestItem, FriendAcceptRequestQuestItem, FriendSendRequestQuestItem,
    GetFriendQuestItem, RentBattleBorrowHeroQuestItem, RentBattleWinBorrowHeroQuestItem, RentBorrowHeroQuestItem,
    RentLendUpdateQuestItem, FusionQuestItem, HeroQuestItem, EvolveMudraQuestItem, LevelUpHeroQuestItem,
    LevelUpHeroToSpecificLevelQuestItem, RankUpHeroQuestItem, RankUpSpecificHeroQuestItem,
    RankUpSpecificHeroToSpecificRankQuestItem, LabyrinthQuestItem, BeginLabyrinth, ChallengeRoomQuestItem,
    CollectCurrencyFromLab, CollectItemFromLab, DefeatLabyrinthBostQuestItem, DefeatSpecificLabyrinthBossQuest,
    FinishLabyrinthQuestItem, ResurectZiviQuestItem, UseElixirQuestItem, UseHealingFountainActivity, LoginQuestItem,
    ObtainItemQuestItem, PassiveIncomeQuestItem, ClaimPassiveIncomeQuestItem, StoreQuestItem, BuyStoreQuestItem,
    PurchaseSpecificStoreItemQuestItem, SummonQuestItem, ObtainHeroQuestItem, SummonElementQuestItem, TowerQuestItem,
    ReachTowerFlooQuestItem, QuestReward, QuestDataModel, EventQuestDataModel, MilestoneItem, CollectZiviMilestoneItem,
    CollectMoneyMilestoneItem, CompleteChapterMilestoneItem, DefeatLabyrinthBossMilestoneItem, FillSurveyMilestoneItem,
    FollowTwitterMilestoneItem, JoinDiscordMilestoneItem, LoginAcountMilestoneItem, RankUpMudraMilestoneItem,
    ReachArenaPointMilestoneItem, ReachZiviLevelMilestoneItem, ReachMudraLevelMilestoneItem,
    ReachMudraRankMilestoneItem, ReachPlayerLevelMilestoneItem, ReachTowerFloorMilestoneItem, MilestoneDataModel,
    MilestoneProgressionDataModel, CommunityQuestInfo, CommunityQuestName, CommunityQuestItem, CommunityQuestDataModel,
    CommunityQuestEvent, CommunityQuestProgress, CommunityQuestProgression, CommunityQuestResultItem,
    CommunityQuestResult, PlayerCommunityClaimData, PlayerCommunityQuest)

}  // namespace ZVK::Shared
