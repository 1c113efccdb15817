#include "data/player/PlayerMemory.h"

#include "data/requests/SystemRequests.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Settings.h"
#include "foundation/NotificationSignals.h"
#include "simulation/Slots.h"

namespace ZVK {

namespace {

constexpr const char* SettingKey = "setting_list";
constexpr const char* LastWonParty = "LastWonCampaignZivi_";
constexpr const char* LastStoryParty = "LastStoryZivi_";

std::string_view PartyPrefix(Battle::BattleType type) {
    using enum Battle::BattleType;
    switch (type) {
        case Campaign:
        case Chronicle: return "CampaignZivi_";
        case Arena: return "Arena_";
        case Labyrinth: return "LabyrinthZivi_";
        case Tower: return "TowerZivi_";
        default: return {};
    }
}

std::string PartyKey(std::string_view prefix, int slot) { return Format("{}{:03}", prefix, slot); }

}  // namespace

bool ListSetting::Wants(NotificationType type) const {
    switch (type) {
        case NotificationType::OfflineIncomeRewards: return NotifOfflineIncomeRewardsSetting;
        case NotificationType::Errand: return NotifErrandSetting;
        case NotificationType::Labyrinth: return NotifLabyrinthSetting;
        case NotificationType::FightClub: return NotifFightClubSetting;
        case NotificationType::EventAnnouncement: return NotifEventAnnouncementSetting;
    }
    return false;
}

void PlayerMemory::Load() {
    if (auto stored = ReadJson<ListSetting>(_settings->GetText(SettingKey)))
        Setting = *stored;
    else
        Setting.LanguageSetting = _localization->CurrentLanguage();  // the device's, until the player chooses
    _requests->GetSupportInfo(On([this](std::shared_ptr<SupportInfoResponse> reply) {
        if (!reply->IsSuccess) return;
        FAQ = reply->FAQ;
        if (reply->TermOfservice) TermOfservice = *reply->TermOfservice;
    }));
    _signalManager->Fire(PlayerSettingLoadedSignal(Setting.LanguageSetting));
}

void PlayerMemory::SaveSetting() {
    using enum NotificationType;
    for (NotificationType type : {OfflineIncomeRewards, Errand, Labyrinth, FightClub, EventAnnouncement})
        if (!Setting.Wants(type)) _signalManager->Fire(CancelScheduledNotificationsByTypeSignal(type));
    _signalManager->Fire(UpdateScheduledNotificationSignal());
    _settings->SetText(SettingKey, WriteJson(Setting));
    _settings->Flush();
}

// ---- Parties

void PlayerMemory::SaveParty(std::string_view prefix, const Ids& rosterIds) {
    if (prefix.empty() || rosterIds.empty()) return;
    for (int slot : Battle::PlayerSide) {
        auto at = static_cast<size_t>(slot);
        _settings->SetText(PartyKey(prefix, slot), at < rosterIds.size() ? rosterIds[at] : "");
    }
}

PlayerMemory::Ids PlayerMemory::LoadParty(std::string_view prefix) const {
    Ids party;
    for (int slot : Battle::PlayerSide) party.push_back(_settings->GetText(PartyKey(prefix, slot)));
    return party;
}

void PlayerMemory::SetPartyMember(Battle::BattleType type, const Ids& rosterIds) {
    if (rosterIds.empty()) return;
    std::string_view prefix = PartyPrefix(type);
    if (_guestParty && _guestParty->Prefix == prefix)
        BeginGuestParty(type, rosterIds);
    else
        SaveParty(prefix, rosterIds);
}

PlayerMemory::Ids PlayerMemory::GetPartyMember(Battle::BattleType type) const {
    std::string_view prefix = PartyPrefix(type);
    if (prefix.empty()) return {};
    return _guestParty && _guestParty->Prefix == prefix ? _guestParty->RosterIds : LoadParty(prefix);
}

void PlayerMemory::BeginGuestParty(Battle::BattleType type, Ids rosterIds) {
    rosterIds.resize(Battle::SideSize);
    _guestParty = {PartyPrefix(type), std::move(rosterIds)};
}

void PlayerMemory::SetLastWonCampaignParty(const Ids& rosterIds) { SaveParty(LastWonParty, rosterIds); }
PlayerMemory::Ids PlayerMemory::GetLastWonCampaignParty() const { return LoadParty(LastWonParty); }
void PlayerMemory::SetLastStoryParty(const Ids& rosterIds) { SaveParty(LastStoryParty, rosterIds); }
PlayerMemory::Ids PlayerMemory::GetLastStoryParty() const { return LoadParty(LastStoryParty); }

void PlayerMemory::Replace(const Ids& gone, const std::string& rosterId) {
    using enum Battle::BattleType;
    for (std::string_view prefix : {PartyPrefix(Campaign), PartyPrefix(Arena), PartyPrefix(Labyrinth),
             PartyPrefix(Tower), std::string_view(LastWonParty)}) {
        Ids party = LoadParty(prefix);
        auto place = std::ranges::find_first_of(party, gone);
        if (place == party.end()) continue;
        *place = rosterId;
        SaveParty(prefix, party);
    }
}

// ---- What was seen

void PlayerMemory::EnterDungeon(const std::string& eventId) {
    _settings->SetText("EnteredDungeonEventId_" + eventId, eventId);
}

bool PlayerMemory::HasEnteredDungeon(const std::string& eventId) const {
    return _settings->Has("EnteredDungeonEventId_" + eventId);
}

void PlayerMemory::SetLastTrackedInventoryNotificationCount(int count) { _settings->SetInt("InvNotifCount", count); }
int PlayerMemory::GetLastTrackedInventoryNotificationCount() const { return _settings->GetInt("InvNotifCount"); }

}  // namespace ZVK
