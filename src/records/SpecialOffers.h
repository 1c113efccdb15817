/*
 * Models special offers from their definition to a player's history. SpecialOfferDataModel says
 * what is sold and shown, and a session refers to it by SpecialOfferId and adds the limit,
 * duration, conditions and active time. A player's record then keeps what was offered and bought,
 * tied back by offer and session ids. Parts, durations, conditions and active times are families
 * held through base pointers, and of these only the durations compute anything.
 */
#pragma once

#include "records/Player.h"
#include "records/Settings.h"

// Special offers: deals that the server makes to a player for a time.

namespace ZVK::Shared {

enum class SpecialOfferItemLabel { None, Popular, Valued, New };
ENUM_NAMES(SpecialOfferItemLabel, None, Popular, Valued, New)

// What an offer shows and how it behaves; the first part of each kind counts.
RECORD_ROOT(SpecialOfferItem);
struct SpecialOfferAssetInfo : SpecialOfferItem {
    std::string Banner, Icon, Background, Header;
    RECORD_OF(SpecialOfferAssetInfo, SpecialOfferItem, Banner, Icon, Background, Header)
};
struct SpecialOfferCaption : SpecialOfferItem {
    std::string Caption;
    RECORD_OF(SpecialOfferCaption, SpecialOfferItem, Caption)
};
struct SpecialOfferCaptionDescription : SpecialOfferItem {
    std::string Description;
    RECORD_OF(SpecialOfferCaptionDescription, SpecialOfferItem, Description)
};
struct SpecialOfferContextText : SpecialOfferItem {
    std::string Text;
    RECORD_OF(SpecialOfferContextText, SpecialOfferItem, Text)
};
struct SpecialOfferCooldownInfo : SpecialOfferItem {
    // A part that is present with 0 says zero minutes, which is not the same as leaving the part
    // out.
    int32_t CooldownInMinutes = 0;  // an offer without this part has 60
    RECORD_OF(SpecialOfferCooldownInfo, SpecialOfferItem, CooldownInMinutes)
};
struct SpecialOfferDiscount : SpecialOfferItem {
    float Discount = 0;
    RECORD_OF(SpecialOfferDiscount, SpecialOfferItem, Discount)
};
RECORD_KIND(SpecialOfferGatewayInfo, SpecialOfferItem);
struct SpecialOfferGroupAssetInfo : SpecialOfferItem {
    std::string Header;
    // The member has the name of its type, so the type needs its Shared:: prefix to stay reachable
    // inside the struct.
    Shared::SpecialOfferItemLabel SpecialOfferItemLabel = Shared::SpecialOfferItemLabel::None;
    RECORD_OF(SpecialOfferGroupAssetInfo, SpecialOfferItem, Header, SpecialOfferItemLabel)
};
// The capital F in the name is part of the type's identity here; the record table in
// SpecialOffers.cpp uses the same spelling.
struct SpecialOFferGroupInfo : SpecialOfferItem {
    std::string GroupId;
    int32_t Order = 0;
    RECORD_OF(SpecialOFferGroupInfo, SpecialOfferItem, GroupId, Order)
};
struct SpecialOfferHighlightText : SpecialOfferItem {
    std::string Text;
    RECORD_OF(SpecialOfferHighlightText, SpecialOfferItem, Text)
};
struct SpecialOfferHighlightValue : SpecialOfferItem {
    std::string Value;
    RECORD_OF(SpecialOfferHighlightValue, SpecialOfferItem, Value)
};
struct SpecialOfferRepeatPopUpInfo : SpecialOfferItem {
    // So 3 and 1 name the days with three and with one day left. As 0 is taken for every day, it
    // can't single out the last one.
    std::vector<int32_t> Days;  // left on the offer; 0 stands for every day
    RECORD_OF(SpecialOfferRepeatPopUpInfo, SpecialOfferItem, Days)
};
struct SpecialOfferTimeText : SpecialOfferItem {
    std::string Text;
    RECORD_OF(SpecialOfferTimeText, SpecialOfferItem, Text)
};
struct SpecialOfferVipPoint : SpecialOfferItem {
    int32_t Point = 0;
    RECORD_OF(SpecialOfferVipPoint, SpecialOfferItem, Point)
};

// Carries no times or limits of its own. Those belong to the session, so several sessions can
// refer to one offer.
struct SpecialOfferDataModel : MongoModelWithFixSharding {
    std::string SpecialOfferId;
    RewardDataModel Reward;
    std::string Name, Caption, ContentText;
    std::string ProductId;  // of the platform's store
    int32_t Priority = 0;
    // Mixed kinds in one list, held by pointer because storing the base by value would drop their
    // fields. Where a kind occurs twice the earlier one counts, so the order matters.
    std::vector<std::shared_ptr<SpecialOfferItem>> Items;
    RECORD_OF(SpecialOfferDataModel, MongoModelWithFixSharding, SpecialOfferId, Reward, Name, Caption, ContentText,
        ProductId, Priority, Items)
};

// How long an offer still runs; zero when it doesn't.
struct SpecialOfferDuration {
    // The base can be used as it stands and has zero time left. A new kind that doesn't override
    // TimeLeft inherits that zero.
    RECORD_FAMILY(SpecialOfferDuration)
    virtual Engine::TimeSpan TimeLeft(Engine::DateTime) const { return {}; }
};
struct SpecialOfferFixedDuration : SpecialOfferDuration {
    // The full length, whatever time is passed in: 90 gives an hour and a half on each call. It
    // doesn't count down, as the record holds no starting time.
    int32_t Minutes = 0;
    RECORD_OF(SpecialOfferFixedDuration, SpecialOfferDuration, Minutes)
    Engine::TimeSpan TimeLeft(Engine::DateTime) const override { return Engine::TimeSpan::FromMinutes(Minutes); }
};
// On these days of the game's own time zone, until the first day that isn't listed; Saturday ends the count.
struct SpecialOfferDayDuration : SpecialOfferDuration {
    // Only membership is tested, so order and duplicates make no difference; an empty list gives
    // zero on every day.
    std::vector<DayOfWeek> Days;
    RECORD_OF(SpecialOfferDayDuration, SpecialOfferDuration, Days)
    Engine::TimeSpan TimeLeft(Engine::DateTime now) const override;
};
struct SpecialOfferDateRangeDuration : SpecialOfferDuration {
    // Both ends are included, though at EndTime itself the time left is already zero. They are
    // compared with the given time directly, without the zone shift that the weekday kind applies.
    // An end before the start makes a range that never runs.
    Engine::DateTime StartTime, EndTime;
    RECORD_OF(SpecialOfferDateRangeDuration, SpecialOfferDuration, StartTime, EndTime)
    Engine::TimeSpan TimeLeft(Engine::DateTime now) const override;
};

// When the server makes an offer.
struct SpecialOfferCondition {
    // Kept in the base, so that kinds without fields of their own carry it too.
    bool Refresh = false;
    RECORD_FAMILY(SpecialOfferCondition, Refresh)
};
struct CampaignCondition : SpecialOfferCondition {
    int32_t Chapter = 0, Segment = 0;
    RECORD_OF(CampaignCondition, SpecialOfferCondition, Chapter, Segment)
};
RECORD_KIND(EmptyCondition, SpecialOfferCondition);
struct RepeatAferLevelUp : SpecialOfferCondition {
    int32_t LevelMod = 0, StartFromLevel = 0;
    RECORD_OF(RepeatAferLevelUp, SpecialOfferCondition, LevelMod, StartFromLevel)
};
struct RepeatEveryChapter : SpecialOfferCondition {
    int32_t StartFromChapter = 0;
    RECORD_OF(RepeatEveryChapter, SpecialOfferCondition, StartFromChapter)
};
RECORD_KIND(SpecialOfferAfterLevelUpCondition, SpecialOfferCondition);
RECORD_KIND(SpecialOfferEnteringChapterCondition, SpecialOfferCondition);
struct SpecialOfferPurchaseCondition : SpecialOfferCondition {
    std::string SpecialOfferId;
    bool HasPurchase = false;
    RECORD_OF(SpecialOfferPurchaseCondition, SpecialOfferCondition, SpecialOfferId, HasPurchase)
};
struct SpecialOfferPurchasesCondition : SpecialOfferCondition {
    std::vector<std::string> SpecialOffers;
    // One threshold for the whole list, not one for each offer.
    int32_t PurchaseAtLeast = 0;
    RECORD_OF(SpecialOfferPurchasesCondition, SpecialOfferCondition, SpecialOffers, PurchaseAtLeast)
};

// The kinds differ in their bounds: one has a single date, one has none, and one has both a start
// and an end. Unlike durations they have no TimeLeft.
RECORD_ROOT(SpecialOfferSessionTime);
struct SpecialOfferSessionAfterDateTime : SpecialOfferSessionTime {
    Engine::DateTime After;
    RECORD_OF(SpecialOfferSessionAfterDateTime, SpecialOfferSessionTime, After)
};
RECORD_KIND(SpecialOfferSessionLimitlessTime, SpecialOfferSessionTime);
struct SpecialOfferSessionRangeTime : SpecialOfferSessionTime {
    Engine::DateTime StartTime, EndTime;
    RECORD_OF(SpecialOfferSessionRangeTime, SpecialOfferSessionTime, StartTime, EndTime)
};
struct SpecialOfferSessionDataModel : MongoModelWithFixSharding {
    std::string SessionId, SpecialOfferId;
    int32_t PurchaseLimit = 0;
    // Null until a kind is set. TimeLeft is virtual, so a call through this pointer reaches the
    // kind's own calculation.
    std::shared_ptr<SpecialOfferDuration> Duration;
    std::vector<std::shared_ptr<SpecialOfferCondition>> Conditions;
    // Separate from Duration: the two are different families, and one can't be assigned to the
    // other.
    std::shared_ptr<SpecialOfferSessionTime> ActiveTime;
    RECORD_OF(SpecialOfferSessionDataModel, MongoModelWithFixSharding, SessionId, SpecialOfferId, PurchaseLimit,
        Duration, Conditions, ActiveTime)
};

struct SpecialOfferOffered {
    std::string OfferedId, SpecialOfferId;
    Engine::DateTime OfferedAt;
    // Tells apart offers of the same SpecialOfferId that were made in different sessions.
    std::string SessionId;
    RECORD(SpecialOfferOffered, OfferedId, SpecialOfferId, OfferedAt, SessionId)
};
// Has no OfferedId, so a purchase is matched to an offer by SpecialOfferId and SessionId.
struct SpecialOfferPurchase {
    std::string SpecialOfferId;
    Engine::DateTime OrderAt;
    std::string SessionId;
    RECORD(SpecialOfferPurchase, SpecialOfferId, OrderAt, SessionId)
};
struct PlayerSpecialOfferDataModel {
    std::string PlayerId;
    // Stored by value, while the offers below are shared. A copy of this model gets its own
    // purchase history, but a change to an offered entry shows in both copies.
    std::vector<SpecialOfferPurchase> PurchaseHistories;
    std::vector<std::shared_ptr<SpecialOfferOffered>> Offers;
    RECORD(PlayerSpecialOfferDataModel, PlayerId, PurchaseHistories, Offers)
};
struct PlayerDataSpecialOfferItem {
    // Shares the player's records without copying them, so changes made through this pair reach
    // the other holders. Either pointer can be null.
    std::shared_ptr<PlayerDataModel> Player;
    std::shared_ptr<PlayerSpecialOfferDataModel> PlayerSpecialOffer;
    RECORD(PlayerDataSpecialOfferItem, Player, PlayerSpecialOffer)
};
struct PlayerLevelUpSpecialOfferItem {
    bool IsLevelUp = false;
    // Keeps both ends of a rise, so a jump over several levels, such as 9 to 12, can still be
    // seen.
    int32_t CurrentLevel = 0, InitialLevel = 0;
    RECORD(PlayerLevelUpSpecialOfferItem, IsLevelUp, CurrentLevel, InitialLevel)
};

}  // namespace ZVK::Shared
