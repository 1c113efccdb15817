#pragma once

#include "foundation/LocalizationManager.h"
#include "records/Notifications.h"
#include "records/System.h"
#include "simulation/BattleConfirmResult.h"

namespace Engine {
class Settings;
}

namespace ZVK {

struct SettingRequestManager;

// What the player has chosen in the settings, kept under "setting_list". The volumes are the audio manager's.
struct ListSetting {
    float BgmVolumeSetting = 0, SfxVolumeSetting = 0, VoiceVolumeSetting = 0;
    Language LanguageSetting = Language::EN;
    bool NotifOfflineIncomeRewardsSetting = true, NotifErrandSetting = true, NotifLabyrinthSetting = true,
         NotifFightClubSetting = true, NotifEventAnnouncementSetting = true, PowerSavingSetting = false,
         IllustAsIconSetting = true, FasterBattleSetting = false;
    RECORD(ListSetting, BgmVolumeSetting, SfxVolumeSetting, VoiceVolumeSetting, LanguageSetting,
        NotifOfflineIncomeRewardsSetting, NotifErrandSetting, NotifLabyrinthSetting, NotifFightClubSetting,
        NotifEventAnnouncementSetting, PowerSavingSetting, IllustAsIconSetting, FasterBattleSetting)
    bool Wants(NotificationType type) const;
};

// What this device remembers for the player: settings, parties, and what he has seen.
class PlayerMemory : public Service {
public:
    using Ids = std::vector<std::string>;

    void Load();
    ListSetting Setting;  // changes hold at once; `SaveSetting` keeps them
    void SaveSetting();
    std::vector<std::shared_ptr<Shared::FAQModel>> FAQ;
    Shared::TermOfServiceModel TermOfservice;

    // Six roster ids, empty for an empty slot. Only some kinds of battle remember their party.
    void SetPartyMember(Battle::BattleType type, const Ids& rosterIds);
    Ids GetPartyMember(Battle::BattleType type) const;
    // While a battle has guests, the party of its kind lives in memory only: what is stored stays as it was.
    void BeginGuestParty(Battle::BattleType type, Ids rosterIds);
    void EndGuestParty() { _guestParty.reset(); }
    void SetLastWonCampaignParty(const Ids& rosterIds);
    Ids GetLastWonCampaignParty() const;
    // Who was placed last for a battle of a story, with their guests.
    void SetLastStoryParty(const Ids& rosterIds);
    Ids GetLastStoryParty() const;
    // In each party the hero takes the first place that one of those had.
    void Replace(const Ids& gone, const std::string& rosterId);

    void EnterDungeon(const std::string& eventId);
    bool HasEnteredDungeon(const std::string& eventId) const;
    void SetLastTrackedInventoryNotificationCount(int count);
    int GetLastTrackedInventoryNotificationCount() const;
    bool HasUncheckedInventoryNotification = true;

private:
    void SaveParty(std::string_view prefix, const Ids& rosterIds);
    Ids LoadParty(std::string_view prefix) const;
    struct GuestParty {
        std::string_view Prefix;
        Ids RosterIds;
    };

    Inject<SettingRequestManager> _requests;
    Inject<Settings> _settings;
    Inject<SignalManager> _signalManager;
    Inject<LocalizationManager> _localization;
    std::optional<GuestParty> _guestParty;
};

}  // namespace ZVK
