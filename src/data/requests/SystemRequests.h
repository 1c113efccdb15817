#pragma once

#include "data/requests/MasterData.h"
#include "records/HeroMessages.h"
#include "records/PlayerMessages.h"
#include "records/StoreMessages.h"

// The start-up, settings and support.

namespace ZVK {

struct ServerStatusRequestManager : Service {
    Endpoint<ServerStatusMessage, ServerStatusResponse> ServerStatus{"ServerStatus", ASK, Initial | Status};
};

struct SystemRequestManager : Service {
    Endpoint<SystemCheckMessage, SystemCheckResponse> SystemCheck{"HealthCheck", GET, Initial | Needed};
};

struct CostRequestManager : Service {
    Table<&GetCostResponse::Costs> GetCost{"GetCost", "game_cost"};
};

struct DailyLoginRequestManager : Service {
    Table<&GetDailyLoginResponse::DailyLoginData> Get{"GetDailyLogin", "game_daily_reward"};
};

struct ReportRequestManager : Service {
    Endpoint<ReportBattleCodeMessage, ReportBattleCodeResponse> ReportBattleCode{
        "ReportBattleCode", POST, Background};  // the player is at the result by then
};

struct RedeemCodeRequestManager : Service {
    Endpoint<ClaimRedeemCodeMessage, ClaimRedeemCodeResponse> ClaimRedeemCode{"RedeemCodeClaim", POST};
};

struct SettingRequestManager : Service {
    Endpoint<None, SupportInfoResponse> GetSupportInfo{"SupportInfo", GET, Initial | Background};
    Endpoint<None, GetPremiumAdsBonusSettingResponse> GetPremiumAdsBonusSetting{"GetPremiumAdsBonusSetting", GET};
};

struct TopUpRequestManager : Service {
    DualEndpoint<GetTopUpIdMessage, GetTopUpIdResponse> GetId{"GetTopUpId", ASK};
};

struct RatingRequestManager : Service {
    Endpoint<GetPlayerRatingStatus, GetPlayerRatingResponse> GetRatingStatus{"PlayerRatingStatus", ASK, Background};
    Endpoint<PlayerRequestRatingLater, BaseZvkResponse> Later{"PlayerRatingLater", POST, Background};
    Endpoint<PlayerSubmitRatingRequest, BaseZvkResponse> SubmitRating{"PlayerRatingSubmit", POST, Background};
};

}  // namespace ZVK
