#include "modes/league/FightClubVersusUiHandler.h"

#include "engine/widgets/Button.h"
#include "foundation/GameState.h"
#include "foundation/UiLayerSaverService.h"

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(FightClubVersusUiHandler,
    FIELDS(_playerUiInfo, _opponentUiInfo, _playerCharacters, _opponenetCharacters, _backgroundButton),
    EVENTS(FadeInComplete))

void FightClubVersusUiHandler::OnCreate() {
    _backgroundButton->SetInteractable(false);
    _backgroundButton->Clicked.Set(On([this] {
        _backgroundButton->SetInteractable(false);
        FadeOut();
        InvokeOnHideAction();  // the battle gets ready behind it
    }));
}

void FightClubVersusUiHandler::FadeInComplete() { _backgroundButton->SetInteractable(true); }

void FightClubVersusUiHandler::SetPlayerData(std::shared_ptr<PlayerFightClubDataModel> player) {
    if (std::exchange(_playerData, player) != player) Invalidate();
}
void FightClubVersusUiHandler::SetOpponentData(std::shared_ptr<MatchingOpponent> opponent) {
    if (std::exchange(_opponentData, opponent) != opponent) Invalidate();
}

void FightClubVersusUiHandler::Update() {
    if (std::exchange(_valid, true)) return;
    _playerUiInfo->Object().SetActive(_playerData != nullptr);
    if (_playerData) _playerUiInfo->SetData(Portray(_playerData));
    _opponentUiInfo->Object().SetActive(_opponentData != nullptr);
    if (!_opponentData) return;
    auto side = Portray(_opponentData);
    if (!side->CombatPoint) side->CombatPoint = _opponentData->CombatPoint;
    _opponentUiInfo->SetData(side);
}

void FightClubVersusUiHandler::Show() {
    BaseUiHandler::Show();
    if (UiBackgroundHandler()) _signalManager->Fire(SetUiLayerSignal(UiBackgroundHandler()->UiLayer(), this));
}

void FightClubVersusUiHandler::Hide() {
    if (UiBackgroundHandler()) {
        UiBackgroundHandler()->LeavePicture();    // the battle comes out of the dark,
        UiBackgroundHandler()->HideBackground();  // and not out of the formation
        _signalManager->Fire(SetLastUiLayerSignal(this));
    }
    BaseUiHandler::Hide();
}

}  // namespace ZVK
