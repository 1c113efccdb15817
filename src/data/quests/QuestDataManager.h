#pragma once

#include "foundation/SignalManager.h"
#include "records/Events.h"
#include "records/Quests.h"

namespace ZVK::HttpRequest {
struct BaseResponse;
}

namespace ZVK {

class GameClock;
class PlayerDataManager;
class PlayerTasks;
struct QuestRequestManager;

struct LoadQuestDataDoneSignal : ISignal {};
struct EventDataUpdatedSignal : ISignal {
    explicit EventDataUpdatedSignal(std::vector<std::shared_ptr<Shared::EventDataModel>> events)
        : Events(std::move(events)) {}
    std::vector<std::shared_ptr<Shared::EventDataModel>> Events;
};

// The quests that there are. How far the player is with them belongs to the player's state.
class QuestDataManager : public Service, public IInitializable {
public:
    void Initialize() override;
    // Asks for all quests. `done` runs with the answer, also with a refusal.
    void Init(Callback<const HttpRequest::BaseResponse&> done = {});
    const std::vector<std::shared_ptr<Shared::QuestDataModel>>& Quests() const { return _quests; }

    // Null when there is none.
    const Shared::QuestDataModel* GetQuest(std::string_view questId) const;
    const Shared::QuestDataModel* GetQuestByName(std::string_view part) const;  // such as "Daily"
    const Shared::EventQuestDataModel* GetEventQuest(std::string_view eventId) const;

    // All chests are open.
    bool HasFinishQuest(const Shared::QuestDataModel* quest) const;
    // Tasks and chests that wait to be claimed.
    int QuestNotificationCount(const Shared::QuestDataModel& quest) const;
    // By quest, after asking how far the player is; all 0 when the server doesn't say.
    void CheckQuestNotif(Callback<Dictionary<std::string, int>> done);

    // The quests of the first three weeks.
    bool IsOnBeginnerQuest() const;
    DateTime BeginnerQuestLastDay() const;

private:
    Inject<SignalManager> _signalManager;
    Inject<QuestRequestManager> _requestManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerTasks> _playerTasks;
    Inject<GameClock> _clock;
    std::vector<std::shared_ptr<Shared::QuestDataModel>> _quests;
};

}  // namespace ZVK
