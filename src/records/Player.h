#pragma once

#include "records/Settings.h"

// The player's whole state, as the server keeps it. `PlayerDataManager` owns the client's only copy.

namespace ZVK::Shared {

enum class AccountPlatform { Miskat, Facebook, Google, Vorel };
ENUM_NAMES(AccountPlatform, Miskat, Facebook, Google, Vorel)

enum class PartyType { Campaign, Labyrinth, Arena };
ENUM_NAMES(PartyType, Campaign, Labyrinth, Arena)

enum class DeviceType { Undefined = -1, Android, IOS, Editor, Swagger };
ENUM_NAMES(DeviceType, Undefined, Android, IOS, Editor, Swagger)

struct PlayerInventory {
    Engine::Dictionary<std::string, int32_t> Items;
    RECORD(PlayerInventory, Items)
};

struct PlayerInfo {
    std::string Name, Bio;
    std::string AvatarId, AvatarFrameId;  // items
    std::vector<std::string> PrimeZivi;   // roster ids, shown on the profile
    std::vector<int32_t> AvatarOwned;
    RECORD(PlayerInfo, Name, Bio, AvatarId, AvatarFrameId, PrimeZivi, AvatarOwned)
};

struct PlayerHeroList {
    int32_t Capacity = 0;
    int32_t HighestCombatPoint = 0;
    std::vector<std::shared_ptr<HeroRosterData>> Heroes;
    RECORD(PlayerHeroList, Capacity, HighestCombatPoint, Heroes)
};

RECORD_EMPTY(PlayerTech);

struct CompletedCampaignContent {
    std::string ChapterId, SegmentId;
    RECORD(CompletedCampaignContent, ChapterId, SegmentId)
};
struct PlayerCampaign {
    std::vector<CompletedCampaignContent> CompletedCampaign;
    std::vector<std::string> ClaimedChapterReward;
    // Where the player stands, as text and as numbers.
    std::string CurrentChapter, CurrentSegment;
    int32_t ChapterId = 0, SegmentId = 0;
    RECORD(
        PlayerCampaign, CompletedCampaign, ClaimedChapterReward, CurrentChapter, CurrentSegment, ChapterId, SegmentId)
};

// Keeps what the server stored beyond the fields known here.
struct ValueObjectBaseModel {
    Engine::Dictionary<std::string, Engine::AnyValue> ExtraElements;
    RECORD(ValueObjectBaseModel, ExtraElements)
};
struct PlayerPassiveIncome : ValueObjectBaseModel {
    Engine::DateTime LastCalculate;
    double ResidualSeconds = 0;  // left over for the next calculation
    Engine::DateTime LastClaim;
    Engine::Dictionary<CurrencyType, double> CurrencyIncome;
    std::vector<std::shared_ptr<IncomeItem>> Incomes;
    RECORD_OF(
        PlayerPassiveIncome, ValueObjectBaseModel, LastCalculate, ResidualSeconds, LastClaim, CurrencyIncome, Incomes)
};

struct PlayerCurrency {
    Engine::Dictionary<CurrencyType, int32_t> Currencies;
    RECORD(PlayerCurrency, Currencies)
};

struct PartyDataModel {
    std::vector<std::string> RosterIds;
    RECORD(PartyDataModel, RosterIds)
};
struct PlayerParty {
    Engine::Dictionary<PartyType, PartyDataModel> PartyList;
    RECORD(PlayerParty, PartyList)
};

struct PlayerMVP {
    int32_t GachaRoll = 0;
    RECORD(PlayerMVP, GachaRoll)
};

struct PlayerSocial {
    int32_t FriendPoint = 0;
    RECORD(PlayerSocial, FriendPoint)
};

struct ErrandPerformed {
    std::string ErrandId;
    std::vector<std::string> RosterIds;
    Engine::DateTime StartTime;
    bool Complete = false, Claimed = false;
    int32_t DurationInMinutes = 0;
    std::optional<Engine::DateTime> SpeedUpAt;  // when it was finished by payment
    RECORD(ErrandPerformed, ErrandId, RosterIds, StartTime, Complete, Claimed, DurationInMinutes, SpeedUpAt)
};
struct PlayerErrand {
    int32_t Level = 0;
    int32_t ResetTimes = 0;
    int32_t ErrandCompleted = 0;
    std::vector<std::shared_ptr<ErrandPerformed>> Errands;
    RECORD(PlayerErrand, Level, ResetTimes, ErrandCompleted, Errands)
};

struct PlayerPurchasetDataModel {
    std::string StoreId, StoreItemId;
    RECORD(PlayerPurchasetDataModel, StoreId, StoreItemId)
};
struct PlayerStore {
    int32_t Point = 0;  // VIP points
    std::vector<PlayerPurchasetDataModel> PurchaseList;
    RECORD(PlayerStore, Point, PurchaseList)
};

struct PlayerLogin {
    int32_t Day = 0;  // of the cycle of daily rewards
    Engine::DateTime LastCheck;
    RECORD(PlayerLogin, Day, LastCheck)
};

struct PlayerAccount {
    Engine::Dictionary<AccountPlatform, std::string> Accounts;  // ids of those bound
    RECORD(PlayerAccount, Accounts)
};

struct PlayerTutorial {
    std::vector<std::string> TutorialsCompleted;
    RECORD(PlayerTutorial, TutorialsCompleted)
};

struct QuestPerformed {
    std::string QuestId, QuestItemId;
    int32_t Achieved = 0;  // may exceed the task's amount
    bool IsClaimed = false;
    RECORD(QuestPerformed, QuestId, QuestItemId, Achieved, IsClaimed)
};
struct PlayerQuestPoint {
    std::string QuestId;
    int32_t Point = 0;
    RECORD(PlayerQuestPoint, QuestId, Point)
};
struct RewardCollected {
    std::string QuestId;
    int32_t Point = 0;  // of the chest
    RECORD(RewardCollected, QuestId, Point)
};
struct PlayerQuest {
    std::vector<std::shared_ptr<QuestPerformed>> Quests;
    std::vector<PlayerQuestPoint> Points;
    std::vector<RewardCollected> RewardsCollected;
    RECORD(PlayerQuest, Quests, Points, RewardsCollected)
};

struct PlayerArena {
    std::string LeaderboardId;
    std::vector<std::string> OffenceTeam, DefenceTeam;  // roster ids
    bool IsAvailable = false;
    RECORD(PlayerArena, LeaderboardId, OffenceTeam, DefenceTeam, IsAvailable)
};

struct PlayerTower {
    int32_t Floor = 0;  // above the last one when the tower is completed
    RECORD(PlayerTower, Floor)
};

struct PlayerMisc {
    int32_t NameChangeCount = 0, BioChangeCount = 0;
    RECORD(PlayerMisc, NameChangeCount, BioChangeCount)
};

struct PlayerDataModel {
    std::string PlayerId;
    bool IsActive = false;
    int64_t Exp = 0;
    int32_t Level = 0;
    float SpiritPoint = 0;
    Engine::DateTime LastReset;
    PlayerInventory Inventory;
    Shared::PlayerInfo PlayerInfo;
    PlayerHeroList Heroes;
    PlayerTech Tech;
    PlayerCampaign Campaign;
    PlayerPassiveIncome PassiveIncome;
    PlayerCurrency Currency;
    PlayerParty Parties;
    PlayerMVP MVP;
    PlayerSocial Social;
    PlayerErrand Errand;
    PlayerStore Store;
    PlayerLogin LoginStatus;
    PlayerAccount Account;
    PlayerTutorial Tutorial;
    PlayerQuest Quest;
    PlayerArena Arena;
    PlayerTower Tower;
    std::optional<bool> IsDeveloperAccount;
    bool HasReset = false;  // the account started anew
    bool SupportFriends = false;
    Engine::DateTime StartDay;
    PlayerMisc Miscellaneous;
    RECORD(PlayerDataModel, PlayerId, IsActive, Exp, Level, SpiritPoint, LastReset, Inventory, PlayerInfo, Heroes, Tech,
        Campaign, PassiveIncome, Currency, Parties, MVP, Social, Errand, Store, LoginStatus, Account, Tutorial, Quest,
        Arena, Tower, IsDeveloperAccount, HasReset, SupportFriends, StartDay, Miscellaneous)
};

struct PlayerLevelUpSettingModel : MongoModelWithFixSharding {
    int32_t Level = 0;
    int64_t Cost = 0;  // experience
    RewardDataModel Reward;
    RECORD_OF(PlayerLevelUpSettingModel, MongoModelWithFixSharding, Level, Cost, Reward)
};

struct PlayerRatingDataModel {
    std::string PlayerId;
    bool Show = false;  // ask the player to rate the game
    RECORD(PlayerRatingDataModel, PlayerId, Show)
};

// The rest is the server's own, and carried only.

struct SettingsDataModel : MongoModelWithFixSharding {
    std::string Name;
    PlayerCurrency StartingCurrency;
    PlayerInventory StartingInventory;
    PlayerHeroList StartingHeroes;
    Engine::DateTime SeasonStartDate;
    std::vector<std::shared_ptr<GameSetting>> Settings;
    RECORD_OF(SettingsDataModel, MongoModelWithFixSharding, Name, StartingCurrency, StartingInventory, StartingHeroes,
        SeasonStartDate, Settings)
};
struct PlayerResetStatusDefaultSetting : GameSetting {
    bool ResetStatusDefault = false;
    RECORD_OF(PlayerResetStatusDefaultSetting, GameSetting, ResetStatusDefault)
};
struct PlayerSettings : GameSetting {
    std::vector<std::shared_ptr<GameSetting>> Items;
    RECORD_OF(PlayerSettings, GameSetting, Items)
};

struct PlayerAliasDataModel {
    std::string PlayerId, AliasId;
    RECORD(PlayerAliasDataModel, PlayerId, AliasId)
};
struct PlayerDeviceDataModel {
    std::string PlayerId, DeviceId;
    DeviceType Type = DeviceType::Undefined;
    std::string CountryId;
    RECORD(PlayerDeviceDataModel, PlayerId, DeviceId, Type, CountryId)
};

RECORD_EMPTY(SummonHistoryItem);
struct PlayerSummonHistory {
    std::string PlayerId, SummonId;
    std::vector<SummonHistoryItem> History;
    RECORD(PlayerSummonHistory, PlayerId, SummonId, History)
};

RECORD_ROOT(PlayerCloneBaseInfo);
struct PlayerCloneName : PlayerCloneBaseInfo {
    std::string Name;
    RECORD_OF(PlayerCloneName, PlayerCloneBaseInfo, Name)
};
struct PlayerCloneListDataModel {
    std::string SourceEnv, PlayerId;
    std::vector<std::shared_ptr<PlayerCloneBaseInfo>> InfoList;
    Engine::DateTime LastClone;
    RECORD(PlayerCloneListDataModel, SourceEnv, PlayerId, InfoList, LastClone)
};

struct PlayerActivityResult {
    RewardDataModel Reward, Payment;
    RECORD(PlayerActivityResult, Reward, Payment)
};
struct PlayerCurrencyUpdater {
    CurrencyType Type = CurrencyType::Gold;
    int32_t IncreaseAmount = 0;
    RECORD(PlayerCurrencyUpdater, Type, IncreaseAmount)
};
struct PlayerInventoryUpdater {
    std::string ItemId;
    int32_t IncreaseAmount = 0;
    RECORD(PlayerInventoryUpdater, ItemId, IncreaseAmount)
};
struct PlayerHeroUpdater {
    std::shared_ptr<HeroRosterData> Hero;
    RECORD(PlayerHeroUpdater, Hero)
};
struct PlayerDataOptionItem {
    std::shared_ptr<PlayerDataModel> Player;
    RECORD(PlayerDataOptionItem, Player)
};
RECORD_ROOT(PurchaseRequirementOptionItem);
struct PlayerDataPurchaseRequirementOptionItem : PurchaseRequirementOptionItem {
    std::shared_ptr<PlayerDataModel> Player;
    RECORD_OF(PlayerDataPurchaseRequirementOptionItem, PurchaseRequirementOptionItem, Player)
};

}  // namespace ZVK::Shared
