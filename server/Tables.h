#pragma once

#include "records/Campaign.h"
#include "records/CampaignPlace.h"
#include "records/DailyLogin.h"
#include "records/Dungeons.h"
#include "records/Errands.h"
#include "records/Events.h"
#include "records/Friends.h"
#include "records/Items.h"
#include "records/Labyrinth.h"
#include "records/Mails.h"
#include "records/Mudras.h"
#include "records/Player.h"
#include "records/Quests.h"
#include "records/SpecialOffers.h"
#include "records/Summoning.h"
#include "records/SystemMessages.h"
#include "records/Teams.h"
#include "records/TrialStore.h"
#include "server/FightClubRecords.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Server {

// Where in the campaign a player stands, and what place a record names.
inline ZVK::CampaignPlace PlaceOf(const ZVK::Shared::PlayerCampaign& campaign) {
    return {campaign.ChapterId, campaign.SegmentId};
}
ZVK::CampaignPlace PlaceOf(const auto& record) {
    return ZVK::ReadCampaignPlace(record.ChapterId, record.SegmentId).value();
}

namespace Shared = ZVK::Shared;

// What belongs to no table.
struct ServerSettings {
    int32_t ClientVersion = 1, MinimumClientVersion = 1, ServerVersion = 2;
    std::string ServerVersionCode;
    std::string ClientSalt;       // that clients mix into their version
    int32_t RatingAfterDays = 2;  // of play, when a player is asked for his opinion
    int32_t LendingHours = 8;     // for which heroes are lent, in both directions
    Shared::RewardDataModel LendingReward;
    // When the server is worked on, and refuses everybody. Without minutes that is never.
    Engine::DateTime MaintenanceAt;
    int32_t MaintenanceMinutes = 0;
    Engine::Dictionary<std::string, std::string> RemoteConfig;
    RECORD(ServerSettings, ClientVersion, MinimumClientVersion, ServerVersion, ServerVersionCode, ClientSalt,
        RatingAfterDays, LendingHours, LendingReward, MaintenanceAt, MaintenanceMinutes, RemoteConfig)

    std::string SaltedClientVersion() const;
    Engine::DateTime MaintenanceEnd() const {
        return MaintenanceAt + Engine::TimeSpan::FromMinutes(MaintenanceMinutes);
    }
    bool IsInMaintenance(Engine::DateTime now) const { return now >= MaintenanceAt && now < MaintenanceEnd(); }
};

struct StoreSettings {
    std::vector<int32_t> ResetCosts;  // in gems, for each time on one day; the last one stays
    std::vector<float> DiscountRates;
    Shared::StoreRule Rule;
    RECORD(StoreSettings, ResetCosts, DiscountRates, Rule)
};

// The heroes with whom a segment of the campaign is fought.
struct SegmentTeam {
    std::string ChapterId, SegmentId;
    std::shared_ptr<Shared::TeamPresetDataModel> Team;
    RECORD(SegmentTeam, ChapterId, SegmentId, Team)
};

// Somebody else who plays on this server, as far as others see. A lone player finds, befriends and blocks these.
struct Inhabitant : Shared::IPlayerFriendData {
    double HoursAway = 0;  // since the last login
    // Minutes after a player began, or asked to be friends. Without them it never happens.
    std::optional<int32_t> AsksAfter, AnswersAfter;
    ClubTeam Guard;                  // in the fight club
    std::vector<std::string> Lends;  // to friends: the roster ids of some who stand guard
    RECORD_OF(Inhabitant, Shared::IPlayerFriendData, HoursAway, AsksAfter, AnswersAfter, Guard, Lends)
};

// A mail for whoever types its code.
struct CodedMail {
    std::string Code;
    std::shared_ptr<Shared::MailDataModel> Mail;
    RECORD(CodedMail, Code, Mail)
};

// The static tables of the game, from the files under assets/server. The version of a table is the digest of its rows.
struct Tables {
    template <class T>
    using Rows = std::vector<std::shared_ptr<T>>;

    explicit Tables(const std::string& folder);

