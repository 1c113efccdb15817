/*
 * Works out how long day-based and date-based offers still run, and lists the special offer
 * records in one table. Both calculations return zero for an offer that isn't running.
 */
#include "records/SpecialOffers.h"

#include "records/Records.h"

namespace ZVK::Shared {

Engine::TimeSpan SpecialOfferDayDuration::TimeLeft(Engine::DateTime now) const {
    // Shifted by 7 hours so that weekday and midnight are those of the game's zone. The shift
    // cancels out in the final subtraction.
    Engine::DateTime local = now + Engine::TimeSpan::FromHours(7);
    int today = local.ToCalendar().DayOfWeek, end = today;
    while (end <= static_cast<int>(DayOfWeek::Saturday) &&
           std::find(Days.begin(), Days.end(), static_cast<DayOfWeek>(end)) != Days.end())
        ++end;
    // Today isn't listed. Without this exit the result would be midnight minus the present time,
    // which is negative for most of the day.
    if (end == today) return {};
    // With Friday and Saturday listed and a local time of Friday 17:00, today is 5 and end is 7:
    // two days from midnight, less 17 hours, leaves 31 hours.
    return local.Date() + Engine::TimeSpan::FromDays(end - today) - local;
}

Engine::TimeSpan SpecialOfferDateRangeDuration::TimeLeft(Engine::DateTime now) const {
    // Before the start this gives zero, not the wait until it begins.
    return StartTime <= now && now <= EndTime ? EndTime - now : Engine::TimeSpan();
}

RECORD_TABLE(SpecialOfferRecords, SpecialOfferItem, SpecialOfferAssetInfo, SpecialOfferCaption,
    SpecialOfferCaptionDescription, SpecialOfferContextText, SpecialOfferCooldownInfo, SpecialOfferDiscount,
    SpecialOfferGatewayInfo, SpecialOfferGroupAssetInfo, SpecialOFferGroupInfo, SpecialOfferHighlightText,
    SpecialOfferHighlightValue, SpecialOfferRepeatPopUpInfo, SpecialOfferTimeText, SpecialOfferVipPoint,
    SpecialOfferDataModel, SpecialOfferDuration, SpecialOfferFixedDuration, SpecialOfferDayDuration,
    SpecialOfferDateRangeDuration, SpecialOfferCondition, CampaignCondition, EmptyCondition, RepeatAferLevelUp,
    RepeatEveryChapter, SpecialOfferAfterLevelUpCondition, SpecialOfferEnteringChapterCondition,
    SpecialOfferPurchaseCondition, SpecialOfferPurchasesCondition, SpecialOfferSessionTime,
    SpecialOfferSessionAfterDateTime, SpecialOfferSessionLimitlessTime, SpecialOfferSessionRangeTime,
    SpecialOfferSessionDataModel, SpecialOfferOffered, SpecialOfferPurchase, PlayerSpecialOfferDataModel,
    PlayerDataSpecialOfferItem, PlayerLevelUpSpecialOfferItem)

}  // namespace ZVK::Shared
