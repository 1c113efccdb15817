#include "modes/arena/ArenaScreens.h"

#include "engine/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/CurrencyExtension.h"
#include "modes/arena/ArenaController.h"
#include "modes/league/ArenaResultViews.h"

#include <algorithm>

namespace ZVK {

// ---- Choosing an opponent

DEFINE_COMPONENT(ArenaBattleSelectUiHandler,
    FIELDS(_battleCards, _scrollRect, _refreshButton, _backButton, _tokenAmountText), EVENTS())

void ArenaBattleSelectUiHandler::OnCreate() {
    _refreshButton->Clicked.Add(On(&ArenaBattleSelectUiHandler::Refresh));
    _backButton->Clicked.Add(On([this] {
        if (_isReceivingInput) FadeOut();
    }));
}

void ArenaBattleSelectUiHandler::Refresh() {
    if (!std::exchange(_isReceivingInput, false)) return;
    _data->GetArenaOpponents({}, On([this] {
        OnArenaOpponentRefreshSuccess();
        _isReceivingInput = true;
    }),
        On([this] {
            _controller->ShowNoticeOpponentsRefreshFailed();
            _isReceivingInput = true;
        }));
}

void ArenaBattleSelectUiHandler::HideCards() { _battleCards.Clear(); }

void ArenaBattleSelectUiHandler::ResetArenaBattleSelect() {
    _isReceivingInput = true;
    HideCards();
}

void ArenaBattleSelectUiHandler::ShowArenaBattleSelect() {
    ResetArenaBattleSelect();
    Show();
    _tokenAmountText->SetValue(ToCurrency(_data->ArenaTokenCount()));
    SetOpponentList();
    ResolveRefreshState();
}

void ArenaBattleSelectUiHandler::SetOpponentList() {
    const auto& found = _data->LastOpponentsFound;
    _battleCards.Show(found.size(), [&](ArenaBattleCardHandler& card, size_t place) {
        card.InitOnInstantiated();
        card.InitOnSpawned(
            found[place], ArenaDataManager::ArenaBattleTokenCost, On([this](const ArenaDataManager::Member& member) {
                _data->ArenaQuickMenu = ArenaQuickMenu::ChallengeMenu;
                _controller->InitiateBattle(member);
            }));
    });
    StartRoutine(YieldScrollRect(_scrollRect, 1, true));
}

void ArenaBattleSelectUiHandler::OnArenaOpponentRefreshSuccess() {
    HideCards();
    StartRefreshState();
    SetOpponentList();
}

void ArenaBattleSelectUiHandler::StartRefreshState() {
    _data->SetRefreshState(true);
    ResolveRefreshState();
}

void ArenaBattleSelectUiHandler::ResolveRefreshState() {
    double passed = _clock->Seconds() - _data->RefreshStartTime;
    if (passed >= ArenaDataManager::ArenaOpponentSearchRefreshTimer) _data->SetRefreshState(false);
    _refreshButton->SetInteractable(!_data->IsRefreshing);
}

void ArenaBattleSelectUiHandler::Update() {
    if (_data->IsRefreshing) ResolveRefreshState();
}

// ---- The boards

DEFINE_COMPONENT(ArenaMenuUiHandler,
    FIELDS(_leaderboardRoot, _rewardRoot, _recordRoot, _leaderboardCards, _myRankCard, _rewardCards, _recordCards,
        _leaderboardScroll, _rewardScroll, _recordScroll, _currentRankText, _dailyRewardText, _seasonRewardText,
        _challengeButton, _defenseButton, _backButton, _leaderboardTab, _rewardTab, _recordTab, _arenaRewards,
        _battleSelect, _resultPopup, _fadeHolder),
    EVENTS())

void ArenaMenuUiHandler::OnCreate() {
    _challengeButton->Clicked.Add(On(&ArenaMenuUiHandler::SearchOpponents));
    _defenseButton->Clicked.Add(On([this] {
        if (!TakeInput()) return;
        _data->ArenaQuickMenu = ArenaQuickMenu::None;
        _controller->OpenArenaDefensePartySelection();
    }));
    _backButton->Clicked.Add(On([this] {
        if (!TakeInput()) return;
        _data->ArenaQuickMenu = ArenaQuickMenu::None;
        _fadeHolder->FadeOut();  // which shows the city in the end
    }));
    _leaderboardTab->Changed.Add(On([this](bool isOn) { isOn ? ShowLeaderboard() : HideLeaderboard(); }));
    _rewardTab->Changed.Add(On([this](bool isOn) { isOn ? ShowRewardBoard() : HideRewardBoard(); }));
    _recordTab->Changed.Add(On([this](bool isOn) { isOn ? ShowRecordBoard() : HideRecordBoard(); }));
}

void ArenaMenuUiHandler::SearchOpponents() {
    _data->SearchOpponents(On([this] { _battleSelect->ShowArenaBattleSelect(); }),
        On([this] { _controller->ShowNoticeOpponentsNotFound(); }));
}

void ArenaMenuUiHandler::Show() {
    BaseUiHandler::Show();
    for (const auto& tab : {_leaderboardTab, _rewardTab, _recordTab}) tab->SetOn(false);
    (_data->ArenaQuickMenu == ArenaQuickMenu::RecordMenu ? _recordTab : _leaderboardTab)->SetOn(true);
    if (_data->ArenaQuickMenu == ArenaQuickMenu::ChallengeMenu) SearchOpponents();
    if (std::exchange(_data->NeedToShowArenaBattleResult, false) && _data->PlayerLeaderboard)
        _resultPopup->ShowArenaBattlePointResult(
            _data->LadderPointBeforeBattle, _data->PlayerLeaderboard->LeaderboardPoint);
    _isAllowToReceiveButtonInput = true;
}

void ArenaMenuUiHandler::ShowLeaderboard() {
    _leaderboardRoot->SetActive(true);
    const auto& members = _data->LeaderboardList;
    _leaderboardCards.Show(members.size(), [&](ArenaLeaderboardCardHandler& card, size_t place) {
        const auto& member = *members[place];
        card.InitOnInstantiated();
        card.InitOnSpawned(
            false, static_cast<int>(place) + 1, member.Name, member.CombatPoint, member.LeaderboardPoint);
    });
    _myRankCard->InitOnInstantiated();
    if (const auto& own = _data->PlayerLeaderboard)
        _myRankCard->InitOnSpawned(
            true, _data->PlayerRank, _data->PlayerName(), own->CombatPoint, own->LeaderboardPoint);
    StartRoutine(YieldScrollRect(_leaderboardScroll, 1, true));
}

void ArenaMenuUiHandler::ShowRewardBoard() {
    _rewardRoot->SetActive(true);
    const auto& rewards = _arenaRewards->Rewards();
    _rewardCards.Show(rewards.size(), [&](ArenaRewardCardHandler& card, size_t place) {
        const ArenaRewards::Reward& reward = rewards[place];
        card.InitOnSpawned(
            _data->PlayerRank, reward.StartRank, reward.EndRank, reward.DailyReward, reward.SeasonReward);
    });
    if (const ArenaRewards::Reward* own = _arenaRewards->GetReward(_data->PlayerRank)) {
        _currentRankText->SetValue("#" + std::to_string(_data->PlayerRank));
        _dailyRewardText->SetValue(std::to_string(own->DailyReward));
        _seasonRewardText->SetValue(std::to_string(own->SeasonReward));
    }
    StartRoutine(YieldScrollRect(_rewardScroll, 1, true));
}

void ArenaMenuUiHandler::ShowRecordBoard() {
    _recordCards.Clear();
    _recordRoot->SetActive(true);
    _data->GetBattleRecords(On(&ArenaMenuUiHandler::ShowRecordList));
}

bool ArenaMenuUiHandler::ValidateRecordData(const Records& records, const Members& members) {
    return std::ranges::all_of(
        records, [&](const auto& record) { return members.Contains(record.OpponentLeaderboardMemberId); });
}

void ArenaMenuUiHandler::ShowRecordList(const Records& records, const Members& members) {
    if (!ValidateRecordData(records, members)) return _recordCards.Clear();
    _recordCards.Show(records.size(), [&](ArenaBattleCardHandler& card, size_t place) {
        const auto& record = records[place];
        card.InitOnInstantiated();
        card.InitOnSpawned(
            record, members.at(record.OpponentLeaderboardMemberId), On([this](const ArenaDataManager::Member& member) {
                _data->ArenaQuickMenu = ArenaQuickMenu::RecordMenu;
                _controller->InitiateBattle(member);
            }));
    });
    StartRoutine(YieldScrollRect(_recordScroll, 1, true));
}

}  // namespace ZVK
