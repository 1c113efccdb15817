#pragma once

#include "records/Dungeons.h"
#include "records/Envelope.h"
#include "records/Items.h"
#include "records/SpecialOffers.h"

// The side effects of an action that may come with a reply.

namespace ZVK::HttpRequest {

struct RewardsAttachment : IAttachItem {
    Shared::RewardDataModel Rewards;
    RECORD_OF(RewardsAttachment, IAttachItem, Rewards)
};

struct PaymentAttachment : IAttachItem {
    Shared::RewardDataModel Payment;  // in negative amounts
    RECORD_OF(PaymentAttachment, IAttachItem, Payment)
};

// What a reply's attachment gives, and what it takes; empty without one.
const std::vector<std::shared_ptr<Shared::RewardItem>>& RewardsOf(const BaseResponse& reply);
const std::vector<std::shared_ptr<Shared::RewardItem>>& PaymentOf(const BaseResponse& reply);

struct LevelUpAttachment : IAttachItem {
    static constexpr bool IsLevelUp = true;  // it isn't told of anything else
    int32_t CurrentPlayerLevel = 0;
    Engine::Dictionary<int32_t, Shared::RewardDataModel> LevelUpRewards;  // by level
    std::optional<Shared::RewardDataModel> NextRewards;                   // of the level to come
    RECORD_OF(LevelUpAttachment, IAttachItem, CurrentPlayerLevel, LevelUpRewards, NextRewards)
};

struct SpecialOffersAttachment : IAttachItem {
    std::vector<std::shared_ptr<Shared::SpecialOfferOffered>> SpecialOffers;
    RECORD_OF(SpecialOffersAttachment, IAttachItem, SpecialOffers)
};

struct PlayerExpUpdateAttachment : IAttachItem {
    float ExpPercentage = 0;     // of the way to the next level
    std::optional<int64_t> Exp;  // since the last one
    RECORD_OF(PlayerExpUpdateAttachment, IAttachItem, ExpPercentage, Exp)
};

struct MaintenanceNotifAttachment : IAttachItem {
    Engine::DateTime MaintenanceTime;
    RECORD_OF(MaintenanceNotifAttachment, IAttachItem, MaintenanceTime)
};

struct NewDayNotificationAttachment : IAttachItem {
    Engine::DateTime ResetTime;
    RECORD_OF(NewDayNotificationAttachment, IAttachItem, ResetTime)
};

struct PlayerDungeonUpdateAttachment : IAttachItem {
    std::shared_ptr<Shared::PlayerDungeonEventDataModel> PlayerDungeon;
    RECORD_OF(PlayerDungeonUpdateAttachment, IAttachItem, PlayerDungeon)
};

struct UnreadItemAttachment : IAttachItem {
    std::vector<std::shared_ptr<Shared::PlayerReadStatusItemDataModel>> Unreads;
    RECORD_OF(UnreadItemAttachment, IAttachItem, Unreads)
};

struct BorrowUpdateItemAttachment : IAttachItem {
    std::vector<std::string> RosterIds;  // of the borrowed heroes whose state has changed
    RECORD_OF(BorrowUpdateItemAttachment, IAttachItem, RosterIds)
};

}  // namespace ZVK::HttpRequest
