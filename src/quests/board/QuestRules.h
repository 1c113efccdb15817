#pragma once

#include "records/Quests.h"

// How tasks and milestones are listed.

namespace ZVK {

class PlayerTasks;

using QuestTasks = std::vector<std::shared_ptr<Shared::QuestItem>>;
using Milestones = std::vector<std::shared_ptr<Shared::MilestoneItem>>;

// What can be claimed stands on top, the last of the quest's list first; what was claimed goes to the end.
QuestTasks WithClaimsOnTop(const Shared::QuestDataModel& quest, const PlayerTasks& done);
// As events list them: by their order, within what can be claimed, what is under way, and what was claimed.
QuestTasks InEventOrder(const Shared::QuestDataModel& quest, const PlayerTasks& done);
int CountClaims(const Shared::QuestDataModel& quest, const PlayerTasks& done);  // of tasks, without chests

bool CanBeClaimed(const Shared::MilestoneItem& milestone);
// What they bring together, each currency in one sum.
std::vector<std::shared_ptr<Shared::RewardItem>> RewardsOf(const Milestones& milestones);
// Those that are reached come first.
Milestones InOrder(Milestones milestones);

}  // namespace ZVK
