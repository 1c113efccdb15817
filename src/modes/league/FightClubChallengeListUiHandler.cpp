#include "modes/league/FightClubChallengeListUiHandler.h"

#include "data/player/PlayerDataManager.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationObject.h"
#include "modes/league/FightClubController.h"

#include <cmath>

namespace ZVK {

// ---- One opponent

DEFINE_COMPONENT(
    FightClubChallengeOpponentPopupHandler, FIELDS(_opponentInfo, _opponenetCharacters, _challenge, _back), EVENTS())

void FightClubChallengeOpponentPopupHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _challenge->Clicked.Add(On([this] {
        if (Object().IsLeaving) return;
        _signalManager->Fire(ButtonClickedSignal("fightclub_challenge_start"));
        FadeOut(On([this] { _controller->StartArenaBattle(_opponentInfo->Data()->Opponent); }));
    }));
    _back->Clicked.Add(On([this] { FadeOut(); }));
}

void FightClubChallengeOpponentPopupHandler::SetOpponent(const FightClubChallengeListItemUiHandler::CardData& data,
    const std::vector<std::shared_ptr<Shared::HeroPossession>>& party) {
    _opponentInfo->SetData(data);
    ShowParty(_opponenetCharacters, party, *_heroes);
}

// ---- The list

DEFINE_COMPONENT(FightClubChallengeListUiHandler,
    FIELDS(
        _arenaTokenAmountText, _combatPointText, _refillArenaButton, _refreshButton, _backButton, _refreshText, _items),
    EVENTS())

std::string DescribeTokens(int count) {
    return Format("<color={}>{}</color>/5", count > 0 ? "#ffb140" : "#ffffff", count);
}

void FightClubChallengeListUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] { Cancel(); }));
    _refreshButton->Clicked.Add(On([this] {
        _signalManager->Fire(ButtonClickedSignal("refresh_matchmaking"));
        _controller->RefreshMatching();
    }));
    _refillArenaButton->Clicked.Add(On([this] {
        _signalManager->Fire(ButtonClickedSignal("fightclub_refill_token"));
        _controller->RefillArenaToken();
    }));
    _signalManager->Subscribe<PlayerRewardAddedSignal>(this, &FightClubChallengeListUiHandler::Invalidate);
    _signalManager->Subscribe<PlayerDataUpdatedSignal>(this, &FightClubChallengeListUiHandler::Invalidate);
}

void FightClubChallengeListUiHandler::Show() {
    _signalManager->Fire(FightClubShowChallengeListEvent());
    Opening = true;
    BasePopupUiHandler::Show();
}

void FightClubChallengeListUiHandler::Cancel(Callback<> onHideAction) {
    Opening = false;
    _controller->ForgetChallenge();
    BasePopupUiHandler::Cancel(std::move(onHideAction));
}

void FightClubChallengeListUiHandler::SetMatchingOpponents(List opponents) {
    if (std::exchange(_matchingOpponents, opponents) != opponents) Invalidate();
}

// Others can be looked for once a minute.
void FightClubChallengeListUiHandler::ShowWait() {
    auto next = _matchingOpponents ? _matchingOpponents->EligibleForRefreshAt : std::nullopt;
    double left = next ? (*next - _clock->UtcNow()).TotalSeconds() : 0;
    int seconds = std::max(0, static_cast<int>(std::ceil(left)));
    if (std::exchange(_secondsToWait, seconds) == seconds) return;
    _refreshButton->SetInteractable(seconds == 0);
    _refreshText->SetStringID(seconds > 0 ? "BUTTON_REFRESH_LATER" : "BUTTON_REFRESH");
    _refreshText->SetTagValue("[seconds]", std::to_string(seconds));
}

void FightClubChallengeListUiHandler::Update() {
    ShowWait();
    if (!std::exchange(_invalid, false)) return;
    _arenaTokenAmountText->SetValue(DescribeTokens(_player->GetItemCount("ART")));
    _combatPointText->SetValue(std::to_string(GetCombatPoint(_controller->PlayerFightClubData())));
    size_t count = _matchingOpponents ? _matchingOpponents->Opponents.size() : 0;
    _items.Show(count, [this](FightClubChallengeListItemUiHandler& row, size_t i) {
        row.SetOpponent(_matchingOpponents->Opponents[i]);
        row.OnChallengeOnClick = On(&FightClubChallengeListUiHandler::OnOpponentTapped);
    });
}

void FightClubChallengeListUiHandler::OnOpponentTapped(const FightClubChallengeListItemUiHandler::CardData& data) {
    if (!_challengeOpponentPopup) return;
    _controller->PeekOpponent(*data->Opponent, On([this, data](const FightClubPeekOpponentEvent& peeked) {
        if (!IsActiveAndEnabled() || Object().IsLeaving) return;
        _challengeOpponentPopup->SetOpponent(data, peeked.OpponentParty);
        _challengeOpponentPopup->Show();
    }));
}

}  // namespace ZVK
