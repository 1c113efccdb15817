#pragma once

#include "engine/Container.h"
#include "engine/DateTime.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {
class Clock;
class Device;
class Settings;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

namespace Shared {
struct ChronicleDataModel;
}  // namespace Shared

// What the client remembers on this device, whoever plays on it: flags and counters by name, and small lists of ids.
class LocalSettingsUtility : public Service {
public:
    // Lists of ids, which hold no commas. `SaveIntoList` says whether the item is new there.
    std::vector<std::string> LoadList(std::string_view key) const;
    void SaveList(std::string_view key, const std::vector<std::string>& items);
    bool SaveIntoList(std::string_view key, std::string item);

    // Nothing when there is no date, or one that can't be read.
    std::optional<DateTime> LoadDate(std::string_view key) const;
    // The same for keys under which earlier versions wrote UTC instead of the device's time.
    std::optional<DateTime> LoadUtcDate(std::string_view key) const;
    void SaveDate(std::string_view key, DateTime moment);

    bool IsAgreeWithTermOfService() const;
    void SaveTermOfService(std::string value);
    void ResetTermsOfService();

    // How many lessons are done.
    int InteractiveTutorialCompletedCount() const;
    void SaveTutorial(int saveId);
    bool IsMarkedInFreePlay() const;
    void AutoClearInteractiveTutorial();
    bool IsHiddenTutorialAlreadyTriggered() const;
    void SaveHiddenTutorial();
    bool IsFtueZeroFinished() const;
    void SaveFtueZeroFinishedFlag();
    bool IsAppUsingNewTutorialData() const;
    void MarkIDUsingNewTutorialData();
    void DeleteMarkNewTutorialData();

    // Special offers: when one was first shown, whether it was revealed, and how often its popup was opened.
    DateTime GetSpecialOfferDate(const std::string& offerId) const;  // 0 for one that wasn't shown
    void SaveSpecialOfferDate(const std::string& offerId, DateTime firstShown);
    bool IsSpecialOfferRevealed(const std::string& offerId) const;
    void SaveSpecialOfferReveal(const std::string& offerId);
    int GetSpecialOfferOpenTimes(const std::string& offerId) const;
    void SaveSpecialOfferOpenTimes(const std::string& offerId);

    // The news have a badge again from 04:00 on, the day after they were read.
    bool IsDisplayNews() const;
    void MarkNewsAsReadToday();

    // A chronicle is unread again when it is highlighted anew.
    bool IsChronicleRead(const Shared::ChronicleDataModel& chronicle) const;
    void SaveChronicleAsRead(const Shared::ChronicleDataModel& chronicle);
    bool IsGiftAlreadySeen(std::string_view giftId) const;
    void SaveGiftAsSeen(std::string giftId);

private:
    Inject<Settings> _settings;
    Inject<Clock> _clock;
    Inject<Device> _device;
};

}  // namespace ZVK
