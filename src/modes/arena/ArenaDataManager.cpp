#include "modes/arena/ArenaDataManager.h"

#include "data/player/Landing.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/CampaignRequests.h"
#include "data/requests/ModeRequests.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "foundation/Checklist.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

namespace {

constexpr const char* ArenaToken = "ART";
constexpr int FirstTokens = 5;
constexpr size_t RecordsShown = 5;

}  // namespace

void ArenaDataManager::Initialize() {
    _signalManager->CreateChecklist().Add<PlayerDataLoadedSignal>(Retroactive).SetHandler(this, [this] {
        GetArenaData();
    });
}

// ---- The leaderboard

void ArenaDataManager::GetArenaData(Callback<> success, Callback<> failed) {
    if (!PlayerArenaAvailability()) return failed();
    _needsRecords = true;
    _requests->Get({.PlayerId = _player->PlayerId(), .First = FirstLeaderboardRank, .Last = LastLeaderboardRank},
        On([this, success, failed](std::shared_ptr<GetLeaderboardResponse> reply) {
            NeedToFetchArenaData = !reply->IsSuccess;
            if (!reply->IsSuccess) {
                Log::Error("Get Leaderboard Request Failed : {} ({})", reply->ErrorDesc, reply->ErrorCode);
                return failed();
            }
            PlayerRank = reply->PlayerRank;
            PlayerLeaderboard = reply->PlayerLeaderboardMemberData;
            LeaderboardList = reply->LeaderboardMembers;
            if (!std::exchange(_hasFiredSignal, true)) _signalManager->Fire(ArenaLoadedSignal());
            success();
        }));
}

void ArenaDataManager::SearchOpponents(Callback<> success, Callback<> failed) {
    if (!LastOpponentsFound.empty()) return success();
    GetArenaOpponents({}, std::move(success), std::move(failed));
}

void ArenaDataManager::GetArenaOpponents(Callback<> arrived, Callback<> success, Callback<> failed) {
    _requests->GetOpponent(
        {_player->PlayerId()}, On([this, arrived, success, failed](std::shared_ptr<GetOpponentResponse> reply) {
            arrived();
            if (!reply->IsSuccess) {
                Log::Error("Get Arena Opponent Request Failed : {} ({})", reply->ErrorDesc, reply->ErrorCode);
                return failed();
            }
            LastOpponentsFound = reply->Members;
            success();
        }));
}

void ArenaDataManager::GetMemberData(
    const Ids& memberIds, Callback<const std::vector<Member>&> success, Callback<> failed) {
    _requests->GetMembers({_player->Player().Arena.LeaderboardId, memberIds},
        On([success, failed](std::shared_ptr<GetLeaderboardMemberResponse> reply) {
            if (reply->IsSuccess) return success(reply->Members);
            Log::Error("Get Member Data Request Failed : {} ({})", reply->ErrorDesc, reply->ErrorCode);
            failed();
        }));
}

void ArenaDataManager::GetBattleRecords(Callback<const Records&, const Members&> success) {
    if (!_needsRecords) return success(_records, _members);
    Records latest;
    if (PlayerLeaderboard) latest = PlayerLeaderboard->Records;
    std::ranges::reverse(latest);
    latest.resize(std::min(latest.size(), RecordsShown));
    Ids opponents;
    for (const auto& record : latest)
        if (!std::ranges::count(opponents, record.OpponentLeaderboardMemberId))
            opponents.push_back(record.OpponentLeaderboardMemberId);
    GetMemberData(opponents, On([this, latest, success](const std::vector<Member>& members) {
        _members.clear();
        for (const Member& member : members) _members[member->LeaderboardMemberId] = member;
        _records = latest;
        _needsRecords = false;
        success(_records, _members);
    }));
}

// ---- The guard, and fights

