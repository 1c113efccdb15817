#include "heroes/summoning/SummoningExtensions.h"

#include "engine/Format.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"
#include "records/Player.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// ---- Whether it is shown

bool IsHidden(const SummonDataModel& summon, DateTime now) { return IsHidden(summon.Limit.get(), now); }

bool IsHidden(const SummonLimitBase* limit, DateTime now) {
    if (dynamic_cast<const AlwaysHideLimit*>(limit)) return true;
    if (!IsInTime(limit, now)) return true;
    auto several = dynamic_cast<const MultipleLimits*>(limit);
    return several &&
           std::ranges::any_of(several->Limits, [now](const auto& each) { return IsHidden(each.get(), now); });
}

// ---- What it shows

namespace {

template <class T>
std::string TextOf(const SummonDataModel& summon, std::string T::* text) {
    auto info = GetInfo<T>(summon.Info);
    return info ? info->*text : "";
}

template <class T>
std::string Localized(const SummonDataModel& summon, std::string_view part, std::string T::* text) {
    return Localize("SUMMON", ToUpper(summon.SummonId).append(part), TextOf(summon, text));
}

std::string FormatDates(DateTime from, DateTime to) {
    auto write = [](DateTime day) {
        DateTime::Calendar date = day.ToCalendar();
        return Format("{:02}/{:02}/{:04}", date.Day, date.Month, date.Year);
    };
    return write(from) + "-" + write(to);
}

}  // namespace

std::string GetName(const SummonDataModel& summon) { return Localized(summon, "_NAME", &SummonName::Name); }
std::string GetDesc(const SummonDataModel& summon) {
    return Localized(summon, "_DESCRIPTION", &SummonDescription::Description);
}
std::string GetHighlight(const SummonDataModel& summon) {
    return Localized(summon, "_HIGHLIGHT", &SummonHighlightInfo::HighlightText);
}
std::string GetBanner(const SummonDataModel& summon) { return TextOf(summon, &SummonBannerInfo::BannerName); }

std::string GetBundle(const SummonDataModel& summon) {
    std::string bundle = TextOf(summon, &SummonBundleInfo::BundleName);
    return bundle.empty() ? "gacha_banner" : bundle;
}

// ---- When it is there

std::string GetAvailability(const SummonDataModel& summon, DateTime now) {
    if (TryGetLimit<NoLimit>(summon)) return Localize("SUMMONING", "LABEL_ANYTIME", "Available Anytime");
    std::string label;
    auto add = [&label](const std::string& part) { label += (label.empty() ? "" : " ") + part; };
    if (auto window = TryGetLimit<OpenCloseLimited>(summon))
        add(FormatDates(ToZVKLocalTime(window->Start), ToZVKLocalTime(window->End)));
    if (auto hours = TryGetLimit<TimeOfDayLimited>(summon))
        add(Format(
            "{0}:{1}-{2}:{3}", hours->Start.Hours(), hours->Start.Minutes(), hours->End.Hours(), hours->End.Minutes()));
    if (auto rotating = TryGetLimit<RotatingTimeLimit>(summon)) {
        DateTime start = GetPeriodStart(*rotating, now);
        add(FormatDates(start, start + TimeSpan::FromHours(rotating->Duration)));
    }
    return label;
}

// ---- What it costs

SummonCostData GetSummonCost(
    const PlayerDataModel& player, SummonDrawType drawType, const std::vector<SummonCost>& costs) {
    SummonCostData chosen;
    int bar = -1;
    for (const SummonCost& cost : costs) {
        if (!cost.CostItem || cost.Type != drawType || cost.Priority <= bar) continue;
        bool couldAfford = CouldAfford(player, cost.CostItem.get());
        if (!couldAfford && cost.Priority != 1) continue;
        chosen = {&cost, couldAfford};
        bar = cost.Priority;
    }
    return chosen;
}

bool IsPaidWithSpirit(const SummonCost* cost) {
    return cost && dynamic_cast<const SpiritPointRewardItem*>(cost->CostItem.get());
}

std::string GetSummonCostItemId(const SummonDataModel& summon) {
    for (const SummonCost& cost : summon.Costs)
        if (auto item = dynamic_cast<const GameItemRewardItem*>(cost.CostItem.get())) return item->ItemId;
    return {};
}

}  // namespace ZVK
