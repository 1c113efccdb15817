#include "records/Events.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(EventRecords, EventRequirement, EventChapterSegmentRequirement, EventCompleteQuestRequirement,
    EventAvailability, TimeAvailability, HourAvailability, DayAvailability, MultipleAvailability, NoLimitAvailability,
    PlayerAvailability, PlayerChapterProgressAvailability, PlayerQuestRewardClaimAvailability, SubEventAvailability,
    SubEventAlwaysAvailable, TimeOffsetSubEventAvailability, EventInfo, BundleNameInfo, ClosingLabelInfo,
    CurrencyHighlightInfo, EventBeginnerTagInfo, EventFeatureInformationInfo, EventGuideInfo, EventLoreInfo,
    EventOrderInfo, EventPriorityInfo, EventRedirect, HideEventInfo, ItemHighlightInfo, AvatarFrameHighlightInfo,
    NameEventInfo, NonEventTagInfo, EventDataModel, MainEventDataModel, SubEventDataModel, EventStoreBase,
    EventStoreConnect, EventStoreItem, EventStoreDeal, EventStoreDealMultiReward, EventStoreInfo, EventStoreBannerInfo,
    EventStoreMainCurrency, EventStoreName, EventStoreFrontModel, EventStoreItemOrderLink,
    EventStoreItemOrderLinkEndPoint, PlayerEventPurchaseHistory, PlayerEventDealPurchaseHistory, PlayerEventStoreModel)

}  // namespace ZVK::Shared
