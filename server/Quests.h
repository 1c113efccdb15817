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

// Called at a player's first request of a game day: daily tasks, and weekly ones on Mondays, begin again, the others
// learn what he had done before they were there, and deals that were bought in an earlier day, week or month may be
// bought anew.
void RenewQuests(Call& call, Shared::PlayerDataModel& player, Engine::DateTime lastDay);
void RenewErrands(Call& call, Shared::PlayerDataModel& player);
void RenewStores(Call& call, Shared::PlayerDataModel& player);

}  // namespace Server
