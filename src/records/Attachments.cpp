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

template <class T>
static const std::vector<std::shared_ptr<Shared::RewardItem>>& ListOf(
    const BaseResponse& reply, Shared::RewardDataModel T::* list) {
    static const std::vector<std::shared_ptr<Shared::RewardItem>> none;
    auto attachment = reply.Get<T>();
    return attachment ? ((*attachment).*list).Rewards : none;
}

const std::vector<std::shared_ptr<Shared::RewardItem>>& RewardsOf(const BaseResponse& reply) {
    return ListOf(reply, &RewardsAttachment::Rewards);
}

const std::vector<std::shared_ptr<Shared::RewardItem>>& PaymentOf(const BaseResponse& reply) {
    return ListOf(reply, &PaymentAttachment::Payment);
}

}  // namespace ZVK::HttpRequest
