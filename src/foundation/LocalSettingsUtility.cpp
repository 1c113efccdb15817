/*
 * Keeps small facts under keys in the device's `Settings` and turns them back into flags,
 * counters, dates and lists. The helpers for lists and dates come first; offers, news, chronicles
 * and gifts build on them. Nothing is held in memory between calls, so what one method writes the
 * next one reads from `Settings`. Dates are written in the text form of `DateTime`, while older
 * entries may still have the device's local form.
 */
#include "foundation/LocalSettingsUtility.h"

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "records/Campaign.h"

#include <algorithm>

namespace ZVK {

namespace {

// Values on a device are found by these exact texts, odd spellings included, so changing one here
// loses what was stored under it.
constexpr std::string_view TermsOfService = "TERMSOFSERVICE", Tutorial = "TUTORIAL", HiddenTutorial = "HIDDENTUTORIAL",
                           FtueZero = "ISFINISHIEDFTUEZERO", NewTutorialData = "NEWTUTORIALDATA",
                           NewsDate = "NEWS_NOTIFICATION_DATE", Chronicles = "chronicle_open_list",
                           Gifts = "gift_open_list";
// Prefixes to which the offer's id is added, so that offers have entries of their own. They are
// strings, not views, because `+` joins them with the id.
const std::string OfferDate = "special_offer.", OfferReveal = "special_offer_reveal.",
                  OfferOpened = "special_offer_clicked_times.";

std::string DayOf(DateTime date) { return date.ToText().substr(0, 10); }

// The day on which the chronicle's last highlight begins. Nothing for one that has no dates.
std::string HighlightDayOf(const Shared::ChronicleDataModel& chronicle) {
    auto dates = GetChronicleDate(chronicle);
    return dates ? DayOf(dates->From) : std::string();
}

}  // namespace

// ---- Lists and dates

std::vector<std::string> LocalSettingsUtility::LoadList(std::string_view key) const { return _settings->GetList(key); }

// Puts a comma after each item, the last one too: "a" and "b" become "a,b,". The whole list is
// replaced.
void LocalSettingsUtility::SaveList(std::string_view key, const std::vector<std::string>& items) {
    std::string text;
    for (const std::string& item : items) text += item + ",";
    _settings->SetText(key, std::move(text));
}

bool LocalSettingsUtility::SaveIntoList(std::string_view key, std::string item) {
    auto items = LoadList(key);
    if (std::find(items.begin(), items.end(), item) != items.end()) return false;
    items.push_back(std::move(item));
    SaveList(key, items);
    return true;
}

std::optional<DateTime> LocalSettingsUtility::LoadDate(std::string_view key) const {
    auto moment = LoadUtcDate(key);
    // `LoadUtcDate` accepts two forms, so parsing the text again tells which one it was. The older
    // form is local time, and there the offset comes off: at seven hours ahead of UTC, 10:00
    // becomes 03:00.
    bool isLocal = moment && !DateTime::Parse(_settings->GetText(key));
    return isLocal ? *moment - _clock->LocalOffset(*moment) : moment;
}

std::optional<DateTime> LocalSettingsUtility::LoadUtcDate(std::string_view key) const {
    std::string text = _settings->GetText(key);
    // The current form is tried first, so that the country's way of writing dates can't misread
    // it.
    if (auto moment = DateTime::Parse(text)) return moment;
    // Earlier versions wrote dates as the device does.
    auto moment = ParseLocalDate(text, _device->Country());
    if (!moment && !text.empty()) Log::Warning("Failed To Parse ID: {}", key);
    return moment;
}

void LocalSettingsUtility::SaveDate(std::string_view key, DateTime moment) { _settings->SetText(key, moment.ToText()); }

// ---- The first steps

bool LocalSettingsUtility::IsAgreeWithTermOfService() const { return !_settings->GetText(TermsOfService).empty(); }
// An empty value counts as no agreement, since `IsAgreeWithTermOfService` just looks for some
// text.
void LocalSettingsUtility::SaveTermOfService(std::string value) {
    _settings->SetText(TermsOfService, std::move(value));
}
void LocalSettingsUtility::ResetTermsOfService() { _settings->Delete(TermsOfService); }

int LocalSettingsUtility::InteractiveTutorialCompletedCount() const { return _settings->GetInt(Tutorial); }
void LocalSettingsUtility::SaveTutorial(int saveId) { _settings->SetInt(Tutorial, saveId); }
// True from 8 on, so the 11 that `AutoClearInteractiveTutorial` stores counts as free play too.
bool LocalSettingsUtility::IsMarkedInFreePlay() const { return InteractiveTutorialCompletedCount() > 7; }
void LocalSettingsUtility::AutoClearInteractiveTutorial() { SaveTutorial(11); }

bool LocalSettingsUtility::IsHiddenTutorialAlreadyTriggered() const { return _settings->GetInt(HiddenTutorial) == 1; }
void LocalSettingsUtility::SaveHiddenTutorial() { _settings->SetInt(HiddenTutorial, 1); }
bool LocalSettingsUtility::IsFtueZeroFinished() const { return _settings->GetInt(FtueZero) == 1; }
void LocalSettingsUtility::SaveFtueZeroFinishedFlag() { _settings->SetInt(FtueZero, 1); }
bool LocalSettingsUtility::IsAppUsingNewTutorialData() const { return _settings->GetInt(NewTutorialData) == 1; }
void LocalSettingsUtility::MarkIDUsingNewTutorialData() { _settings->SetInt(NewTutorialData, 1); }
void LocalSettingsUtility::DeleteMarkNewTutorialData() { _settings->Delete(NewTutorialData); }

// ---- Special offers

DateTime LocalSettingsUtility::GetSpecialOfferDate(const std::string& offerId) const {
    return LoadDate(OfferDate + offerId).value_or(DateTime());
}
void LocalSettingsUtility::SaveSpecialOfferDate(const std::string& offerId, DateTime firstShown) {
    // Keeps the first date: later calls find the key and change nothing.
    if (!_settings->Has(OfferDate + offerId)) SaveDate(OfferDate + offerId, firstShown);
}
bool LocalSettingsUtility::IsSpecialOfferRevealed(const std::string& offerId) const {
    return _settings->GetText(OfferReveal + offerId) == offerId;
}
void LocalSettingsUtility::SaveSpecialOfferReveal(const std::string& offerId) {
    _settings->SetText(OfferReveal + offerId, offerId);
}
int LocalSettingsUtility::GetSpecialOfferOpenTimes(const std::string& offerId) const {
    return _settings->GetInt(OfferOpened + offerId);
}
void LocalSettingsUtility::SaveSpecialOfferOpenTimes(const std::string& offerId) {
    _settings->SetInt(OfferOpened + offerId, GetSpecialOfferOpenTimes(offerId) + 1);
}

// ---- What has been read

bool LocalSettingsUtility::IsDisplayNews() const {
    auto readOn = LoadDate(NewsDate);
    // The saved moment is local midnight of the day of reading, so 28 hours later is 04:00 on the
    // next day. Without a date the news count as unread.
    return !readOn || _clock->UtcNow() - *readOn >= TimeSpan::FromHours(28);
}
void LocalSettingsUtility::MarkNewsAsReadToday() {
    DateTime now = _clock->UtcNow();
    // UTC now less the local time of day gives local midnight in UTC. At seven hours ahead, 15:00
    // local is 08:00 UTC, and 15 hours before that is 17:00 UTC of the day before.
    SaveDate(NewsDate, now - _clock->LocalNow().TimeOfDay());
}

bool LocalSettingsUtility::IsChronicleRead(const Shared::ChronicleDataModel& chronicle) const {
    std::string id = ToLower(chronicle.ChronicleId), day = HighlightDayOf(chronicle);
    for (const std::string& item : LoadList(Chronicles)) {
        // An entry is the id, an underscore and the day. The id may have underscores of its own,
        // so the split is at the last one: "c_1_" plus a day gives the id "c_1".
        size_t line = item.rfind('_');
        if (line == item.npos || ToLower(item.substr(0, line)) != id) continue;
        auto readFor = ParseLocalDate(item.substr(line + 1), _device->Country());
        // A day that can't be read counts as none, which matches a chronicle without dates.
        // Another day doesn't end the search, since entries for earlier highlights stay in the
        // list.
        if ((readFor ? DayOf(*readFor) : std::string()) == day) return true;
    }
    return false;
}
void LocalSettingsUtility::SaveChronicleAsRead(const Shared::ChronicleDataModel& chronicle) {
    SaveIntoList(Chronicles, chronicle.ChronicleId + "_" + HighlightDayOf(chronicle));
}

bool LocalSettingsUtility::IsGiftAlreadySeen(std::string_view giftId) const {
    auto items = LoadList(Gifts);
    // Ignores case, unlike the check for duplicates in `SaveIntoList`, so an id stored in another
    // case is still found.
    return std::any_of(
        items.begin(), items.end(), [&](const std::string& item) { return ToLower(item) == ToLower(giftId); });
}
void LocalSettingsUtility::SaveGiftAsSeen(std::string giftId) { SaveIntoList(Gifts, std::move(giftId)); }

}  // namespace ZVK
