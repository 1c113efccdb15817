#pragma once

#include "server/Call.h"

#include <typeinfo>

namespace Server {

using TaskFilter = std::function<bool(const Shared::QuestItem& task)>;
void CountTasks(const Call& call, Shared::PlayerDataModel& player, const TaskFilter& isMeant, int32_t times);
// The same for the quests that all players fill together.
void CountForCommunity(
    const Call& call, const Shared::PlayerDataModel& player, const TaskFilter& isMeant, int32_t times);

// The player did what these tasks count: Did<WinCampaignQuestItem>(call, player). Tasks of derived classes have
// conditions of their own and don't count along.
template <class Task>
void Did(const Call& call, Shared::PlayerDataModel& player, int32_t times = 1,
    const std::function<bool(const Task& task)>& isMeant = nullptr) {
    CountTasks(
        call, player,
        [&](const Shared::QuestItem& task) {
            return typeid(task) == typeid(Task) && (!isMeant || isMeant(static_cast<const Task&>(task)));
        },
        times);
}

}  // namespace Server
