#include "quests/board/QuestRules.h"

#include "data/player/PlayerTasks.h"
#include "foundation/RewardSum.h"

#include <algorithm>
#include <tuple>

namespace ZVK {

QuestTasks WithClaimsOnTop(const Shared::QuestDataModel& quest, const PlayerTasks& done) {
    QuestTasks tasks = quest.Items;
    auto running =
        std::ranges::stable_partition(tasks, [&](const auto& task) { return done.CouldClaimQuestItem(quest, *task); });
    std::ranges::reverse(tasks.begin(), running.begin());
    std::ranges::stable_partition(running, [&](const auto& task) { return !done.IsQuestItemClaimed(quest, *task); });
    return tasks;
}

QuestTasks InEventOrder(const Shared::QuestDataModel& quest, const PlayerTasks& done) {
    QuestTasks tasks = quest.Items;
    std::ranges::stable_sort(tasks, {}, [&](const auto& task) {
        return std::tuple(done.IsQuestItemClaimed(quest, *task), !done.CouldClaimQuestItem(quest, *task), task->Order);
    });
    return tasks;
}

int CountClaims(const Shared::QuestDataModel& quest, const PlayerTasks& done) {
    return static_cast<int>(
        std::ranges::count_if(quest.Items, [&](const auto& task) { return done.CouldClaimQuestItem(quest, *task); }));
}

namespace {

bool IsReached(const Shared::MilestoneItem& milestone) { return milestone.Achieved >= milestone.Amount; }

}  // namespace

bool CanBeClaimed(const Shared::MilestoneItem& milestone) { return IsReached(milestone) && !milestone.IsClaimed; }

std::vector<std::shared_ptr<Shared::RewardItem>> RewardsOf(const Milestones& milestones) {
    std::vector<std::shared_ptr<Shared::RewardItem>> all;
    for (const auto& milestone : milestones) AddUp(all, milestone->Reward.Rewards);
    return all;
}

Milestones InOrder(Milestones milestones) {
    std::ranges::stable_partition(milestones, [](const auto& milestone) { return IsReached(*milestone); });
    return milestones;
}

}  // namespace ZVK
