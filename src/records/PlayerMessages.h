#pragma once

#include "records/Attachments.h"
#include "records/Player.h"

// The player's account, profile, income and tutorial.

namespace ZVK::HttpRequest {

struct CreatePlayerMessage {
    std::string Name;
    RECORD(CreatePlayerMessage, Name)
};
struct CreatePlayerResponse : BaseResponse {
    std::shared_ptr<Shared::PlayerDataModel> Player;
    RECORD_OF(CreatePlayerResponse, BaseResponse, Player)
};

PLAYER_MESSAGE(GetPlayerMessage);
struct GetPlayerResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerDataModel> Player;
    RECORD_OF(GetPlayerResponse, BaseZvkResponse, Player)
};

PLAYER_MESSAGE(ResetAccountMessage);
struct ResetAccountResponse : BaseZvkResponse {
    std::string NewPlayerId;
    std::shared_ptr<Shared::PlayerDataModel> NewPlayer;
    RECORD_OF(ResetAccountResponse, BaseZvkResponse, NewPlayerId, NewPlayer)
};

struct BindAccountMessage {
    std::string PlayerId, AccountId;
    Shared::AccountPlatform AccountPlatform = Shared::AccountPlatform::Miskat;
    RECORD(BindAccountMessage, PlayerId, AccountId, AccountPlatform)
};
RECORD_KIND(BindAccountResponse, BaseResponse);

struct UnbindAccountMessage {
    std::string PlayerId;
    Shared::AccountPlatform Platform = Shared::AccountPlatform::Miskat;
    RECORD(UnbindAccountMessage, PlayerId, Platform)
};
RECORD_KIND(UnbindAccountResponse, BaseResponse);

struct LoadAccountMessage {
    std::string AccountId;
    Shared::AccountPlatform Platform = Shared::AccountPlatform::Miskat;
    RECORD(LoadAccountMessage, AccountId, Platform)
};
struct LoadAccountResponse : BaseResponse {
    std::string PlayerId;
    RECORD_OF(LoadAccountResponse, BaseResponse, PlayerId)
};

struct GetPlayerPartyMessage {
    std::string PlayerId;
    Shared::PartyType PartyType = Shared::PartyType::Campaign;
    RECORD(GetPlayerPartyMessage, PlayerId, PartyType)
};
struct GetPlayerPartyResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::HeroRosterData>> Rosters;
    RECORD_OF(GetPlayerPartyResponse, BaseResponse, Rosters)
};

PLAYER_MESSAGE(ClaimPassiveIncomeMessage);
struct ClaimPassiveIncomeResponse : BaseZvkResponse {
    std::optional<Shared::PlayerPassiveIncome> PlayerPassiveIncome;
    std::optional<Shared::PlayerCurrency> PlayerCurrency;
    RECORD_OF(ClaimPassiveIncomeResponse, BaseZvkResponse, PlayerPassiveIncome, PlayerCurrency)

    // Null when the reply has no rewards.
    const Shared::RewardDataModel* Incomes() const {
        auto attachment = Get<RewardsAttachment>();
        return attachment ? &attachment->Rewards : nullptr;
    }
};

PLAYER_MESSAGE(CalculatePassiveIncomeMessage);
struct CalculatePassiveIncomeResponse : BaseResponse {
    std::optional<Shared::PlayerPassiveIncome> PlayerPassiveIncome;
    Shared::RewardDataModel Incomes;
    RECORD_OF(CalculatePassiveIncomeResponse, BaseResponse, PlayerPassiveIncome, Incomes)
};
RECORD_EMPTY(GetPlayerPassiveIncomeMessage);
RECORD_KIND(GetPlayerPassiveIncomeResponse, BaseResponse);

PLAYER_MESSAGE(AcceptDailyRewardMessage);
RECORD_KIND(AcceptDailyRewardResponse, BaseZvkResponse);