void ArenaDataManager::SetDefenseTeam(const Ids& rosterIds, Callback<> success, Callback<> failed) {
    _requests->SetTeam({.PlayerId = _player->PlayerId(), .RosterIds = rosterIds, .IsOffense = false},
        On([this, rosterIds, success, failed](std::shared_ptr<SetTeamResponse> reply) {
            if (!reply->IsSuccess) {
                Log::Error("Set Defense Team Request Failed : {} ({})", reply->ErrorDesc, reply->ErrorCode);
                return failed();
            }
            if (std::exchange(PlayerIsAFirstTimer, false)) {
                SetPlayerArenaAvailability(true);
                _player->AddItems(ArenaToken, FirstTokens);
            }
            _player->Player().Arena.DefenceTeam = rosterIds;
            _landing->QuickMenu = QuickMenu::ARENA;
            success();
        }));
}

void ArenaDataManager::SendBattleResult(bool isWin, int combatPoint, Callback<> success, Callback<> failed) {
    _isAllowedToRun = !Opponent;
    if (!Opponent) return failed();
    Log::Info("Sending Arena Battle Result. IsWin : {}", isWin);
    LadderPointBeforeBattle = PlayerLeaderboard ? PlayerLeaderboard->LeaderboardPoint : 0;
    _battleRequests->ArenaBattleResult({.PlayerId = _player->PlayerId(),
                                           .OpponentLeaderboardMemberId = Opponent->LeaderboardMemberId,
                                           .IsWin = isWin,
                                           .CombatPoint = combatPoint},
        On([this, isWin, success, failed](std::shared_ptr<ArenaBattleResultResponse> reply) {
            if (reply->IsSuccess)
                TakeResult();
            else
                Log::Error("Arena Battle Result Request Failed : {} ({}", reply->ErrorDesc, reply->ErrorCode);
            _isAllowedToRun = true;
            CheckBattleCallback(isWin);
            (reply->IsSuccess ? success : failed)();
            if (reply->IsSuccess) Log::Info("Sending Arena Battle Result Success. IsWin : {}", isWin);
        }));
}

void ArenaDataManager::TakeResult() {
    NeedToShowArenaBattleResult = NeedToFetchArenaData = _needsRecords = true;
    LadderPointChangesShown = false;
    LastOpponentsFound.clear();
    _player->RemoveItems(ArenaToken, ArenaBattleTokenCost);
    ArenaQuickMenu = ZVK::ArenaQuickMenu::None;
}

void ArenaDataManager::OnBattleWon(Battle::ShowRewardCallback callback) {
    _onWon = std::move(callback);
    if (_isAllowedToRun) std::exchange(_onWon, {})({});
}

void ArenaDataManager::OnBattleLost(Callback<> callback) {
    _onLost = std::move(callback);
    if (_isAllowedToRun) _onLost.RunOnce();
}

void ArenaDataManager::CheckBattleCallback(bool won) {
    if (won)
        OnBattleWon(std::exchange(_onWon, {}));
    else if (_isAllowedToRun)
        _onLost.RunOnce();
}

// ---- The player

const ArenaDataManager::Ids& ArenaDataManager::GetDefenseTeam(bool& isEmpty) const {
    const Ids& team = _player->Player().Arena.DefenceTeam;
    isEmpty = std::ranges::all_of(team, &std::string::empty);
    return team;
}

void ArenaDataManager::OnBattleOpened(Member opponent) {
    _landing->QuickMenu = QuickMenu::ARENA;
    Opponent = std::move(opponent);
}

void ArenaDataManager::SetRefreshState(bool isOn) {
    IsRefreshing = isOn;
    RefreshStartTime = isOn ? _clock->Seconds() : 0;
}

int ArenaDataManager::ArenaTokenCount() const { return _player->GetItemCount(ArenaToken); }
bool ArenaDataManager::PlayerArenaAvailability() const { return _player->Player().Arena.IsAvailable; }
void ArenaDataManager::SetPlayerArenaAvailability(bool isAvailable) {
    _player->Player().Arena.IsAvailable = isAvailable;
}
const std::string& ArenaDataManager::PlayerName() const { return _player->Player().PlayerInfo.Name; }

}  // namespace ZVK
