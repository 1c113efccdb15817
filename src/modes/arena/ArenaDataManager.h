#pragma once

#include "battle/IBattleManager.h"
#include "data/requests/Endpoint.h"
#include "records/ModeMessages.h"

namespace ZVK {

struct ArenaRequestManager;
struct BattleRequestManager;
struct Landing;
class PlayerDataManager;

// The leaderboard has come for the first time.
struct ArenaLoadedSignal : ISignal {};

// The board of the arena to reopen after a fight.
enum class ArenaQuickMenu { None, RecordMenu, ChallengeMenu };
ENUM_NAMES(ArenaQuickMenu, None, RecordMenu, ChallengeMenu)

// The older arena: a leaderboard, opponents from it, and the player's last fights. Nothing of the game leads there; who
// wants it binds this and `ArenaController`.
class ArenaDataManager : public Service, public IInitializable {
public:
    using Member = std::shared_ptr<LeaderboardMemberViewModel>;
    using Records = std::vector<Shared::LeaderboardMemberBatleRecord>;
    using Members = Dictionary<std::string, Member>;  // by their ids on the leaderboard
    using Ids = std::vector<std::string>;

    static constexpr int FirstLeaderboardRank = 1, LastLeaderboardRank = 50, ArenaBattleTokenCost = 1;
    static constexpr double ArenaOpponentSearchRefreshTimer = 30;  // seconds

    void Initialize() override;
    void Init() { GetArenaData(); }
    void ReloadData() { GetArenaData(); }

    void GetArenaData(Callback<> success = {}, Callback<> failed = {});
    void SearchOpponents(Callback<> success, Callback<> failed);  // only when none are known
    void GetArenaOpponents(Callback<> arrived, Callback<> success, Callback<> failed);
    void SetDefenseTeam(const Ids& rosterIds, Callback<> success, Callback<> failed);
    void SendBattleResult(bool isWin, int combatPoint, Callback<> success, Callback<> failed);
    void GetMemberData(const Ids& memberIds, Callback<const std::vector<Member>&> success, Callback<> failed = {});
    // The last five fights, the latest first, and against whom they were.
    void GetBattleRecords(Callback<const Records&, const Members&> success);

    // What ends the battle's scene waits until the server has answered, whatever it says.
    void OnBattleWon(Battle::ShowRewardCallback callback);
    void OnBattleLost(Callback<> callback);
    void CheckBattleCallback(bool won);

    const Ids& GetDefenseTeam(bool& isEmpty) const;
    void OnBattleOpened(Member opponent);
    void SetRefreshState(bool isOn);
    int ArenaTokenCount() const;
    bool TokenCountValid() const { return ArenaTokenCount() > 0; }
    bool PlayerArenaAvailability() const;
    void SetPlayerArenaAvailability(bool isAvailable);
    const std::string& PlayerName() const;

    int PlayerRank = 0;
    std::shared_ptr<Shared::LeaderboardMember> PlayerLeaderboard;
    std::vector<Member> LeaderboardList, LastOpponentsFound;
    Member Opponent;
    bool IsRefreshing = false;
    double RefreshStartTime = 0;  // in real seconds
    int LadderPointBeforeBattle = 0;
    bool LadderPointChangesShown = false, NeedToFetchArenaData = false, NeedToShowArenaBattleResult = false,
         IsInDefenseSelection = false, PlayerIsAFirstTimer = false;
    ZVK::ArenaQuickMenu ArenaQuickMenu = ZVK::ArenaQuickMenu::None;

private:
    void TakeResult();

    Inject<ArenaRequestManager> _requests;
    Inject<BattleRequestManager> _battleRequests;
    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<Landing> _landing;
    Inject<Clock> _clock;
    bool _needsRecords = true, _hasFiredSignal = false, _isAllowedToRun = false;
    Records _records;
    Members _members;
    Battle::ShowRewardCallback _onWon;
    Callback<> _onLost;
};

}  // namespace ZVK
