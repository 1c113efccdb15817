#pragma once

#include "data/requests/FriendRequests.h"
#include "heroes/HeroFeatures.h"

namespace ZVK {

class GameClock;
class PlayerDataManager;
struct IHeroFrontLibrary;

// The heroes that the player has lent, and those that he has borrowed or could borrow from his friends. Every action
// asks the server; what it answers replaces the record, and a signal of RentalSignals.h tells. Refusals are told to who
// waits for an answer.
class HeroRentalDataManager : public Service, public ILentHeroes {
public:
    void Initialize(Loading how = Loading::Quiet);  // loads both records
    void RefreshLend();                             // who has the player's heroes now
    void UpdateLendHeroes(const std::vector<std::string>& rosterIds);
    void ClaimLendRewards();
    void RefreshFriendBorrowables(Loading how = Loading::Quiet);
    void RefreshOldBorrowables();  // when they were told more than a minute ago
    void BorrowHeroes(const std::string& friendCode, const std::string& rosterId);
    void UpdateWonStatus(const std::vector<std::string>& rosterIds);

    // Null until it has come.
    const std::shared_ptr<Shared::PlayerLendHeroesDataModel>& Lend() const { return _lend; }
    const std::shared_ptr<Shared::PlayerBorrowedHeroesDataModel>& Borrow() const { return _borrow; }
    // What a friend lends; null for nothing.
    std::shared_ptr<const Shared::PlayerLendHeroesDataModel> GetLenderFriend(std::string_view friendCode) const;
    // The borrowed heroes that can still fight: neither has their time run out, nor have they won already.
    std::vector<std::shared_ptr<const Shared::PlayerBorrowedHeroItem>> GetBorrowableRoster() const;
    bool CanBorrowMore() const;
    std::vector<std::string> LentRosterIds() const override;

private:
    void TakeLend(const GetPlayerLendDataResponse& reply);
    void TakeBorrow(const GetPlayerBorrowDataResponse& reply);
    // Empty for a hero whom the catalogue doesn't know.
    std::string NameForAnalytics(const std::vector<std::shared_ptr<Shared::LendHeroInfo>>& info) const;

    Inject<HeroRentalRequestManager> _requests;
    Inject<PlayerDataManager> _player;
    Inject<IHeroFrontLibrary> _heroes;
    Inject<SignalManager> _signalManager;
    Inject<GameClock> _clock;
    std::shared_ptr<Shared::PlayerLendHeroesDataModel> _lend;
    std::shared_ptr<Shared::PlayerBorrowedHeroesDataModel> _borrow;
    DateTime _borrowToldAt;
};

}  // namespace ZVK
