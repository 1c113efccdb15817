#include "records/Mails.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(MailRecords, MailDataModel, EventStoreDealPurchaseMail, MailFlag, PlayerMailDataModel,
    PlayerMailHistoryDataModel, MailTarget, MailTargetAll, MailOutboxDataModel, BetaRewardDataModel,
    AutoMailRequirement, AutoMailChapterRequirement, AutoMailSegmentRequirement, AutoMailTimeRequirement,
    AutoMailDateRangeRequirement, AutoMailDataModel)

}  // namespace ZVK::Shared
