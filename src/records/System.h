#pragma once

#include "records/Settings.h"

// Versions, maintenance and support; and what the server keeps for the people who run it.

namespace ZVK::Shared {

struct ClientVersion {
    int32_t MinimumVersion = 0, UpdatedVersion = 0;
    RECORD(ClientVersion, MinimumVersion, UpdatedVersion)
};
struct ServerVersion {
    int32_t MinimumVersion = 0, UpdatedVersion = 0;
    std::string VersionCode;
    RECORD(ServerVersion, MinimumVersion, UpdatedVersion, VersionCode)
};
struct GameVersionModel {
    Shared::ServerVersion ServerVersion;
    Shared::ClientVersion ClientVersion;
    RECORD(GameVersionModel, ServerVersion, ClientVersion)
};
struct ClientVersionDataModel : MongoModelWithFixSharding {
    std::string Version, Salt, SaltedVersion;
    std::optional<Engine::DateTime> Expired;
    std::vector<std::string> PlatformExcludes;
    bool Legacy = false;
    RECORD_OF(ClientVersionDataModel, MongoModelWithFixSharding, Version, Salt, SaltedVersion, Expired,
        PlatformExcludes, Legacy)
};
struct ServerVersionDataModel : MongoModelWithFixSharding {
    std::string Version;
    std::optional<Engine::DateTime> Expired;
    RECORD_OF(ServerVersionDataModel, MongoModelWithFixSharding, Version, Expired)
};

// The version of one table of master data.
struct MasterDataVersionModel {
    std::string CollectionName, Version;
    RECORD(MasterDataVersionModel, CollectionName, Version)
};

enum class StatusMaintenance { NotStarted, Started, Done };
ENUM_NAMES(StatusMaintenance, NotStarted, Started, Done)

struct MaintenanceMailModel {
    std::string Title, Message;
    RECORD(MaintenanceMailModel, Title, Message)
};
struct MaintenanceDataModel : MongoModelWithFixSharding {
    std::string MaintenanceId;
    Engine::DateTime FromTime, ToTime;
    std::string Notice;
    RewardDataModel Reward;
    MaintenanceMailModel MailNotif, MailReward;
    bool IsApproved = false, IsMailNotifSent = false;
    StatusMaintenance Status = StatusMaintenance::NotStarted;
    std::vector<std::string> Version, WhiteList;
    RECORD_OF(MaintenanceDataModel, MongoModelWithFixSharding, MaintenanceId, FromTime, ToTime, Notice, Reward,
        MailNotif, MailReward, IsApproved, IsMailNotifSent, Status, Version, WhiteList)
};

struct QAModel {
    std::string Question, Answer;
    RECORD(QAModel, Question, Answer)
};
struct FAQModel {
    std::string FAQId, Topic;
    std::vector<QAModel> QA;
    RECORD(FAQModel, FAQId, Topic, QA)
};
struct TermOfServiceModel {
    std::string TermOfService;
    RECORD(TermOfServiceModel, TermOfService)
};
RECORD_KIND(PopUpRatingSetting, GameSetting);

// For those who run the server

struct LogModel {
    std::string Action, ErrorCode;
    RECORD_FAMILY(LogModel, Action, ErrorCode)
};
RECORD_KIND(BadRequestLogModel, LogModel);
struct ExceptionLogModel : LogModel {
    std::string StackTrace, Message;
    RECORD_OF(ExceptionLogModel, LogModel, StackTrace, Message)
};
struct LogWebEditorModel {
    std::string Method, Url, Description;
    RECORD(LogWebEditorModel, Method, Url, Description)
};

RECORD_ROOT(ReportContent);
struct BattleReportContent : ReportContent {
    std::string BattleCode, BattleVersion, PlayerId, ClientVersion;
    RECORD_OF(BattleReportContent, ReportContent, BattleCode, BattleVersion, PlayerId, ClientVersion)
};
enum class ReportStatusType { Unchecked, Confirmed, Fixed, Ignored };
ENUM_NAMES(ReportStatusType, Unchecked, Confirmed, Fixed, Ignored)
struct ReportDataModel {
    std::string ReportId;
    std::shared_ptr<ReportContent> Content;
    std::string Note;
    ReportStatusType StatusType = ReportStatusType::Unchecked;
    RECORD(ReportDataModel, ReportId, Content, Note, StatusType)
};

struct UserMongoModel {
    std::string GameId;
    int32_t Level = 0;
    std::string Nickname;
    Engine::DateTime LastPlayed;
    RECORD(UserMongoModel, GameId, Level, Nickname, LastPlayed)
};
struct FlaggedPlayerDataModel {
    std::string PlayerId, PlayerName, Label;
    std::vector<std::string> Extras;
    Engine::DateTime DateTime;
    RECORD(FlaggedPlayerDataModel, PlayerId, PlayerName, Label, Extras, DateTime)
};
struct DiamondHistoryDetail {
    int32_t AmountBefore = 0, AmountAfter = 0, Increase = 0;
    std::string Source;
    Engine::DateTime Time;
    RECORD(DiamondHistoryDetail, AmountBefore, AmountAfter, Increase, Source, Time)
};
struct DiamondHistoryDataModel {
    std::string PlayerId;
    int32_t LifetimeTotal = 0;
    std::vector<DiamondHistoryDetail> Details;
    RECORD(DiamondHistoryDataModel, PlayerId, LifetimeTotal, Details)
};

// Two versions of a collection compared, record by record.
struct PropertyDiff {
    std::string Name;
    RECORD(PropertyDiff, Name)
};
struct Difference {
    Engine::AnyValue Id;
    RECORD_FAMILY(Difference, Id)
};
RECORD_KIND(NewModel, Difference);
RECORD_KIND(DeletedModel, Difference);
struct ModifiedModel : Difference {
    std::vector<PropertyDiff> PropDiffs;
    RECORD_OF(ModifiedModel, Difference, PropDiffs)
};
struct CompareResult {
    std::string Collection;
    std::vector<std::shared_ptr<Difference>> Differences;
    RECORD(CompareResult, Collection, Differences)
};
struct ClonedCollectionInfo {
    std::vector<std::string> ClonedVersions;
    RECORD(ClonedCollectionInfo, ClonedVersions)
};

enum class SyncStatus { Started, Comparing, CompareFinish, Exporting, Finish };
ENUM_NAMES(SyncStatus, Started, Comparing, CompareFinish, Exporting, Finish)
struct SyncStatusDataModel {
    std::string Source, Target;
    SyncStatus Status = SyncStatus::Started;
    std::vector<std::string> Targets;
    std::vector<CompareResult> Results;
    RECORD(SyncStatusDataModel, Source, Target, Status, Targets, Results)
};

struct FilterInfo {
    std::string FilterId;
    bool New = false;
    RECORD(FilterInfo, FilterId, New)
};

}  // namespace ZVK::Shared
