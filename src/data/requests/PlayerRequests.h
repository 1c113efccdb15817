#pragma once

#include "data/records/HeroMessages.h"
#include "data/records/ItemMessages.h"
#include "data/records/PlayerMessages.h"
#include "data/requests/Endpoint.h"

namespace ZVK {

// The player's account, profile, heroes and bag. It remembers who the player is from the last record that came.
class PlayerRequestManager : public Service {
    template <class Reply>
    using Answer = Callback<std::shared_ptr<Reply>>;
    using Ids = std::vector<std::string>;

public:
    // The account
    void CreatePlayer(const std::string& name, Answer<CreatePlayerResponse> done) {
        _createPlayerRequest.Send({name}, Remembering(&CreatePlayerResponse::Player, std::move(done)));
    }
    void GetPlayer(const std::string& playerId, Answer<GetPlayerResponse> done) {
        _getPlayerRequest.Send({playerId}, Remembering(&GetPlayerResponse::Player, std::move(done)));
    }
    void ResetAccount(const std::string& playerId, Answer<ResetAccountResponse> done) {
        _resetAccountRequest.Send({playerId}, {this, [this, done](std::shared_ptr<ResetAccountResponse> reply) {
                                                   if (reply->IsSuccess) _playerId = reply->NewPlayerId;
                                                   done(reply);
                                               }});
    }
    void Bind(const std::string& playerId, const std::string& accountId, Shared::AccountPlatform platform,
              Answer<BindAccountResponse> done) {
        _bindRequest.Send({playerId, accountId, platform}, std::move(done));
    }
    void Unbind(Shared::AccountPlatform platform, Answer<UnbindAccountResponse> done) {
        _unbindRequest.Send({_playerId, platform}, std::move(done));
    }
    void LoadAccount(const std::string& accountId, Shared::AccountPlatform platform, Answer<LoadAccountResponse> done) {
        _loadAccountRequest.Send({accountId, platform}, std::move(done));
    }

    // The profile
    void ChangePlayerAvatar(const std::string& playerId, const std::string& avatarId, const std::string& frameId,
                            Answer<ChangeAvatarResponse> done) {
        _changeAvatarRequest.Send({playerId, avatarId, frameId}, std::move(done));
    }
    void ChangePlayerPrimeZivi(const std::string& playerId, const Ids& rosterIds,
                               Answer<ChangePlayerPrimeZiviResponse> done) {
        _changePlayerPrimeZiviRequest.Send({playerId, rosterIds}, std::move(done));
    }
    void ChangePlayerName(const std::string& playerId, const std::string& name, Answer<ChangePlayerNameResponse> done) {
        _changePlayerNameRequest.Send({playerId, name}, std::move(done));
    }
    void ChangePlayerBio(const std::string& playerId, const std::string& bio, Answer<ChangePlayerBioResponse> done) {
        _changePlayerBioRequest.Send({playerId, bio}, std::move(done));
    }
    void JoinDiscord(const std::string& playerId, Answer<JoinDiscordResponse> done) {
        _joinDiscordRequest.Send({playerId}, std::move(done));
    }
    void FollowTwitter(const std::string& playerId, Answer<FollowTwitterResponse> done) {
        _followTwitterRequest.Send({playerId}, std::move(done));
    }
    void FillSurvey(const std::string& playerId, Answer<FillSurveyResponse> done) {
        _fillSurveyRequest.Send({playerId}, std::move(done));
    }

    // Income, daily rewards, the tutorial
    void ClaimPassiveIncome(const std::string& playerId, Answer<ClaimPassiveIncomeResponse> done) {
        _claimPassiveIncomeRequest.Send({playerId}, std::move(done));
    }
    void CalculatePassiveIncome(const std::string& playerId, Answer<CalculatePassiveIncomeResponse> done) {
        _calculatePassiveIncomeRequest.Send({playerId}, std::move(done));
    }
    void AcceptDailyReward(Answer<AcceptDailyRewardResponse> done) {
        _acceptDailyRequest.Send({_playerId}, std::move(done));
    }
    void RecordTutorial(const std::string& tutorialId, Answer<RecordTutorialResponse> done) {
        _recordTutorialRequest.Send({_playerId, tutorialId}, std::move(done));
    }

