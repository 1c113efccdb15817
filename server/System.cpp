#include "engine/Log.h"
#include "records/StoreMessages.h"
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

void ServerStatus(Call&, const ServerStatusMessage&, ServerStatusResponse& reply) {
    reply.ServerOnline = reply.DbOnline = reply.IsAllOk = true;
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