    Rows<Shared::HeroDataModel> Heroes;
    Rows<Shared::HeroVisualDataModel> HeroVisuals;
    std::map<std::string, std::string> HeroFaces;  // as players wear them, by the hero's id
    Rows<Shared::ItemDataModel> Items;
    Rows<Shared::EquipmentSetDataModel> EquipmentSets;
    Rows<Shared::ChapterDataModel> Chapters;
    std::vector<SegmentTeam> Teams;
    Rows<Shared::ChronicleDataModel> Chronicles;
    Rows<Shared::CostDataModel> Costs;
    Rows<Shared::DailyLoginDataModel> DailyRewards;
    Rows<Shared::AltarRewardDataModel> AltarRewards;
    Rows<Shared::BlacksmithModel> Blacksmith;
    std::vector<Shared::ErrandAvailability> ErrandAvailability;
    std::vector<Shared::ErrandLevelUpRequirement> ErrandLevels;
    Rows<Shared::ErrandDataModel> Errands;
    Rows<Shared::QuestDataModel> Quests;
    Rows<Shared::MilestoneItem> Milestones;
    Rows<Shared::EventDataModel> Events;
    Rows<Shared::CommunityQuestEvent> CommunityQuests;
    Rows<Shared::TowerModel> Tower;                       // its floors, from below
    Rows<Shared::LabyrinthRewardModel> LabyrinthRewards;  // for the floors' doors by their kind
    Rows<Shared::DungeonDataModel> Dungeons;
    Rows<Shared::DungeonEvent> DungeonEvents;
    Rows<Shared::AutoMailDataModel> Mails;
    Rows<Inhabitant> Inhabitants;
    Rows<Shared::FightClubArenaDataModel> Arenas;
    Rows<Shared::FightClubTierDataModel> Tiers;
    std::vector<ClubBot> ClubBots;
    std::vector<CodedMail> RedeemCodes;
    StoreSettings Store;
    std::vector<ZVK::HttpRequest::TrialProduct> Products;
    Rows<Shared::PremiumStoreDataModel> PremiumStores;
    Rows<Shared::SkinStoreDataModel> SkinStores;
    Rows<Shared::SpecialOfferDataModel> SpecialOffers;
    Rows<Shared::SpecialOfferSessionDataModel> OfferSessions;  // when they are made
    Rows<Shared::EventStoreBase> EventStores;
    Rows<Shared::MudraDataModel> Mudras;
    Shared::MudraConditions MudraConditions;
    Rows<Shared::FusionDataModel> Fusions;
    Rows<Shared::SummonDataModel> Summons;
    Rows<Shared::PlayerLevelUpSettingModel> PlayerLevels;
    ZVK::HttpRequest::SupportInfoResponse Support;
    ServerSettings Settings;
    Shared::PlayerDataModel NewPlayer;  // what a player begins with
    // Lets new players begin at the main menu, after the first chapter and with the heroes that it brings.
    void SkipPrologue() { GoTo("1", "1"); }
    // The same for any segment: the heroes of the way are strong enough for it.
    void BeginAt(const std::string& chapterId, const std::string& segmentId);
    void GoTo(const std::string& chapterId, const std::string& segmentId);  // however strong they are

    std::map<std::string, std::string> Versions;  // by collection

    const Shared::ChapterDataModel* Chapter(const std::string& id) const;
    const Shared::SegmentDataModel* Segment(const std::string& chapterId, const std::string& segmentId) const;
    // Null for a segment that the player fights with heroes of his own.
    std::shared_ptr<Shared::TeamPresetDataModel> Team(const std::string& chapterId, const std::string& segmentId) const;
    // Leads on to the segment after the current one, in the next chapter after a chapter's last. The last of all stays
    // current.
    void CompleteSegment(Shared::PlayerCampaign& campaign) const;
    bool IsCompleted(const Shared::PlayerCampaign& campaign, const std::string& chapterId) const;
    static bool IsCompleted(
        const Shared::PlayerCampaign& campaign, const std::string& chapterId, const std::string& segmentId);
    const Shared::ItemDataModel* Item(const std::string& id) const;
    std::vector<std::string> EquipmentOf(const std::vector<int32_t>& rarities) const;  // item ids
    const Shared::HeroDataModel* Hero(const std::string& id) const;
    // By the level, or the rank, that is left. Null beyond the last.
    const Shared::CostDataModel* LevelUpCost(int32_t level) const;
    const Shared::CostDataModel* RankUpCost(int32_t rank) const;
};

}  // namespace Server