    // Heroes
    void GetParty(const std::string& playerId, Shared::PartyType type, Answer<GetPlayerPartyResponse> done) {
        _getPlayerPartyRequest.Send({playerId, type}, std::move(done));
    }
    void GetOwnedZivi(const std::string& playerId, Answer<GetOwnedZiviResponse> done) {
        _getOwnedZiviRequest.Send({playerId}, std::move(done));
    }
    void GetHeroCollectedAmount(const std::string& playerId, Answer<GetHeroCollectedResponse> done) {
        _getHeroCollectedRequest.Send({playerId}, std::move(done));
    }
    void GetHeroCollectedId(const std::string& playerId, Answer<GetHeroCollectedIdResponse> done) {
        _getHeroCollectedIdRequest.Send({playerId}, std::move(done));
    }
    void LevelUpHero(const std::string& playerId, const std::string& rosterId, int times,
                     Answer<HeroLevelUpResponse> done) {
        _heroLevelUpRequest.Send({rosterId, playerId, times}, std::move(done));
    }
    void RankUpHero(const std::string& playerId, const std::string& rosterId, Answer<HeroRankUpResponse> done) {
        _heroRankUpRequest.Send({rosterId, playerId}, std::move(done));
    }
    void IncreaseHeroCapacity(const std::string& playerId, Answer<IncreaseHeroCapacityResponse> done) {
        _increaseHeroCapacity.Send({playerId}, std::move(done));
    }
    void LockZivi(const std::string& playerId, const std::string& rosterId, Answer<LockHeroResponse> done) {
        _lockHeroRequest.Send({playerId, rosterId}, std::move(done));
    }
    void UnlockZivi(const std::string& playerId, const std::string& rosterId, Answer<UnlockHeroResponse> done) {
        _unlockHeroRequest.Send({playerId, rosterId}, std::move(done));
    }
    void GetLockedHero(const std::string& playerId, Answer<GetLockedHeroResponse> done) {
        _getLockedHeroRequest.Send({playerId}, std::move(done));
    }

    // What heroes wear
    void SetHeroEquipment(const std::string& rosterId, const std::string& itemId,
                          Answer<SetHeroEquipmentResponse> done) {
        _setHeroEquipmentRequest.Send({_playerId, rosterId, itemId}, std::move(done));
    }
    void UnequipHeroEquipment(const std::string& rosterId, Hero::EquipSlotType slot,
                              Answer<UnequipHeroEquipmentResponse> done) {
        _unequipHeroEquipmentRequest.Send({_playerId, rosterId, slot}, std::move(done));
    }
    void BulkEquip(const std::string& rosterId, const Ids& itemIds, Answer<BulkEquipResponse> done) {
        _bulkEquipRequest.Send({_playerId, rosterId, itemIds}, std::move(done));
    }
    void UnequipAll(const std::string& rosterId, Answer<BulkUnequipResponse> done) {
        using enum Hero::EquipSlotType;
        _bulkUnequipRequest.Send({_playerId, rosterId, {Weapon, Body, Leg, Head}}, std::move(done));
    }
    void EquipHeroSkin(const std::string& playerId, const std::string& rosterId, const std::string& skinItemId,
                       Answer<BaseZvkResponse> done) {
        _equipHeroSkinRequest.Send({playerId, rosterId, skinItemId}, std::move(done));
    }
    void UnequipHeroSkin(const std::string& playerId, const std::string& rosterId, Answer<BaseZvkResponse> done) {
        _unequipHeroSkinRequest.Send({playerId, rosterId}, std::move(done));
    }

