#include "data/quests/QuestDataManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerTasks.h"
#include "data/requests/QuestRequests.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "records/CampaignPlace.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

void QuestDataManager::Initialize() {
    _signalManager->SubscribeOnce<MasterDataVersionCheckedSignal>(this, [this] { Init(); }, Retroactive);
    _signalManager->Subscribe<EventDataUpdatedSignal>(this, [this](const EventDataUpdatedSignal& update) {
        std::erase_if(_quests, [&](const auto& quest) {
            auto ofEvent = dynamic_cast<const EventQuestDataModel*>(quest.get());
            return ofEvent && std::ranges::none_of(
                                  update.Events, [&](const auto& event) { return event->EventId == ofEvent->EventId; });
        });
    });
}

void QuestDataManager::Init(Callback<const BaseResponse&> done) {
    _requestManager->GetAll(On([this, done](std::shared_ptr<GetQuestResponse> reply) {
        if (reply->IsSuccess) {
            _quests = reply->Quests;
            _signalManager->Fire(LoadQuestDataDoneSignal());
        }
        done(*reply);
    }));
}

const QuestDataModel* QuestDataManager::GetQuest(std::string_view questId) const {
    auto found = std::ranges::find(_quests, questId, &QuestDataModel::QuestId);
    return found == _quests.end() ? nullptr : found->get();
}

const QuestDataModel* QuestDataManager::GetQuestByName(std::string_view part) const {
    auto found = std::ranges::find_if(_quests, [&](const auto& quest) { return quest->Name.find(part) != part.npos; });
    return found == _quests.end() ? nullptr : found->get();
}

const EventQuestDataModel* QuestDataManager::GetEventQuest(std::string_view eventId) const {
    for (const auto& quest : _quests)
        if (auto found = dynamic_cast<const EventQuestDataModel*>(quest.get()); found && found->EventId == eventId)
            return found;
    return nullptr;
}

bool QuestDataManager::HasFinishQuest(const QuestDataModel* quest) const {
    return quest && std::ranges::all_of(quest->Rewards, [&](const QuestReward& chest) {
        return _playerTasks->IsCollected(quest->QuestId, chest.Point);
    });
}

int QuestDataManager::QuestNotificationCount(const QuestDataModel& quest) const {
    auto tasks = std::ranges::count_if(
        quest.Items, [&](const auto& task) { return _playerTasks->CouldClaimQuestItem(quest, *task); });
    auto chests = std::ranges::count_if(
        quest.Rewards, [&](const QuestReward& chest) { return _playerTasks->CouldClaimReward(quest, chest.Point); });
    return static_cast<int>(tasks + chests);
}

void QuestDataManager::CheckQuestNotif(Callback<Dictionary<std::string, int>> done) {
    _playerTasks->UpdateQuestStatus(On([this, done](std::shared_ptr<GetPlayerQuestStatusResponse> reply) {
        Dictionary<std::string, int> counts;
        for (const auto& quest : _quests)
            counts[quest->QuestId] = reply->IsSuccess ? QuestNotificationCount(*quest) : 0;
        done(counts);
    }),
        Loading::Quiet);
}

DateTime QuestDataManager::BeginnerQuestLastDay() const {
    return ToZVKResetTime(_player->Player().StartDay) + TimeSpan::FromDays(21);
}

bool QuestDataManager::IsOnBeginnerQuest() const {
    const PlayerCampaign& campaign = _player->Player().Campaign;
    if (CampaignPlace{campaign.ChapterId, campaign.SegmentId} < CampaignPlaces::MenuLessons) return false;
    return _clock->UtcNow() < BeginnerQuestLastDay();
}

}  // namespace ZVK