struct RecordTutorialMessage {
    std::string PlayerId, TutorialId;
    RECORD(RecordTutorialMessage, PlayerId, TutorialId)
};
RECORD_KIND(RecordTutorialResponse, BaseResponse);

struct ChangeAvatarMessage {
    std::string PlayerId, AvatarId, FrameId;
    RECORD(ChangeAvatarMessage, PlayerId, AvatarId, FrameId)
};
struct ChangeAvatarResponse : BaseResponse {
    std::shared_ptr<Shared::PlayerDataModel> PlayerData;
    RECORD_OF(ChangeAvatarResponse, BaseResponse, PlayerData)
};

struct ChangePlayerPrimeZiviMessage {
    std::string PlayerId;
    std::vector<std::string> ZiviId;  // roster ids
    RECORD(ChangePlayerPrimeZiviMessage, PlayerId, ZiviId)
};
struct ChangePlayerPrimeZiviResponse : BaseResponse {
    std::shared_ptr<Shared::PlayerDataModel> PlayerData;
    RECORD_OF(ChangePlayerPrimeZiviResponse, BaseResponse, PlayerData)
};

struct ChangePlayerNameMessage {
    std::string PlayerId, PlayerName;
    RECORD(ChangePlayerNameMessage, PlayerId, PlayerName)
};
struct ChangePlayerNameResponse : BaseResponse {
    std::shared_ptr<Shared::PlayerDataModel> PlayerData;
    RECORD_OF(ChangePlayerNameResponse, BaseResponse, PlayerData)
};

struct ChangePlayerBioMessage {
    std::string PlayerId, PlayerBio;
    RECORD(ChangePlayerBioMessage, PlayerId, PlayerBio)
};
struct ChangePlayerBioResponse : BaseResponse {
    std::shared_ptr<Shared::PlayerDataModel> PlayerData;
    RECORD_OF(ChangePlayerBioResponse, BaseResponse, PlayerData)
};

PLAYER_MESSAGE(JoinDiscordMessage);
RECORD_KIND(JoinDiscordResponse, BaseResponse);
PLAYER_MESSAGE(FollowTwitterMessage);
RECORD_KIND(FollowTwitterResponse, BaseZvkResponse);
PLAYER_MESSAGE(FillSurveyMessage);
RECORD_KIND(FillSurveyResponse, BaseResponse);

PLAYER_MESSAGE(GetRecordMessage);
struct GetHeroCollectedResponse : BaseResponse {
    int32_t Total = 0;  // ever, as is the next list
    RECORD_OF(GetHeroCollectedResponse, BaseResponse, Total)
};
struct GetHeroCollectedIdResponse : BaseResponse {
    std::vector<std::string> Heroes;
    RECORD_OF(GetHeroCollectedIdResponse, BaseResponse, Heroes)
};

PLAYER_MESSAGE(GetPlayerRatingStatus);
struct GetPlayerRatingResponse : BaseZvkResponse {
    std::shared_ptr<Shared::PlayerRatingDataModel> PlayerRating;
    RECORD_OF(GetPlayerRatingResponse, BaseZvkResponse, PlayerRating)
};
PLAYER_MESSAGE(PlayerRequestRatingLater);
struct PlayerSubmitRatingRequest {
    std::string PlayerId;
    int32_t Rating = 0;  // stars
    RECORD(PlayerSubmitRatingRequest, PlayerId, Rating)
};

struct ClaimRedeemCodeMessage {
    std::string PlayerId, RedeemCode;
    RECORD(ClaimRedeemCodeMessage, PlayerId, RedeemCode)
};
RECORD_KIND(ClaimRedeemCodeResponse, BaseZvkResponse);

PLAYER_MESSAGE(GetTopUpIdMessage);
struct GetTopUpIdResponse : BaseResponse {
    std::string AliasId;  // the player's id outside the game
    RECORD_OF(GetTopUpIdResponse, BaseResponse, AliasId)
};

}  // namespace ZVK::HttpRequest
