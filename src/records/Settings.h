/*
 * Describes game settings, hooks and conditions as families of records, where a kind adds its own
 * fields to those of its base. RECORD_OF names the direct base and then just the added fields. The
 * conditions carry values and evaluate nothing themselves.
 */
#pragma once

#include "records/Rewards.h"

// The server's game settings, and the rules that it hangs into its own flows. Features add kinds of their own.

namespace ZVK::Shared {

// The order matters: SpecialOfferDayDuration casts a calendar's day number to this type and counts
// up to Saturday, so Sunday has to stay 0 and Saturday 6.
enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };
ENUM_NAMES(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

RECORD_ROOT(GameSetting);

struct ChangeBioSetting : GameSetting {
    int32_t MaxChars = 0;
    RECORD_OF(ChangeBioSetting, GameSetting, MaxChars)
};

struct ChangeNameSetting : GameSetting {
    ChangePlayerNameCost Cost;
    int32_t FreeUpdateAmount = 0;
    int32_t MaxChars = 0;
    RECORD_OF(ChangeNameSetting, GameSetting, Cost, FreeUpdateAmount, MaxChars)
};

struct StringBasedOptionSetting : GameSetting {
    std::vector<std::string> Options;
    RECORD_OF(StringBasedOptionSetting, GameSetting, Options)
};
RECORD_KIND(CountryListSetting, StringBasedOptionSetting);
struct ShardKeysListSetting : StringBasedOptionSetting {
    std::string Default;
    RECORD_OF(ShardKeysListSetting, StringBasedOptionSetting, Default)
};

struct StringValuePairOptionSetting : GameSetting {
    Engine::Dictionary<std::string, Engine::AnyValue> Options;
    RECORD_OF(StringValuePairOptionSetting, GameSetting, Options)
};
RECORD_KIND(ShardKeyCodesPairs, StringValuePairOptionSetting);

RECORD_ROOT(SystemHook);

RECORD_ROOT(ConditionalActionBase);
struct MultipleConditions : ConditionalActionBase {
    // Pointers to the base keep each element's derived fields, which storing by value would cut
    // off. An element can be a MultipleConditions again, so conditions can form a tree.
    std::vector<std::shared_ptr<ConditionalActionBase>> List;
    RECORD_OF(MultipleConditions, ConditionalActionBase, List)
};
struct TimeConditionBase : ConditionalActionBase {
    // Sits in the base so that the date, day and hour kinds all carry it.
    Engine::TimeSpan OffsetTime;
    RECORD_OF(TimeConditionBase, ConditionalActionBase, OffsetTime)
};
struct ExactDateConditional : TimeConditionBase {
    Engine::DateTime Date;
    RECORD_OF(ExactDateConditional, TimeConditionBase, Date)
};
struct ExactDayConditional : TimeConditionBase {
    DayOfWeek Day = DayOfWeek::Sunday;
    RECORD_OF(ExactDayConditional, TimeConditionBase, Day)
};
struct LimitedHourConditional : TimeConditionBase {
    Engine::TimeSpan Open, Close;
    RECORD_OF(LimitedHourConditional, TimeConditionBase, Open, Close)
};

}  // namespace ZVK::Shared