    // The bag
    void SellBag(const std::string& itemId, int amount, Answer<SellBagResponse> done) {
        _sellBagRequest.Send({_playerId, itemId, amount}, std::move(done));
    }
    void UseItem(const std::string& itemId, int amount, Answer<UseItemResponse> done) {
        _useItemRequest.Send({_playerId, itemId, amount}, std::move(done));
    }
    void Open(const std::string& playerId, const std::string& itemId, int amount, Answer<OpenLootboxResponse> done) {
        _openLootboxRequest.Send({playerId, itemId, amount}, std::move(done));
    }
    void ReadItem(const std::string& playerId, const std::string& identifier, Answer<SetItemReadStatusResponse> done) {
        _setItemReadStatusRequest.Send({playerId, identifier}, std::move(done));
    }

private:
    template <class Reply>
    Answer<Reply> Remembering(std::shared_ptr<Shared::PlayerDataModel> Reply::*player, Answer<Reply> done) {
        return {this, [this, player, done](std::shared_ptr<Reply> reply) {
                    if (reply->IsSuccess && (*reply).*player) _playerId = ((*reply).*player)->PlayerId;
                    done(reply);
                }};
    }

    Endpoint<CreatePlayerMessage, CreatePlayerResponse> _createPlayerRequest{"CreatePlayerRequest", "CreatePlayer",
                                                                             POST, Initial | Patient};
    Endpoint<GetPlayerMessage, GetPlayerResponse> _getPlayerRequest{"GetPlayerRequest", "GetPlayer", POST,
                                                                    Initial | Patient};
    Endpoint<ResetAccountMessage, ResetAccountResponse> _resetAccountRequest{"ResetAccountRequest", "ResetAccount"};
    Endpoint<BindAccountMessage, BindAccountResponse> _bindRequest{"BindAccountRequest", "BindAccount"};
    Endpoint<UnbindAccountMessage, UnbindAccountResponse> _unbindRequest{"UnbindAccountRequest", "UnbindAccount"};
    Endpoint<LoadAccountMessage, LoadAccountResponse> _loadAccountRequest{"LoadAccountRequest", "LoadAccount"};
    Endpoint<ChangeAvatarMessage, ChangeAvatarResponse> _changeAvatarRequest{"ChangeAvatarRequest", "ChangeAvatar"};
    Endpoint<ChangePlayerPrimeZiviMessage, ChangePlayerPrimeZiviResponse> _changePlayerPrimeZiviRequest{
        "ChangePlayerPrimeZiviRequest", "ChangePlayerPrimeZivi"};
    Endpoint<ChangePlayerNameMessage, ChangePlayerNameResponse> _changePlayerNameRequest{"ChangePlayerNameRequest",
                                                                                         "ChangePlayerName"};
    Endpoint<ChangePlayerBioMessage, ChangePlayerBioResponse> _changePlayerBioRequest{"ChangePlayerBioRequest",
                                                                                      "ChangePlayerBio"};
    Endpoint<JoinDiscordMessage, JoinDiscordResponse> _joinDiscordRequest{"JoinDiscordRequest", "JoinDiscord"};
    Endpoint<FollowTwitterMessage, FollowTwitterResponse> _followTwitterRequest{"FollowTwitterRequest",
                                                                                "FollowTwitter"};
    Endpoint<FillSurveyMessage, FillSurveyResponse> _fillSurveyRequest{"FillSurveyRequest", "FillSurvey"};
    Endpoint<ClaimPassiveIncomeMessage, ClaimPassiveIncomeResponse> _claimPassiveIncomeRequest{
        "ClaimPassiveIncomeRequest", "ClaimPassiveIncome"};
    Endpoint<CalculatePassiveIncomeMessage, CalculatePassiveIncomeResponse> _calculatePassiveIncomeRequest{
        "CalculatePassiveIncomeRequest", "CalculatePassiveIncome"};
    Endpoint<AcceptDailyRewardMessage, AcceptDailyRewardResponse> _acceptDailyRequest{"AcceptDailyRewardRequest",
                                                                                      "AcceptDailyReward"};
    Endpoint<RecordTutorialMessage, RecordTutorialResponse> _recordTutorialRequest{"RecordTutorialRequest",
                                                                                   "RecordTutorial"};
    Endpoint<GetPlayerPartyMessage, GetPlayerPartyResponse> _getPlayerPartyRequest{"GetPlayerPartyRequest",
                                                                                   "GetPlayerParty"};
    Endpoint<GetOwnedZiviMessage, GetOwnedZiviResponse> _getOwnedZiviRequest{"GetOwnedZiviRequest", "GetOwnedZivi"};
    Endpoint<GetRecordMessage, GetHeroCollectedResponse> _getHeroCollectedRequest{"GetHeroCollectedRequest",
                                                                                  "HeroCollected"};
    Endpoint<GetRecordMessage, GetHeroCollectedIdResponse> _getHeroCollectedIdRequest{"GetHeroCollectedIdRequest",
                                                                                      "HeroCollectedId"};
    Endpoint<HeroLevelUpMessage, HeroLevelUpResponse> _heroLevelUpRequest{"HeroLevelUpRequest", "HeroLevelUp"};
    Endpoint<HeroRankUpMessage, HeroRankUpResponse> _heroRankUpRequest{"HeroRankUpRequest", "HeroRankUp"};
    Endpoint<IncreaseHeroCapacityMessage, IncreaseHeroCapacityResponse> _increaseHeroCapacity{
        "IncreaseHeroCapacityRequest", "IncreaseHeroCapacity"};
    Endpoint<LockHeroMessage, LockHeroResponse> _lockHeroRequest{"LockHeroRequest", "LockHero"};
    Endpoint<UnlockHeroMessage, UnlockHeroResponse> _unlockHeroRequest{"UnlockHeroRequest", "UnlockHero"};
    Endpoint<GetLockedHeroMessage, GetLockedHeroResponse> _getLockedHeroRequest{"GetLockedHeroRequest",
                                                                                "GetLockedHero"};
    Endpoint<SetHeroEquipmentMessage, SetHeroEquipmentResponse> _setHeroEquipmentRequest{"SetHeroEquipmentRequest",
                                                                                         "SetHeroEquipment"};
    Endpoint<UnequipHeroEquipmentMessage, UnequipHeroEquipmentResponse> _unequipHeroEquipmentRequest{
        "UnequipHeroEquipmentRequest", "UnequipHeroEquipment"};
    Endpoint<BulkEquipMessage, BulkEquipResponse> _bulkEquipRequest{"BulkEquipRequest", "BulkEquip"};
    Endpoint<BulkUnequipMessage, BulkUnequipResponse> _bulkUnequipRequest{"BulkUnequipRequest", "BulkUnequip"};
    Endpoint<EquipHeroSkinMessage, BaseZvkResponse> _equipHeroSkinRequest{"PlayerEquipHeroSkinRequest",
                                                                          "EquipHeroSkin"};
    Endpoint<UnequipHeroSkinMessage, BaseZvkResponse> _unequipHeroSkinRequest{"PlayerUnequipHeroSkinRequest",
                                                                              "UnequipHeroSkin"};
    Endpoint<SellBagMessage, SellBagResponse> _sellBagRequest{"SellBagRequest", "SellItem"};
    Endpoint<UseItemMessage, UseItemResponse> _useItemRequest{"UseItemRequest", "UseItem"};
    Endpoint<OpenLootboxMessage, OpenLootboxResponse> _openLootboxRequest{"OpenLootboxRequest", "OpenLootbox"};
    Endpoint<ReadItemRequestMessage, SetItemReadStatusResponse> _setItemReadStatusRequest{"SetItemReadStatusRequest",
                                                                                          "SetItemReadStatus"};
    std::string _playerId;
};

}  // namespace ZVK
