#include "records/System.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(SystemRecords, ClientVersion, ServerVersion, GameVersionModel, ClientVersionDataModel,
    ServerVersionDataModel, MasterDataVersionModel, MaintenanceMailModel, MaintenanceDataModel, QAModel, FAQModel,
    TermOfServiceModel, PopUpRatingSetting, LogModel, BadRequestLogModel, ExceptionLogModel, LogWebEditorModel,
    ReportContent, BattleReportContent, ReportDataModel, UserMongoModel, FlaggedPlayerDataModel, DiamondHistoryDetail,
    DiamondHistoryDataModel, PropertyDiff, Difference, NewModel, DeletedModel, ModifiedModel, CompareResult,
    ClonedCollectionInfo, SyncStatusDataModel, FilterInfo)

}  // namespace ZVK::Shared
