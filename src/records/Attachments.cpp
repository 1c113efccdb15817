#include "records/Attachments.h"

#include "records/Records.h"

namespace ZVK::HttpRequest {

// Only the server writes these, so they bear its names.
static constexpr const Engine::RecordInfo& (*classes[])() = {
    FOR_EACH(RECORD_ENTRY, , RewardsAttachment, PaymentAttachment, LevelUpAttachment, SpecialOffersAttachment,
        PlayerExpUpdateAttachment, MaintenanceNotifAttachment, NewDayNotificationAttachment,
        PlayerDungeonUpdateAttachment, UnreadItemAttachment, BorrowUpdateItemAttachment)};
extern const Engine::RecordTable AttachmentRecords;
const Engine::RecordTable AttachmentRecords = {"Quarn.GameServer.Responses", "zvk.gameserver", classes};

}  // namespace ZVK::HttpRequest
