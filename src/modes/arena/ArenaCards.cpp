#include "modes/arena/ArenaCards.h"

#include "data/heroes/HeroDataLibrary.h"
#include "engine/Animator.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

// ---- Opponents and fights

DEFINE_COMPONENT(ArenaBattleCardHandler,
    FIELDS(_invokeInstantly, _battleButton, _nameText, _battlePowerText, _ladderPointText, _costText, _tokenImage,
        _ladderPointSprite, _arenaTokenSprite, _face),
    EVENTS(AnimEventInvokeOnClickAction))

void ArenaBattleCardHandler::InitOnInstantiated() {
    _animator = Object().Get<Animator>();
    if (!_animator) Log::Error("Animator Null");
    _battleButton->Clicked.Set(On(&ArenaBattleCardHandler::OnPressed));
}

void ArenaBattleCardHandler::InitOnSpawned(Member member, int battleCost, ClickAction onClick) {
    _isWin = false;
    Fill(ArenaBattleCardType::Battle, std::move(member), Format("-{}", battleCost), std::move(onClick));
}

void ArenaBattleCardHandler::InitOnSpawned(
    const Shared::LeaderboardMemberBatleRecord& record, Member member, ClickAction onClick) {
    _isWin = record.IsWin;
    Fill(ArenaBattleCardType::Record, std::move(member), std::to_string(record.Point), std::move(onClick));
}

void ArenaBattleCardHandler::Fill(ArenaBattleCardType type, Member member, std::string cost, ClickAction onClick) {
    _type = type;
    _member = std::move(member);
    _onClick = std::move(onClick);
    _onClickCalled = false;
    _nameText->SetValue(_member->Name);
    _battlePowerText->SetValue(ToCurrency(_member->CombatPoint));
    _ladderPointText->SetValue(std::to_string(_member->LeaderboardPoint));
    _costText->SetValue(std::move(cost));
    ShowFace();
    ShowCardType();
}

void ArenaBattleCardHandler::ShowFace() {
    if (!_face) return;
    const auto& party = _member->Heroes;
    auto greatest = std::ranges::max_element(party, {}, &Shared::HeroPossession::Level);
    auto hero = greatest == party.end() ? nullptr : _heroes->TryGetHeroFrontData((*greatest)->HeroId);
    _face->Object().SetActive(hero != nullptr);
    if (hero) _face->Init(*hero, (*greatest)->Level);
}

void ArenaBattleCardHandler::ShowCardType() {
    switch (_type) {
        case ArenaBattleCardType::Battle:
            _tokenImage->Shown = _arenaTokenSprite;
            _battleButton->SetInteractable(true);
            Animator::Trigger(_animator, "Normal");
            return;
        case ArenaBattleCardType::Record:
            _tokenImage->Shown = _ladderPointSprite;
            _battleButton->SetInteractable(!_isWin);
            Animator::Trigger(_animator, _isWin ? "Win" : "Lose");
            return;
        default: Log::Error("Current Card Type '{}' Is Invalid", NameOf(_type));
    }
}

void ArenaBattleCardHandler::OnPressed() {
    bool isRecord = _type == ArenaBattleCardType::Record;
    Animator::Trigger(_animator, isRecord && !_isWin ? "LosePressed" : "NormalPressed");
    if (_invokeInstantly) AnimEventInvokeOnClickAction();
}

void ArenaBattleCardHandler::AnimEventInvokeOnClickAction() {
    if (!std::exchange(_onClickCalled, true)) _onClick(_member);
}

// ---- The leaderboard

DEFINE_COMPONENT(ArenaLeaderboardCardHandler,
    FIELDS(_topRankIcons, _topRankContainer, _topRankImage, _rankText, _nameText, _battlePowerText, _ladderPointText),
    EVENTS())

void ArenaLeaderboardCardHandler::InitOnInstantiated() {
    if (!_animator) _animator = Object().Get<Animator>();
    if (!_animator) Log::Error("Arena Leaderboard Animator Not Found");
}

void ArenaLeaderboardCardHandler::InitOnSpawned(
    bool isMyRank, int rank, const std::string& name, int battlePower, int ladderPoint) {
    _rank = rank;
    _rankText->SetValue(std::to_string(rank));
    _nameText->SetValue(name);
    _battlePowerText->SetValue(ToCurrency(battlePower));
    _ladderPointText->SetValue(std::to_string(ladderPoint));
    _topRankContainer->SetActive(IsTopRank());
    if (IsTopRank()) {
        static constexpr const char* triggers[] = {"FirstRank", "SecondRank", "ThirdRank"};
        size_t place = static_cast<size_t>(rank) - 1;
        if (place < _topRankIcons.size()) _topRankImage->Shown = _topRankIcons[place];
        Animator::Trigger(_animator, triggers[place]);
    } else {
        Animator::Trigger(_animator, isMyRank ? "MyRank" : "DefaultRank");
    }
}

// ---- Rewards

DEFINE_COMPONENT(ArenaRewardCardHandler,
    FIELDS(_rankRangeText, _dailyRewardText, _seasonRewardText, _currentRankText, _currentPlayerBadge), EVENTS())

void ArenaRewardCardHandler::InitOnSpawned(
    int playerRank, int startRank, int endRank, int dailyReward, int seasonReward) {
    auto text = [](const char* id, int amount) {
        return ReplaceTag(Localize("ARENA", id), {{"value", std::to_string(amount)}});
    };
    _rankRangeText->SetValue(startRank == endRank ? Format("#{}", startRank) : Format("#{}~{}", startRank, endRank));
    _dailyRewardText->SetValue(text("VALUE_DAILY", dailyReward));
    _seasonRewardText->SetValue(text("VALUE_SEASON", seasonReward));
    bool isHere = startRank <= playerRank && playerRank <= endRank;
    _currentPlayerBadge->SetActive(isHere);
    if (isHere) _currentRankText->SetValue(Format("#{}", playerRank));
}

DEFINE_COMPONENT(ArenaRewards, FIELDS(_arenaRewardList), EVENTS())

const ArenaRewards::Reward* ArenaRewards::GetReward(int rank) const {
    for (const Reward& reward : _arenaRewardList)
        if (reward.StartRank <= rank && rank <= reward.EndRank) return &reward;
    Log::Warning("Reward For Rank {} Not Found", rank);
    return nullptr;
}

}  // namespace ZVK
