#include "data/errands/ErrandDataManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/requests/QuestRequests.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/StartupSignals.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

void ErrandDataManager::Initialize() {
    _signalManager->SubscribeOnce<InitialLoadDoneSignal>(this, &ErrandDataManager::Init, Retroactive);
}

void ErrandDataManager::Init() {
    RequestNewErrandUpdate();
    _requestManager->GetLevelUpRequirementRequest(On([this](std::shared_ptr<GetLevelUpRequirementResponse> reply) {
        if (!reply->IsSuccess) return;
        _levelUpRequirements = reply->Requirements;
        _signalManager->Fire(ErrandLevelCostLoadedSignal());
    }));
    _requestManager->GetAvailability(On([this](std::shared_ptr<GetErrandAvailabilityRespsonse> reply) {
        if (!reply->IsSuccess) return;
        _availabilities = reply->Availabilities;
        _signalManager->Fire(ErrandAvailabilityLoadedSignal());
    }));
}

void ErrandDataManager::ReloadData() {
    OnNewErrandUpdateSuccess.Clear();
    OnNewErrandUpdateFailed.Clear();
    _availableErrands.clear();
    if (!_requestManager->GetErrand.IsRequesting()) RequestNewErrandUpdate();
}

void ErrandDataManager::RequestNewErrandUpdate() {
    const std::string& id = _player->PlayerId();
    _requestManager->GetErrand({id}, On([this, id](std::shared_ptr<GetErrandResponse> reply) {
        if (id != _player->PlayerId()) return RequestNewErrandUpdate();  // he has begun anew meanwhile
        if (!reply->IsSuccess) return OnNewErrandUpdateFailed();
        _availableErrands = reply->Errands;
        _cameAt = _clock->AnsweredAt();
        OnNewErrandUpdateSuccess();
    }));
}

bool ErrandDataManager::IsOutdated() const { return IsDailyReset(_cameAt, _clock->UtcNow()); }

void ErrandDataManager::ReplaceUnstarted(const std::vector<std::shared_ptr<ErrandDataModel>>& fresh) {
    std::erase_if(_availableErrands, [this](const auto& errand) { return !GetErrandPerformed(errand->ErrandId); });
    for (const auto& errand : fresh)
        if (!GetErrandPerformed(errand->ErrandId)) _availableErrands.push_back(errand);
    // As a client that asks for the board anew shows them.
    std::ranges::stable_sort(_availableErrands, {}, [&fresh](const auto& errand) {
        return std::ranges::find(fresh, errand->ErrandId, &ErrandDataModel::ErrandId) - fresh.begin();
    });
}

std::shared_ptr<ErrandPerformed> ErrandDataManager::GetErrandPerformed(std::string_view errandId) const {
    const auto& performed = _player->Player().Errand.Errands;
    auto found = std::ranges::find(performed, errandId, &ErrandPerformed::ErrandId);
    return found == performed.end() ? nullptr : *found;
}

std::shared_ptr<ErrandDataModel> ErrandDataManager::GetAvailableErrand(std::string_view errandId) const {
    auto found = std::ranges::find(_availableErrands, errandId, &ErrandDataModel::ErrandId);
    return found == _availableErrands.end() ? nullptr : *found;
}

const ErrandLevelUpRequirement* ErrandDataManager::GetErrandLevelupRequirement(int level) const {
    for (int wanted : {level, static_cast<int>(_availabilities.size())})
        for (const ErrandLevelUpRequirement& row : _levelUpRequirements)
            if (row.Level == wanted) return &row;
    return nullptr;
}

std::vector<std::shared_ptr<ErrandDataModel>> ErrandDataManager::GetClaimAbleErrands() const {
    std::vector<std::shared_ptr<ErrandDataModel>> claimable;
    for (const auto& errand : _availableErrands)
        if (auto performed = GetErrandPerformed(errand->ErrandId);
            performed && performed->Complete && !performed->Claimed)
            claimable.push_back(errand);
    return claimable;
}

int ErrandDataManager::GetOnGoingErrands() const {
    return static_cast<int>(std::ranges::count_if(_player->Player().Errand.Errands,
        [this](const auto& errand) { return GetAvailableErrand(errand->ErrandId) != nullptr; }));
}

}  // namespace ZVK
