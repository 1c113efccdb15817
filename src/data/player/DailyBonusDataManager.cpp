#include "data/player/DailyBonusDataManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/SystemRequests.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/RecordRules.h"
#include "foundation/StartupSignals.h"

namespace ZVK {

using Shared::DailyLoginDataModel;

void DailyBonusDataManager::Initialize() {
    _signalManager->SubscribeOnce<InitialLoadDoneSignal>(this, &DailyBonusDataManager::Init, Retroactive);
}

void DailyBonusDataManager::Init() {
    _requestManager->Get(On([this](std::shared_ptr<GetDailyLoginResponse> reply) {
        if (!reply->IsSuccess) return;
        _table = reply->DailyLoginData;
        _signalManager->Fire(DailyLoginLoadedSignal());
    }));
}

void DailyBonusDataManager::ReloadData() {
    _signalManager->RemoveHistory<DailyLoginLoadedSignal>();
    Init();
}

int DailyBonusDataManager::LoginDay() const { return _player->Player().LoginStatus.Day; }

bool DailyBonusDataManager::PlayerhasClaimedThisDay() const {
    return LoginDay() >= 2 && !IsDailyReset(_player->Player().LoginStatus.LastCheck, _clock->UtcNow());
}

bool DailyBonusDataManager::HasPlayerDoneChapter0() const {
    return _playerProgress->Place() >= CampaignPlaces::ChapterOne;
}

std::vector<DailyLoginDataModel> DailyBonusDataManager::GetDailyLoginData(int startDay, int endDay) const {
    std::vector<DailyLoginDataModel> days;
    for (int day = startDay; day <= endDay; ++day) {
        const DailyLoginDataModel* row = GetDailyLogin(_table, day);
        if (!row) continue;
        days.push_back(*row);
        days.back().Day = day;
    }
    return days;
}

std::vector<DailyLoginDataModel> DailyBonusDataManager::GetWeeklyLoginData(int currentDay) const {
    int start = currentDay - (currentDay - 1) % 7;
    return GetDailyLoginData(start, start + 6);
}

void DailyBonusDataManager::ClaimDailyLoginBonus(Callback<> onSuccess, Callback<> onFailed) {
    _playerProgress->AcceptDailyRequest(On([onSuccess, onFailed](std::shared_ptr<AcceptDailyRewardResponse> reply) {
        if (reply->IsSuccess)
            onSuccess();
        else if (!HasPopupOfItsOwn(*reply))  // or the player knows
            onFailed();
    }));
}

}  // namespace ZVK
