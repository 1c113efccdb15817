#pragma once

#include "data/records/HeroMessages.h"
#include "data/records/PlayerMessages.h"
#include "data/requests/MasterData.h"

// Small managers of the start-up and of support.

namespace ZVK {

class ServerStatusRequestManager : public Service {
public:
    void GetServerStatus(const std::string& playerId, Callback<std::shared_ptr<ServerStatusResponse>> done) {
        _serverStatusRequest.Send({.Environtment = std::nullopt, .PlayerId = playerId}, std::move(done));
    }

private:
    Endpoint<ServerStatusMessage, ServerStatusResponse> _serverStatusRequest{"ServerStatusRequest", "ServerStatus",
                                                                             POST, Status};
};

class SystemRequestManager : public Service {
public:
    void SystemCheck(Callback<std::shared_ptr<SystemCheckResponse>> done) { _systemCheckRequest.Send(std::move(done)); }

private:
    Endpoint<None, SystemCheckResponse> _systemCheckRequest{"SystemCheckRequest", "HealthCheck", GET,
                                                            Initial | Patient};
};

class CostRequestManager : public Service {
public:
    void GetCost(Callback<std::shared_ptr<GetCostResponse>> done) { _getCostRequest.Get(std::move(done)); }

private:
    Table<&GetCostResponse::Costs> _getCostRequest{"GetCostRequest", "GetCost", "game_cost"};
};

class DailyLoginRequestManager : public Service {
public:
    void Get(Callback<std::shared_ptr<GetDailyLoginResponse>> done) { _getRequest.Get(std::move(done)); }

private:
    Table<&GetDailyLoginResponse::DailyLoginData> _getRequest{"GetDailyLoginRequest", "GetDailyLogin",
                                                              "game_daily_reward"};
};

class ReportRequestManager : public Service {
public:
    void ReportBattleCode(const ReportBattleCodeMessage& report,
                          Callback<std::shared_ptr<ReportBattleCodeResponse>> done) {
        _reportBattleCodeRequest.Send(report, std::move(done));
    }

private:
    Endpoint<ReportBattleCodeMessage, ReportBattleCodeResponse> _reportBattleCodeRequest{"ReportBattleCodeRequest",
                                                                                         "ReportBattleCode"};
};

class RedeemCodeRequestManager : public Service {
public:
    void ClaimRedeemCode(const std::string& playerId, const std::string& code,
                         Callback<std::shared_ptr<ClaimRedeemCodeResponse>> done) {
        _claimRedeemCode.Send({playerId, code}, std::move(done));
    }

private:
    Endpoint<ClaimRedeemCodeMessage, ClaimRedeemCodeResponse> _claimRedeemCode{"ClaimRedeemCodeRequest",
                                                                               "RedeemCodeClaim"};
};

}  // namespace ZVK
