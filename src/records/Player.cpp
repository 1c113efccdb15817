#include "records/Player.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(PlayerRecords, PlayerInventory, PlayerInfo, PlayerHeroList, PlayerTech, CompletedCampaignContent,
    PlayerCampaign, ValueObjectBaseModel, PlayerPassiveIncome, PlayerCurrency, PartyDataModel, PlayerParty, PlayerMVP,
    PlayerSocial, ErrandPerformed, PlayerErrand, PlayerPurchasetDataModel, PlayerStore, PlayerLogin, PlayerAccount,
    PlayerTutorial, QuestPerformed, PlayerQuestPoint, RewardCollected, PlayerQuest, PlayerArena, PlayerTower,
    PlayerMisc, PlayerDataModel, PlayerLevelUpSettingModel, PlayerRatingDataModel, SettingsDataModel,
    PlayerResetStatusDefaultSetting, PlayerSettings, PlayerAliasDataModel, PlayerDeviceDataModel, SummonHistoryItem,
    PlayerSummonHistory, PlayerCloneBaseInfo, PlayerCloneName, PlayerCloneListDataModel, PlayerActivityResult,
    PlayerCurrencyUpdater, PlayerInventoryUpdater, PlayerHeroUpdater, PlayerDataOptionItem,
    PurchaseRequirementOptionItem, PlayerDataPurchaseRequirementOptionItem)

}  // namespace ZVK::Shared
