#include "records/Records.h"

#include "engine/Json.h"

namespace ZVK {

namespace Shared {
extern const Engine::RecordTable CampaignRecords, DailyLoginRecords, DungeonRecords, EmptyRecords, ErrandRecords,
    EventRecords, FightClubRecords, FormationRecords, FriendRecords, HeroRecords, HistoryRecords, ItemRecords,
    LabyrinthRecords, MailRecords, MudraRecords, PlayerRecords, QuestRecords, RewardRecords, SettingRecords,
    SkillRecords, SpecialOfferRecords, StoreRecords, SummoningRecords, SystemRecords, TeamRecords;
}
namespace HttpRequest {
extern const Engine::RecordTable AttachmentRecords;
}

std::span<const Engine::RecordTable* const> RecordTables() {
    using namespace Shared;
    static constexpr const Engine::RecordTable* tables[] = {
        &HttpRequest::AttachmentRecords,
        &CampaignRecords,
        &DailyLoginRecords,
        &DungeonRecords,
        &EmptyRecords,
        &ErrandRecords,
        &EventRecords,
        &FightClubRecords,
        &FormationRecords,
        &FriendRecords,
        &HeroRecords,
        &HistoryRecords,
        &ItemRecords,
        &LabyrinthRecords,
        &MailRecords,
        &MudraRecords,
        &PlayerRecords,
        &QuestRecords,
        &RewardRecords,
        &SettingRecords,
        &SkillRecords,
        &SpecialOfferRecords,
        &StoreRecords,
        &SummoningRecords,
        &SystemRecords,
        &TeamRecords,
    };
    return tables;
}

void AddRecords() {
    for (auto table : RecordTables()) Engine::AddRecords(*table);
}

}  // namespace ZVK
