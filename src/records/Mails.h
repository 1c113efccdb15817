#pragma once

#include "records/Events.h"
#include "records/Player.h"

// The player's mail, and what the server sends by itself.

namespace ZVK::Shared {

struct MailDataModel {
    std::string MailId, Sender, Title, Content;
    bool IsClaimed = false, IsRead = false;
    RewardDataModel Reward;
    bool IsAnouncement = false;
    Engine::DateTime ReceivedTime, ClaimTime, DeleteTime;
    RECORD_FAMILY(MailDataModel, MailId, Sender, Title, Content, IsClaimed, IsRead, Reward, IsAnouncement, ReceivedTime,
        ClaimTime, DeleteTime)
};
// Delivers a deal that was bought.
struct EventStoreDealPurchaseMail : MailDataModel {
    std::shared_ptr<EventStoreDeal> Deal;
    RECORD_OF(EventStoreDealPurchaseMail, MailDataModel, Deal)
};

struct MailFlag {
    std::string Flag;
    RECORD(MailFlag, Flag)
};
struct PlayerMailDataModel {
    std::string PlayerId;
    std::vector<std::shared_ptr<MailDataModel>> Mails;
    std::vector<MailFlag> Flags;
    RECORD(PlayerMailDataModel, PlayerId, Mails, Flags)
};
struct PlayerMailHistoryDataModel {
    std::string PlayerId;
    std::shared_ptr<MailDataModel> Mail;
    Engine::DateTime DeleteTime;
    bool IsDeleted = false;
    RECORD(PlayerMailHistoryDataModel, PlayerId, Mail, DeleteTime, IsDeleted)
};

RECORD_ROOT(MailTarget);
RECORD_KIND(MailTargetAll, MailTarget);
struct MailOutboxDataModel {
    std::shared_ptr<MailTarget> Target;
    std::shared_ptr<MailDataModel> Mail;
    RECORD(MailOutboxDataModel, Target, Mail)
};

struct BetaRewardDataModel {
    std::string AccountId;
    AccountPlatform Platform = AccountPlatform::Miskat;
    std::vector<std::shared_ptr<MailDataModel>> Mails;
    bool IsClaimed = false;
    RECORD(BetaRewardDataModel, AccountId, Platform, Mails, IsClaimed)
};

RECORD_ROOT(AutoMailRequirement);
struct AutoMailChapterRequirement : AutoMailRequirement {
    std::string ChapterId;
    RECORD_OF(AutoMailChapterRequirement, AutoMailRequirement, ChapterId)
};
struct AutoMailSegmentRequirement : AutoMailChapterRequirement {
    std::string SegmentId;
    RECORD_OF(AutoMailSegmentRequirement, AutoMailChapterRequirement, SegmentId)
};
RECORD_KIND(AutoMailTimeRequirement, AutoMailRequirement);
struct AutoMailDateRangeRequirement : AutoMailTimeRequirement {
    Engine::DateTime StartDate, EndDate;
    RECORD_OF(AutoMailDateRangeRequirement, AutoMailTimeRequirement, StartDate, EndDate)
};
struct AutoMailDataModel : MongoModelWithFixSharding {
    bool Active = false;
    std::shared_ptr<MailDataModel> Mail;
    std::vector<std::shared_ptr<AutoMailRequirement>> Requirements;  // all of them
    RECORD_OF(AutoMailDataModel, MongoModelWithFixSharding, Active, Mail, Requirements)
};

}  // namespace ZVK::Shared
