#include "quests/board/QuestRules.h"

#include "data/player/PlayerDataManager.h"

#include <algorithm>
#include <tuple>

namespace ZVK {

QuestTasks WithClaimsOnTop(const Shared::QuestDataModel& quest, const PlayerDataManager& player) {
    QuestTasks tasks = quest.Items;
    auto running = std::ranges::stable_partition(tasks,
        [&](const auto& task) { return player.CouldClaimQuestItem(quest, *task); });
    std::ranges::reverse(tasks.begin(), running.begin());
    std::ranges::stable_partition(running, [&](const auto& task) { return !player.IsQuestItemClaimed(quest, *task); });
    return tasks;
}

QuestTasks InEventOrder(const Shared::QuestDataModel& quest, const PlayerDataManager& player) {
    QuestTasks tasks = quest.Items;
    std::ranges::stable_sort(tasks, {}, [&](const auto& task) {
        return std::tuple(player.IsQuestItemClaimed(quest, *task), !player.CouldClaimQuestItem(quest, *task),
            task->Order);
    });
    return tasks;
}

int CountClaims(const Shared::QuestDataModel& quest, const PlayerDataManager& player) {
    return static_cast<int>(std::ranges::count_if(quest.Items,
        [&](const auto& task) { return player.CouldClaimQuestItem(quest, *task); }));
}

namespace {

bool IsReached(const Shared::MilestoneItem& milestone) { return milestone.Achieved >= milestone.Amount; }

}  // namespace

bool CanBeClaimed(const Shared::MilestoneItem& milestone) { return IsReached(milestone) && !milestone.IsClaimed; }

Milestones InOrder(Milestones milestones) {
    std::ranges::stable_partition(milestones, [](const auto& milestone) { return IsReached(*milestone); });
    return milestones;
}

}  // namespace ZVK
