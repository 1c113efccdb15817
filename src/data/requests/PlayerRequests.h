#pragma once

#include "data/requests/Endpoint.h"
#include "records/HeroMessages.h"
#include "records/ItemMessages.h"
#include "records/PlayerMessages.h"

namespace ZVK {

// What the player does with account, heroes and bag. The player's state sends these and applies the answers.
struct PlayerRequestManager : Service {
    // Account
    Endpoint<CreatePlayerMessage, CreatePlayerResponse> CreatePlayer{"CreatePlayer", POST, Initial | Needed};
    DualEndpoint<GetPlayerMessage, GetPlayerResponse> GetPlayer{"GetPlayer", ASK, Initial | Needed};
    Endpoint<ResetAccountMessage, ResetAccountResponse> ResetAccount{"ResetAccount", POST};
    Endpoint<BindAccountMessage, BindAccountResponse> Bind{"BindAccount", POST};
    Endpoint<UnbindAccountMessage, UnbindAccountResponse> Unbind{"UnbindAccount", POST};
    Endpoint<LoadAccountMessage, LoadAccountResponse> LoadAccount{"LoadAccount", ASK};

    // Heroes
    Endpoint<GetPlayerPartyMessage, GetPlayerPartyResponse> GetParty{"GetPlayerParty", ASK};
    Endpoint<GetOwnedZiviMessage, GetOwnedZiviResponse> GetOwnedZivi{"GetOwnedZivi", ASK};
    Endpoint<HeroLevelUpMessage, HeroLevelUpResponse> LevelUpHero{"HeroLevelUp", POST};
    Endpoint<HeroRankUpMessage, HeroRankUpResponse> RankUpHero{"HeroRankUp", POST};
    Endpoint<SetHeroEquipmentMessage, SetHeroEquipmentResponse> SetHeroEquipment{"SetHeroEquipment", POST};
    Endpoint<UnequipHeroEquipmentMessage, UnequipHeroEquipmentResponse> UnequipHeroEquipment{
        "UnequipHeroEquipment", POST};
    Endpoint<BulkEquipMessage, BulkEquipResponse> BulkEquip{"BulkEquip", POST};
    Endpoint<BulkUnequipMessage, BulkUnequipResponse> UnequipAll{"BulkUnequip", POST};
    Endpoint<EquipHeroSkinMessage, BaseZvkResponse> EquipHeroSkin{"EquipHeroSkin", POST};
    Endpoint<UnequipHeroSkinMessage, BaseZvkResponse> UnequipHeroSkin{"UnequipHeroSkin", POST};
    Endpoint<LockHeroMessage, LockHeroResponse> LockZivi{"LockHero", POST};
    Endpoint<UnlockHeroMessage, UnlockHeroResponse> UnlockZivi{"UnlockHero", POST};
    Endpoint<GetLockedHeroMessage, GetLockedHeroResponse> GetLockedHero{"GetLockedHero", ASK, Background};
    Endpoint<IncreaseHeroCapacityMessage, IncreaseHeroCapacityResponse> IncreaseHeroCapacity{
        "IncreaseHeroCapacity", POST};
    Endpoint<GetRecordMessage, GetHeroCollectedResponse> GetHeroCollectedAmount{"HeroCollected", ASK};
    Endpoint<GetRecordMessage, GetHeroCollectedIdResponse> GetHeroCollectedId{"HeroCollectedId", ASK, Background};

    // Bag
    Endpoint<SellBagMessage, SellBagResponse> SellBag{"SellItem", POST};
    Endpoint<UseItemMessage, UseItemResponse> UseItem{"UseItem", POST};
    Endpoint<OpenLootboxMessage, OpenLootboxResponse> Open{"OpenLootbox", POST};
    Endpoint<ReadItemRequestMessage, SetItemReadStatusResponse> ReadItem{"SetItemReadStatus", POST};

    // Income and tutorial
    Endpoint<ClaimPassiveIncomeMessage, ClaimPassiveIncomeResponse> ClaimPassiveIncome{"ClaimPassiveIncome", POST};
    DualEndpoint<CalculatePassiveIncomeMessage, CalculatePassiveIncomeResponse> CalculatePassiveIncome{
        "CalculatePassiveIncome", ASK};
    Endpoint<AcceptDailyRewardMessage, AcceptDailyRewardResponse> AcceptDailyReward{"AcceptDailyReward", POST};
    Endpoint<RecordTutorialMessage, RecordTutorialResponse> RecordTutorial{"RecordTutorial", POST, Needed};

    // Profile
    Endpoint<ChangeAvatarMessage, ChangeAvatarResponse> ChangePlayerAvatar{"ChangeAvatar", POST};
    Endpoint<ChangePlayerPrimeZiviMessage, ChangePlayerPrimeZiviResponse> ChangePlayerPrimeZivi{
        "ChangePlayerPrimeZivi", POST};
    Endpoint<ChangePlayerNameMessage, ChangePlayerNameResponse> ChangePlayerName{"ChangePlayerName", POST};
    Endpoint<ChangePlayerBioMessage, ChangePlayerBioResponse> ChangePlayerBio{"ChangePlayerBio", POST};
    Endpoint<JoinDiscordMessage, JoinDiscordResponse> JoinDiscord{"JoinDiscord", POST};
    Endpoint<FollowTwitterMessage, FollowTwitterResponse> FollowTwitter{"FollowTwitter", POST};
    Endpoint<FillSurveyMessage, FillSurveyResponse> FillSurvey{"FillSurvey", POST};
};

}  // namespace ZVK
