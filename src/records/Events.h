#pragma once

#include "records/Settings.h"

// Events, open for a time, and their stores.

namespace ZVK::Shared {

RECORD_ROOT(EventRequirement);
struct EventChapterSegmentRequirement : EventRequirement {
    int32_t Chapter = 0, Segment = 0;  // the player must have passed it
    RECORD_OF(EventChapterSegmentRequirement, EventRequirement, Chapter, Segment)
};
struct EventCompleteQuestRequirement : EventRequirement {
    std::string QuestId;  // every reward of it must be collected
    RECORD_OF(EventCompleteQuestRequirement, EventRequirement, QuestId)
};

RECORD_ROOT(EventAvailability);
struct TimeAvailability : EventAvailability {
    Engine::DateTime Start, End;  // until before the end
    RECORD_OF(TimeAvailability, EventAvailability, Start, End)
};
struct HourAvailability : EventAvailability {
    Engine::TimeSpan Start, End;  // times of day, in UTC
    Engine::TimeSpan Offset;      // nobody asks for it
    RECORD_OF(HourAvailability, EventAvailability, Start, End, Offset)
};
struct DayAvailability : EventAvailability {
    std::vector<DayOfWeek> Days;  // of the game
    Engine::TimeSpan Offset;      // nobody asks for it
    RECORD_OF(DayAvailability, EventAvailability, Days, Offset)
};
struct MultipleAvailability : EventAvailability {
    std::vector<std::shared_ptr<EventAvailability>> Availabilities;  // all at once
    RECORD_OF(MultipleAvailability, EventAvailability, Availabilities)
};
RECORD_KIND(NoLimitAvailability, EventAvailability);
RECORD_KIND(PlayerAvailability, EventAvailability);
struct PlayerChapterProgressAvailability : PlayerAvailability {
    int32_t ChapterId = 0, SegmentId = 0;
    RECORD_OF(PlayerChapterProgressAvailability, PlayerAvailability, ChapterId, SegmentId)
};
struct PlayerQuestRewardClaimAvailability : PlayerAvailability {
    std::string QuestId;
    int32_t Point = 0;
    RECORD_OF(PlayerQuestRewardClaimAvailability, PlayerAvailability, QuestId, Point)
};

// The window of a sub-event within its parent's.
RECORD_ROOT(SubEventAvailability);
RECORD_KIND(SubEventAlwaysAvailable, SubEventAvailability);
struct TimeOffsetSubEventAvailability : SubEventAvailability {
    Engine::TimeSpan StartOffset, Duration;
    RECORD_OF(TimeOffsetSubEventAvailability, SubEventAvailability, StartOffset, Duration)
};

// What an event shows; the first of each kind counts.
RECORD_ROOT(EventInfo);
struct BundleNameInfo : EventInfo {
    std::string Name, Folder;
    RECORD_OF(BundleNameInfo, EventInfo, Name, Folder)
};
struct ClosingLabelInfo : EventInfo {
    std::string Label;
    RECORD_OF(ClosingLabelInfo, EventInfo, Label)
};
struct CurrencyHighlightInfo : EventInfo {
    Shared::CurrencyType CurrencyType = Shared::CurrencyType::Gold;
    std::string HighlightText;
    RECORD_OF(CurrencyHighlightInfo, EventInfo, CurrencyType, HighlightText)
};
RECORD_KIND(EventBeginnerTagInfo, EventInfo);
struct EventFeatureInformationInfo : EventInfo {
    std::string Title, Guide, Lore, BannerBundleName, BannerBundleFolder;
    RECORD_OF(EventFeatureInformationInfo, EventInfo, Title, Guide, Lore, BannerBundleName, BannerBundleFolder)
};
struct EventGuideInfo : EventInfo {
    std::vector<std::string> Guides;
    RECORD_OF(EventGuideInfo, EventInfo, Guides)
};
struct EventLoreInfo : EventInfo {
    std::string Lore;
    RECORD_OF(EventLoreInfo, EventInfo, Lore)
};
struct EventOrderInfo : EventInfo {
    int32_t Order = 0;
    RECORD_OF(EventOrderInfo, EventInfo, Order)
};
struct EventPriorityInfo : EventInfo {
    int32_t Priority = 0;  // the open event with the highest is highlighted
    RECORD_OF(EventPriorityInfo, EventInfo, Priority)
};
struct EventRedirect : EventInfo {
    std::string Target, Data;
    RECORD_OF(EventRedirect, EventInfo, Target, Data)
};
RECORD_KIND(HideEventInfo, EventInfo);
struct ItemHighlightInfo : EventInfo {
    std::string ItemId, HighlightText;
    RECORD_OF(ItemHighlightInfo, EventInfo, ItemId, HighlightText)
};
struct AvatarFrameHighlightInfo : ItemHighlightInfo {
    std::string AvatarId, FrameId;
    RECORD_OF(AvatarFrameHighlightInfo, ItemHighlightInfo, AvatarId, FrameId)
};
struct NameEventInfo : EventInfo {
    std::string Name;
    RECORD_OF(NameEventInfo, EventInfo, Name)
};
RECORD_KIND(NonEventTagInfo, EventInfo);  // its button has another frame

struct EventDataModel : MongoModelWithFixSharding {
    std::string EventType;
    std::vector<std::shared_ptr<EventRequirement>> Requirements;  // all of them
    std::shared_ptr<EventAvailability> Availability;
    std::vector<std::shared_ptr<EventInfo>> Infos;
    std::string EventId;
    RECORD_OF(EventDataModel, MongoModelWithFixSharding, EventType, Requirements, Availability, Infos, EventId)
};
RECORD_KIND(MainEventDataModel, EventDataModel);
struct SubEventDataModel : EventDataModel {
    std::string ParentEventId;
    std::vector<std::shared_ptr<EventInfo>> InfoOverride;  // goes before the same kind in `Infos`
    std::shared_ptr<Shared::SubEventAvailability> SubEventAvailability;
    RECORD_OF(SubEventDataModel, EventDataModel, ParentEventId, InfoOverride, SubEventAvailability)
};

// The entries of an event store.
struct EventStoreBase : MongoModelWithFixSharding {
    std::string StoreId;
    RECORD_OF(EventStoreBase, MongoModelWithFixSharding, StoreId)
};
struct EventStoreConnect : EventStoreBase {
    std::string EventId;
    Engine::TimeSpan ExtraOpeningDuration;  // nobody asks for it
    RECORD_OF(EventStoreConnect, EventStoreBase, EventId, ExtraOpeningDuration)
};
struct EventStoreItem : EventStoreBase {
    std::string StoreItemId;
    int32_t Stocks = 0;  // that one player may buy
    std::shared_ptr<RewardItem> Reward, Cost;
    RECORD_OF(EventStoreItem, EventStoreBase, StoreItemId, Stocks, Reward, Cost)
};
struct EventStoreDeal : EventStoreBase {
    std::string StoreDealId, Name;
    int32_t Stocks = 0;  // that one player may buy
    std::shared_ptr<RewardItem> Reward;
    std::string ProductId;  // of the platform's store
    std::string Illustration;
    RECORD_OF(EventStoreDeal, EventStoreBase, StoreDealId, Name, Stocks, Reward, ProductId, Illustration)
};
struct EventStoreDealMultiReward : EventStoreDeal {
    RewardDataModel Rewards;
    RECORD_OF(EventStoreDealMultiReward, EventStoreDeal, Rewards)
};

RECORD_ROOT(EventStoreInfo);
struct EventStoreBannerInfo : EventStoreInfo {
    std::string Name, Bundle;
    RECORD_OF(EventStoreBannerInfo, EventStoreInfo, Name, Bundle)
};
struct EventStoreMainCurrency : EventStoreInfo {
    std::string MainCurrency;  // an item id
    RECORD_OF(EventStoreMainCurrency, EventStoreInfo, MainCurrency)
};
struct EventStoreName : EventStoreInfo {
    std::string Name;
    RECORD_OF(EventStoreName, EventStoreInfo, Name)
};
struct EventStoreFrontModel : EventStoreBase {
    std::vector<std::shared_ptr<EventStoreInfo>> Infos;
    RECORD_OF(EventStoreFrontModel, EventStoreBase, Infos)
};

// The items stand in a chain: each has a link to its neighbours, and the store one to the chain's ends.
struct EventStoreItemOrderLink : EventStoreBase {
    std::string StoreItemId, Previous, Next;
    RECORD_OF(EventStoreItemOrderLink, EventStoreBase, StoreItemId, Previous, Next)
};
struct EventStoreItemOrderLinkEndPoint : EventStoreBase {
    std::string First, Last;
    RECORD_OF(EventStoreItemOrderLinkEndPoint, EventStoreBase, First, Last)
};

struct PlayerEventPurchaseHistory {
    std::string ItemId;
    int32_t Count = 0;
    RECORD_FAMILY(PlayerEventPurchaseHistory, ItemId, Count)
};
RECORD_KIND(PlayerEventDealPurchaseHistory, PlayerEventPurchaseHistory);
struct PlayerEventStoreModel {
    std::string PlayerId, EventId, StoreId;
    std::vector<std::shared_ptr<PlayerEventPurchaseHistory>> PurchaseHistories;
    RECORD(PlayerEventStoreModel, PlayerId, EventId, StoreId, PurchaseHistories)
};

}  // namespace ZVK::Shared
