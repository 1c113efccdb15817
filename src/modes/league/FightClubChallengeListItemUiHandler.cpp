#include "modes/league/FightClubChallengeListItemUiHandler.h"

#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/LocalizationObject.h"
#include "foundation/Scheduler.h"
#include "views/PlayerAvatarView.h"

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(FightClubChallengeListItemUiHandler,
    FIELDS(_playerAvatar, _nameText, _combatPointText, _ladderPointText, _ladderPointIncText, _background, _button,
        _ladderPointContainer, _glow, _label, _win, _lose, _guard),
    EVENTS())

namespace {

std::string NumberOr(const std::optional<int>& number, const char* none) {
    return number ? std::to_string(*number) : none;
}

}  // namespace

void FightClubChallengeListItemUiHandler::SetOpponent(std::shared_ptr<MatchingOpponent> opponent) {
    auto data = Portray(opponent);
    data->CombatPoint = opponent->CombatPoint;
    if (auto add = GetItem<LadderPointAdd>(opponent)) data->LadderPointIncrease = add->Point;
    data->LadderIncreaseLabel = data->Glow = data->Background = true;
    data->Opponent = std::move(opponent);
    SetData(data, On(&FightClubChallengeListItemUiHandler::ChallengeTap));
}

void FightClubChallengeListItemUiHandler::SetHistory(const FightClubBattleHistoryDataModel& fight, Action onClick) {
    auto data = Portray(fight.Detail);
    bool isChallenger = fight.ChallengerId == _player->PlayerId();
    data->Win = fight.Won == isChallenger;
    data->IsOnGuard = !isChallenger;
    // Who stands at the beginning of his tier loses nothing.
    if (isChallenger && (fight.Won || fight.LadderPoint != 0)) data->LadderPointIncrease = fight.LadderPoint;
    data->Background = true;
    SetData(data, std::move(onClick));
}

void FightClubChallengeListItemUiHandler::SetData(CardData data, Action onClick) {
    if (_data != data) Invalidate();
    _data = std::move(data);
    _button->SetInteractable(static_cast<bool>(onClick));
    _button->Clicked.Set(On([this, onClick] { onClick(_data); }));
}

void FightClubChallengeListItemUiHandler::ChallengeTap(const CardData& data) {
    if (std::exchange(_challenging, true)) return;
    _scheduler->AddScheduledAction(0.1f, On(&FightClubChallengeListItemUiHandler::Invalidate));
    _signalManager->Fire(ButtonClickedSignal("fightclub_challenge_opponent_open"));
    OnChallengeOnClick(data);
}

void FightClubChallengeListItemUiHandler::OnEnable() {
    _invalid = true;
    _challenging = false;
}

void FightClubChallengeListItemUiHandler::Update() {
    if (_combatTextPlace) _combatPointText->Object().SetSiblingIndex(*std::exchange(_combatTextPlace, std::nullopt));
    if (_invalid && _data) Redraw();
}

void FightClubChallengeListItemUiHandler::Redraw() {
    _invalid = _challenging = false;
    _playerAvatar->SetAvatar(_data->Avatar);
    _playerAvatar->SetFrame(_data->Frame);
    _nameText->SetTagValue("[playerName]", _data->Name);
    _ladderPointText->SetValue(NumberOr(_data->LadderPoint, ""));
    _combatPointText->SetValue(NumberOr(_data->CombatPoint, "?"));
    // For a frame it is laid out before its neighbours, which follow its new width.
    _combatTextPlace = _combatPointText->Object().SiblingIndex();
    _combatPointText->Object().SetSiblingIndex(0);
    _ladderPointIncText->SetValue(_data->LadderPointIncrease ? DescribeChange(*_data->LadderPointIncrease) : "+");
    _ladderPointIncText->SetStyle(_data->LadderPointIncrease.value_or(0) < 0 ? "paper power" : "paper gain");
    _glow->SetActive(_data->Glow.value_or(false));
    _label->SetActive(_data->LadderIncreaseLabel.value_or(false));
    _win->SetActive(_data->Win.value_or(false));
    _lose->SetActive(!_data->Win.value_or(true));
    _guard->SetActive(_data->IsOnGuard);
    _ladderPointContainer->SetActive(_data->LadderPointIncrease.has_value());
    _background->SetEnabled(_data->Background.value_or(false));
}

}  // namespace ZVK
