#include "engine/Log.h"
#include "records/SystemMessages.h"
#include "server/Call.h"

namespace Server {

namespace {

void HealthCheck(Call& call, SystemCheckResponse& reply) {
    const ServerSettings& settings = call.Content.Settings;
    reply.ServerVersionCode = settings.ServerVersionCode;
    reply.ServerVersion = std::to_string(settings.ServerVersion);
    reply.MinimumClientVersion = settings.MinimumClientVersion;
}

void ServerStatus(Call& call, const ServerStatusMessage&, ServerStatusResponse& reply) {
    const ServerSettings& settings = call.Content.Settings;
    reply.ServerOnline = reply.DbOnline = true;
    reply.UnderMaintenance = settings.IsInMaintenance(call.Now);
    reply.IsAllOk = !reply.UnderMaintenance;
    if (settings.MaintenanceMinutes <= 0) return;
    reply.Maintenance = std::make_shared<Shared::MaintenanceDataModel>();
    reply.Maintenance->FromTime = settings.MaintenanceAt;
    reply.Maintenance->ToTime = settings.MaintenanceEnd();
    reply.Maintenance->Status = call.Now < settings.MaintenanceAt ? Shared::StatusMaintenance::NotStarted
                                : reply.UnderMaintenance          ? Shared::StatusMaintenance::Started
                                                                  : Shared::StatusMaintenance::Done;
}

void SupportInfo(Call& call, SupportInfoResponse& reply) {
    reply.FAQ = call.Content.Support.FAQ;
    reply.TermOfservice = call.Content.Support.TermOfservice;
}

// As JSON, which stays within its line of the log whatever the client sends.
void ReportBattleCode(Call&, const ReportBattleCodeMessage& body, ReportBattleCodeResponse&) {
    Engine::Log::Info("A battle is reported: {}", Engine::WriteJson(body));
}

void GetMasterDataVersions(Call& call, GetMasterDataVersionsResponse& reply) {
    for (const auto& [collection, version] : call.Content.Versions) reply.Versions.push_back({collection, version});
}

}  // namespace

void AddSystem(Endpoints& endpoints) {
    endpoints.Add("HealthCheck", HealthCheck);
    endpoints.Add("ServerStatus", ServerStatus);
    endpoints.Add("GetMasterDataVersions", GetMasterDataVersions);
    endpoints.Add("SupportInfo", SupportInfo);
    endpoints.Add("ReportBattleCode", ReportBattleCode);
}

}  // namespace Server
