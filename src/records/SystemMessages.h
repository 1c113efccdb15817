#pragma once

#include "records/DailyLogin.h"
#include "records/Envelope.h"
#include "records/Skills.h"
#include "records/System.h"

// The server's state, versions, support, and reports to the people who run it.

namespace ZVK::HttpRequest {

RECORD_EMPTY(SystemCheckMessage);
struct SystemCheckResponse : BaseResponse {
    std::string ServerVersionCode;
    std::string ServerVersion;  // a number
    int32_t MinimumClientVersion = 0;
    RECORD_OF(SystemCheckResponse, BaseResponse, ServerVersionCode, ServerVersion, MinimumClientVersion)
};

struct ServerStatusMessage {
    std::optional<std::string> Environtment;
    std::string PlayerId;
    RECORD(ServerStatusMessage, Environtment, PlayerId)
};
struct ServerStatusResponse : BaseResponse {
    bool ServerOnline = false, DbOnline = false, UnderMaintenance = false, IsAllOk = false;
    std::shared_ptr<Shared::MaintenanceDataModel> Maintenance;
    RECORD_OF(ServerStatusResponse, BaseResponse, ServerOnline, DbOnline, UnderMaintenance, IsAllOk, Maintenance)
};

struct GetMasterDataVersionsResponse : BaseZvkResponse {
    std::vector<Shared::MasterDataVersionModel> Versions;
    RECORD_OF(GetMasterDataVersionsResponse, BaseZvkResponse, Versions)
};

struct GetDailyLoginResponse : BaseResponse {
    std::vector<std::shared_ptr<Shared::DailyLoginDataModel>> DailyLoginData;
    RECORD_OF(GetDailyLoginResponse, BaseResponse, DailyLoginData)
};

struct SupportInfoResponse : BaseZvkResponse {
    std::vector<std::shared_ptr<Shared::FAQModel>> FAQ;
    std::optional<Shared::TermOfServiceModel> TermOfservice;
    RECORD_OF(SupportInfoResponse, BaseZvkResponse, FAQ, TermOfservice)
};

struct ReportBattleCodeMessage {
    std::string BattleCode, BattleVersion, PlayerId;
    RECORD(ReportBattleCodeMessage, BattleCode, BattleVersion, PlayerId)
};
RECORD_KIND(ReportBattleCodeResponse, BaseResponse);

// Uploads of the game's definitions, for those who make them.
struct InsertBuffMessage {
    std::vector<std::shared_ptr<Shared::BuffDataModel>> Buffs;
    RECORD(InsertBuffMessage, Buffs)
};
RECORD_KIND(InsertBuffResponse, BaseResponse);
struct InsertSkillMessage {
    std::vector<std::shared_ptr<Shared::SkillDataModel>> Skills;
    RECORD(InsertSkillMessage, Skills)
};
RECORD_KIND(InsertSkillResponse, BaseResponse);

}  // namespace ZVK::HttpRequest
