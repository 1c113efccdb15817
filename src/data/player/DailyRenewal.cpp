#include "data/player/DailyRenewal.h"

#include "data/player/PlayerDataManager.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/GameState.h"

#include <algorithm>

namespace ZVK {

namespace {

// More than the two clocks differ by, as a rule. Meanwhile the server refuses what is left of yesterday, so it is
// short.
constexpr TimeSpan Delay = TimeSpan::FromSeconds(1);
constexpr double SecondsBetweenTries = 3;

}  // namespace

void DailyRenewal::Initialize() {
    auto remember = [this] {
        _writtenAt = _clock->AnsweredAt();
        if (!IsDue()) _tries = 0;
    };
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, remember);
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, remember);
}

bool DailyRenewal::IsDue() const { return _writtenAt && IsDailyReset(*_writtenAt, _clock->UtcNow()); }

void DailyRenewal::Tick() {
    if (!_writtenAt || !IsDailyReset(*_writtenAt, _clock->UtcNow() - Delay) || _clock->Seconds() < _asksAgainAt) return;
    if (_tutorial && _tutorial->IsTutorialInProgress()) return;  // lessons count on what they have found
    _asksAgainAt = _clock->Seconds() + SecondsBetweenTries * (1 << std::min(_tries++, 5));
    _player->ReloadPlayerData(true);
}

}  // namespace ZVK
