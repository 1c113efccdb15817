#include "social/rental/HeroRentalDataManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/AnalyticSignals.h"
#include "foundation/GameClock.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "records/Attachments.h"
#include "records/ErrorCodes.h"
#include "social/rental/RentalSignals.h"

#include <algorithm>

namespace ZVK {

// ---- What there is

std::shared_ptr<const Shared::PlayerLendHeroesDataModel> HeroRentalDataManager::GetLenderFriend(
    std::string_view friendCode) const {
    if (_borrow)
        for (const auto& lender : _borrow->LenderFriends)
            if (lender->Detail && lender->Detail->FriendCode == friendCode) return lender;
    return nullptr;
}

std::vector<std::shared_ptr<const Shared::PlayerBorrowedHeroItem>> HeroRentalDataManager::GetBorrowableRoster() const {
    std::vector<std::shared_ptr<const Shared::PlayerBorrowedHeroItem>> usable;
    if (_borrow)
        std::ranges::copy_if(_borrow->BorrowedList, std::back_inserter(usable),
            [now = _clock->UtcNow()](const auto& item) { return !item->Won && item->AvailableUntil > now; });
    return usable;
}

bool HeroRentalDataManager::CanBorrowMore() const { return GetBorrowableRoster().size() < HeroesLentAtOnce; }

std::vector<std::string> HeroRentalDataManager::LentRosterIds() const {
    std::vector<std::string> ids;
    if (_lend)
        for (const auto& item : _lend->LendHeroList) ids.push_back(item->RosterId);
    return ids;
}

std::string HeroRentalDataManager::NameForAnalytics(
    const std::vector<std::shared_ptr<Shared::LendHeroInfo>>& info) const {
    auto id = GetInfo<Shared::LendHeroHeroId>(info);
    auto hero = id ? _heroes->TryGetHeroFrontData(id->HeroId) : nullptr;
    return hero ? ToLower(PlayerHeroes::NameForAnalytics(*hero)) : "";
}

// ---- Lending

void HeroRentalDataManager::Initialize(Loading how) {
    auto mustTell = std::make_shared<bool>(how == Loading::Awaited);  // one notice for both
    auto tell = [this, mustTell](const BaseResponse& reply) {
        if (!reply.IsSuccess && std::exchange(*mustTell, false)) TellRefusal(*_signalManager, reply, "popup.not_done");
    };
    auto& getLend = _requests->GetLendData.As(how);
    auto& getBorrow = _requests->GetBorrowData.As(how);
    getLend({_player->PlayerId()}, On([this, tell](std::shared_ptr<GetPlayerLendDataResponse> reply) {
        _lend = nullptr;
        tell(*reply);
        TakeLend(*reply);
    }));
    getBorrow({_player->PlayerId()}, On([this, tell](std::shared_ptr<GetPlayerBorrowDataResponse> reply) {
        _borrow = nullptr;
        tell(*reply);
        TakeBorrow(*reply);
    }));
}

void HeroRentalDataManager::TakeLend(const GetPlayerLendDataResponse& reply) {
    if (!reply.IsSuccess || !reply.PlayerLendHeroes) return;
    _lend = reply.PlayerLendHeroes;
    _signalManager->Fire(HeroLendingUpdatedSignal());
}

void HeroRentalDataManager::RefreshLend() {
    _requests->GetLendData.Quietly(
        {_player->PlayerId()}, On([this](std::shared_ptr<GetPlayerLendDataResponse> reply) { TakeLend(*reply); }));
}

void HeroRentalDataManager::UpdateLendHeroes(const std::vector<std::string>& rosterIds) {
    _requests->UpdateLendData(
        {_player->PlayerId(), rosterIds}, On([this](std::shared_ptr<GetPlayerLendDataResponse> reply) {
            if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.not_done");
            if (!reply->PlayerLendHeroes) return;
            _lend = reply->PlayerLendHeroes;
            EventPayload names;
            for (const auto& lent : _lend->LendHeroList)
                if (std::string name = NameForAnalytics(lent->Info); !name.empty())
                    names.Add("zivi_name_" + std::to_string(names.GetData().size()), name);
            _signalManager->Fire(TrackAnalyticSignal("Lend_Zivi", names));
            _signalManager->Fire(HeroLendSetUpdateSignal());
        }));
}

void HeroRentalDataManager::ClaimLendRewards() {
    _requests->ClaimLendReward({_player->PlayerId()}, On([this](std::shared_ptr<GetPlayerLendDataResponse> reply) {
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.not_done");
        _lend = reply->PlayerLendHeroes;
        auto taken = reply->Get<RewardsAttachment>();
        auto rewards = taken ? taken->Rewards.Rewards : PlayerDataManager::Rewards();
        _player->AddRewards(rewards);
        _signalManager->Fire(ClaimRewardsCompleteSignal(rewards));
    }));
}

// ---- Borrowing

void HeroRentalDataManager::TakeBorrow(const GetPlayerBorrowDataResponse& reply) {
    if (!reply.IsSuccess) return;
    _borrow = reply.PlayerBorrowHeroes;
    _borrowToldAt = _clock->UtcNow();
    _signalManager->Fire(HeroBorrowableUpdatedSignal());
}

void HeroRentalDataManager::RefreshFriendBorrowables(Loading how) {
    auto& request = _requests->GetFriendBorrowable.As(how);
    request({_player->PlayerId()}, On([this, how](std::shared_ptr<GetPlayerBorrowDataResponse> reply) {
        if (!reply->IsSuccess && how == Loading::Awaited) TellRefusal(*_signalManager, *reply, "popup.not_done");
        TakeBorrow(*reply);
    }));
}

void HeroRentalDataManager::RefreshOldBorrowables() {
    if (_clock->UtcNow() - _borrowToldAt > TimeSpan::FromMinutes(1)) RefreshFriendBorrowables();
}

void HeroRentalDataManager::BorrowHeroes(const std::string& friendCode, const std::string& rosterId) {
    _requests->Borrow({_player->PlayerId(), friendCode, rosterId},
        On([this, rosterId](std::shared_ptr<GetPlayerBorrowDataResponse> reply) {
            if (reply->IsSuccess && reply->PlayerBorrowHeroes) {
                _borrow = reply->PlayerBorrowHeroes;
                _borrowToldAt = _clock->UtcNow();
                for (const auto& item : _borrow->BorrowedList) {
                    if (item->RosterId != rosterId) continue;
                    EventPayload hero;
                    if (std::string name = NameForAnalytics(item->Info); !name.empty()) hero.Add("zivi_name", name);
                    _signalManager->Fire(TrackAnalyticSignal("Borrow_Zivi", hero));
                }
            }
            _signalManager->Fire(
                BorrowHeroCompleteSignal(reply->IsSuccess, reply->ErrorCode == ErrorCodes::HeroNotThere));
        }));
}

void HeroRentalDataManager::UpdateWonStatus(const std::vector<std::string>& rosterIds) {
    if (!_borrow) return;
    for (const auto& item : _borrow->BorrowedList) item->Won |= std::ranges::count(rosterIds, item->RosterId) > 0;
}

}  // namespace ZVK
