#include "records/Player.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(PlayerRecords, PlayerInventory, PlayerInfo, PlayerHeroList, PlayerTech, ValueObjectBaseModel,
    PlayerPassiveIncome, PlayerCurrency, PartyDataModel, PlayerParty, PlayerMVP, PlayerSocial, PlayerLogin,
    PlayerAccount, PlayerTutorial, PlayerMisc, PlayerDataModel, PlayerLevelUpSettingModel, PlayerRatingDataModel,
    SettingsDataModel, PlayerResetStatusDefaultSetting, PlayerSettings, PlayerAliasDataModel, PlayerDeviceDataModel,
    SummonHistoryItem, PlayerSummonHistory, PlayerCloneBaseInfo, PlayerCloneName, PlayerCloneListDataModel,
    PlayerActivityResult, PlayerCurrencyUpdater, PlayerInventoryUpdater, PlayerHeroUpdater, PlayerDataOptionItem,
    PurchaseRequirementOptionItem, PlayerDataPurchaseRequirementOptionItem)

}  // namespace ZVK::Shared
