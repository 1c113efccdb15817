#include "records/Teams.h"

#include "records/Records.h"

namespace ZVK::Shared {

RECORD_TABLE(TeamRecords, TeamPresetFormationItem, TeamPresetSettingItem, UseStaticBattleSeed, DisallowOwnPlayerHero,
    TeamMemberItem, TeamPresetDataModel, TeamPresetChapterConnect)

}  // namespace ZVK::Shared
