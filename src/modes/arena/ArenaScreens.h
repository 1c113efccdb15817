#pragma once

#include "engine/widgets/Rows.h"
#include "modes/arena/ArenaCards.h"

namespace Engine {
class ScrollView;
class Toggle;
}  // namespace Engine

namespace ZVK {

class ArenaController;
class ArenaMenuAnimHandler;
class ArenaResultPointUiHandler;

// The opponents among whom the player chooses. Others can be asked for every 30 seconds.
class ArenaBattleSelectUiHandler : public BaseUiHandler {
    COMPONENT(ArenaBattleSelectUiHandler, BaseUiHandler)
public:
    void ShowArenaBattleSelect();
    void ResetArenaBattleSelect();
    void SetOpponentList();
    void StartRefreshState();
    void ResolveRefreshState();
    void OnArenaOpponentRefreshSuccess();

protected:
    void OnCreate() override;
    void Update() override;

private:
    void HideCards();
    void Refresh();

    Rows<ArenaBattleCardHandler> _battleCards;
    Ref<ScrollView> _scrollRect;
    Ref<Button> _refreshButton, _backButton;
    Ref<Text> _tokenAmountText;
    bool _isReceivingInput = false;
    Inject<ArenaDataManager> _data;
    Inject<ArenaController> _controller;
    Inject<Clock> _clock;
};

// The older arena with its three boards: places, rewards, and the player's last fights.
class ArenaMenuUiHandler : public BaseUiHandler {
    COMPONENT(ArenaMenuUiHandler, BaseUiHandler)
public:
    using Records = ArenaDataManager::Records;
    using Members = ArenaDataManager::Members;

    void Show() override;
    void ShowLeaderboard();
    void HideLeaderboard() { _leaderboardRoot->SetActive(false); }
    void ShowRewardBoard();
    void HideRewardBoard() { _rewardRoot->SetActive(false); }
    void ShowRecordBoard();
    void HideRecordBoard() { _recordRoot->SetActive(false); }
    void ShowRecordList(const Records& records, const Members& members);
    static bool ValidateRecordData(const Records& records, const Members& members);

protected:
    void OnCreate() override;

private:
    void SearchOpponents();
    bool TakeInput() { return std::exchange(_isAllowToReceiveButtonInput, false); }

    Ref<SceneObject> _leaderboardRoot, _rewardRoot, _recordRoot;
    Rows<ArenaLeaderboardCardHandler> _leaderboardCards;
    Ref<ArenaLeaderboardCardHandler> _myRankCard;
    Rows<ArenaRewardCardHandler> _rewardCards;
    Rows<ArenaBattleCardHandler> _recordCards;
    Ref<ScrollView> _leaderboardScroll, _rewardScroll, _recordScroll;
    Ref<Text> _currentRankText, _dailyRewardText, _seasonRewardText;
    Ref<Button> _challengeButton, _defenseButton, _backButton;
    Ref<Toggle> _leaderboardTab, _rewardTab, _recordTab;
    Ref<ArenaRewards> _arenaRewards;
    Ref<ArenaBattleSelectUiHandler> _battleSelect;
    Ref<ArenaResultPointUiHandler> _resultPopup;
    Ref<ArenaMenuAnimHandler> _fadeHolder;
    bool _isAllowToReceiveButtonInput = false;
    Inject<ArenaDataManager> _data;
    Inject<ArenaController> _controller;
};

}  // namespace ZVK
