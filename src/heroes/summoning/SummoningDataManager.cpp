#include "heroes/summoning/SummoningDataManager.h"

#include "data/heroes/BannerTimes.h"
#include "foundation/GameClock.h"
#include "foundation/PlayerSignals.h"
#include "hub/HubSignals.h"

namespace ZVK {

void SummoningDataManager::Initialize() {
    _signalManager->Subscribe<PlayerDataUpdatedSignal>(this, &SummoningDataManager::Reset);
    _signalManager->Subscribe<CheckSummonListSignal>(this, &SummoningDataManager::Reset);
    // Nobody answers what was asked for the player before.
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this] { _peeking.clear(); });
}

void SummoningDataManager::Reset() {
    _summons.reset();
    ++_resets;
}

bool SummoningDataManager::AreThere() const { return _summons && (!_until || _clock->UtcNow() < *_until); }

void SummoningDataManager::Keep(Banners banners) {
    _summons = std::move(banners);
    _until.reset();
    for (const auto& banner : *_summons)
        if (auto end = GetEndTime(*banner, _clock->UtcNow()); end && (!_until || *end < *_until)) _until = end;
}

void SummoningDataManager::GetSummons(const std::string& playerId, Callback<bool> done) {
    if (AreThere() && !_summons->empty()) return done(true);
    _waiting.push_back(std::move(done));
    if (_waiting.size() == 1) Load(playerId);
}

void SummoningDataManager::PeekSummons(const std::string& playerId, Callback<bool> done) {
    if (AreThere()) return done(true);
    _peeking.push_back(std::move(done));
    if (_peeking.size() == 1) Peek(playerId);
}

void SummoningDataManager::Peek(const std::string& playerId) {
    _summoningRequestManager->GetAvailableSummons.Quietly(
        {playerId}, On([this, playerId, resets = _resets](std::shared_ptr<GetSummonResponse> reply) {
            if (reply->IsSuccess && resets != _resets) return Peek(playerId);
            if (reply->IsSuccess && !AreThere()) Keep(std::move(reply->Summons));
            for (const auto& done : std::exchange(_peeking, {})) done(_summons.has_value());
        }));
}

void SummoningDataManager::Load(const std::string& playerId) {
    _summoningRequestManager->GetAvailableSummons(
        {playerId}, On([this, playerId, resets = _resets](std::shared_ptr<GetSummonResponse> reply) {
            if (reply->IsSuccess && resets != _resets) return Load(playerId);
            if (reply->IsSuccess) Keep(std::move(reply->Summons));
            _isRefusalTold = !reply->IsSuccess && HasPopupOfItsOwn(*reply);
            for (const auto& done : std::exchange(_waiting, {})) done(reply->IsSuccess);
        }));
}

void SummoningDataManager::Summon(const std::string& playerId, const std::string& summonId,
    Shared::SummonDrawType drawType, Answer<SummonHeroResult> done) {
    _summoningRequestManager->Summon(
        {.PlayerId = playerId, .SummonId = summonId, .DrawType = drawType}, std::move(done));
}

void SummoningDataManager::GetRates(
    const std::string& playerId, const std::string& summonId, Answer<GetSummonRateResponse> done) {
    _summoningRequestManager->GetRates({playerId, summonId}, std::move(done));
}

}  // namespace ZVK
