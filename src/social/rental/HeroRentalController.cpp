#include "social/rental/HeroRentalController.h"

#include "battle/IBattleManager.h"
#include "data/heroes/LentHeroes.h"
#include "data/requests/RequestSignals.h"
#include "foundation/GameClock.h"
#include "records/Attachments.h"
#include "social/friends/FriendSignals.h"
#include "social/rental/HeroRentalDataManager.h"
#include "social/rental/RentalSignals.h"

namespace ZVK {

void HeroRentalController::Initialize() {
    _signalManager->Subscribe<FriendDataInitializedSignal>(this, [this] { _dataManager->Initialize(); });
    // Other friends, other heroes.
    auto refresh = [this] { _dataManager->RefreshFriendBorrowables(); };
    _signalManager->Subscribe<FriendDataListUpdatedSignal>(this, refresh);
    _signalManager->Subscribe<FriendRequestAcceptedSignal>(this, refresh);
    _signalManager->Subscribe<FriendRemovedSignal>(this, refresh);
    _signalManager->Subscribe<AddedToBlackListSignal>(this, refresh);
    _signalManager->Subscribe<HeroBorrowableUpdatedSignal>(this, &HeroRentalController::UpdateBorrowedAsTempRoster);
    _signalManager->Subscribe<ResponseReceivedSignal>(this, &HeroRentalController::OnBattleResult);
}

// The server tells which of the heroes that fought have now done their part. Of a late result it tells before the
// player is loaded; his loans come after him.
void HeroRentalController::OnBattleResult(const ResponseReceivedSignal& received) {
    auto done = received.Is<HttpRequest::BattleResultResponse>()
                    ? received.Response->Get<HttpRequest::BorrowUpdateItemAttachment>()
                    : nullptr;
    if (!done || done->RosterIds.empty() || !_dataManager->Borrow()) return;
    _dataManager->UpdateWonStatus(done->RosterIds);
    UpdateBorrowedAsTempRoster();
    _dataManager->RefreshFriendBorrowables();  // they have gone home, and no longer help anybody
}

void HeroRentalController::UpdateBorrowedAsTempRoster() {
    auto& guests = _battleManager->TemporartyRosters;
    guests.clear();
    _firstEnd.reset();
    for (const auto& item : _dataManager->GetBorrowableRoster()) {
        _firstEnd = std::min(_firstEnd.value_or(item->AvailableUntil), item->AvailableUntil);
        if (auto guest = ToRosterData(item->RosterId, item->Info)) guests.push_back(guest);
    }
}

// The client may have been left open for longer than a loan lasts.
void HeroRentalController::Tick() {
    if (_firstEnd && *_firstEnd <= _clock->UtcNow()) UpdateBorrowedAsTempRoster();
}

}  // namespace ZVK
