#pragma once

#include "foundation/SignalManager.h"
#include "records/DailyLogin.h"

namespace ZVK {

class GameClock;
struct DailyLoginRequestManager;
class PlayerDataManager;
class PlayerProgress;

// The table is there, and it is known whether today's reward was claimed.
struct DailyLoginLoadedSignal : ISignal {};

// The rewards for coming back every day. The game's day begins at 21:00 UTC.
class DailyBonusDataManager : public Service, public IInitializable {
public:
    void Initialize() override;
    void ReloadData();
    void ClaimDailyLoginBonus(Callback<> onSuccess, Callback<> onFailed);

    int LoginDay() const;  // counted from 1, the one to be claimed next
    bool PlayerhasClaimedThisDay() const;
    bool HasPlayerDoneChapter0() const;
    bool ShowRewardOnGameStart() const { return !PlayerhasClaimedThisDay() && HasPlayerDoneChapter0(); }
    bool IsPlayerHasSeenDailyLoginThisSession = false;

    // The rewards of some days. Those without one of their own get that of their weekday, counted from day 1.
    std::vector<Shared::DailyLoginDataModel> GetDailyLoginData(int startDay, int endDay) const;
    // Those of the week that holds the day.
    std::vector<Shared::DailyLoginDataModel> GetWeeklyLoginData(int currentDay) const;

private:
    void Init();

    Inject<DailyLoginRequestManager> _requestManager;
    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _playerProgress;
    Inject<GameClock> _clock;
    std::vector<std::shared_ptr<Shared::DailyLoginDataModel>> _table;
};

}  // namespace ZVK
