#include "quests/errands/ErrandSpendingPopupUiHandler.h"

#include "data/errands/ErrandDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/WhileShown.h"
#include "quests/errands/ErrandCardHandler.h"
#include "views/DisplayPlayerDataHandler.h"

namespace ZVK {

DEFINE_COMPONENT(ErrandSpendingPopupUiHandler,
    FIELDS(_mainInfoText, _yesButtonText, _playerCurrencyAmountText, _yesButton, _noButton, _closePopupFullButton),
    EVENTS())

void ErrandSpendingPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _yesButton->Clicked.Add(On(&ErrandSpendingPopupUiHandler::SayYes));
    _noButton->Clicked.Add(On(&ErrandSpendingPopupUiHandler::OnBackButtonPressed));
    _closePopupFullButton->Clicked.Add(On(&ErrandSpendingPopupUiHandler::OnBackButtonPressed));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &ErrandSpendingPopupUiHandler::ShowHeld);
}

void ErrandSpendingPopupUiHandler::OnBackButtonPressed() {
    if (_isAllowingInput) Cancel();
}

void ErrandSpendingPopupUiHandler::Setup(ErrandCardHandler& card, Callback<int> confirm) {
    _currentErrand = &card;
    ShowCost(card.CurrentSpeedupCost());
    Ask(std::move(confirm), "LABEL_SPEEDUP_ERRANDS", "BUTTON_SPEED_UP");
}

void ErrandSpendingPopupUiHandler::Setup(int resetCost, Callback<int> confirm) {
    _currentErrand = nullptr;
    ShowCost(resetCost);
    Ask(std::move(confirm), resetCost == 0 ? "LABEL_REFRESH_ERRANDS_FREE" : "LABEL_REFRESH_ERRANDS", "BUTTON_REFRESH");
}

void ErrandSpendingPopupUiHandler::Ask(Callback<int> confirm, const char* question, const char* yes) {
    _confirm = std::move(confirm);
    _mainInfoText->SetStringID(question);
    _yesButtonText->SetStringID(yes);
    ShowHeld();
    _isAllowingInput = true;
    Show();
}

void ErrandSpendingPopupUiHandler::ShowHeld() {
    constexpr auto currency = ErrandDataManager::ErrandSpendingCurrency;
    _playerCurrencyAmountText->SetValue(PurseAmount::Write(_player->GetCurrency(currency)));
    _yesButton->SetInteractable(!_currentErrand || _player->CheckResourceAvailability(currency, _cost));
}

void ErrandSpendingPopupUiHandler::ShowCost(int cost) {
    _cost = cost;
    _mainInfoText->SetTagValue("[spendValue]", ToCurrency(cost));
}

void ErrandSpendingPopupUiHandler::Update() {
    if (!_currentErrand || !_isAllowingInput) return;
    if (!_currentErrand->IsCountingDownTimeLeft()) {  // they are back already
        _isAllowingInput = false;
        return FadeOut();
    }
    if (int cost = _currentErrand->CurrentSpeedupCost(); cost != _cost) ShowCost(cost);
}

void ErrandSpendingPopupUiHandler::SayYes() {
    if (!std::exchange(_isAllowingInput, false)) return;
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    _confirm(_cost);
}

}  // namespace ZVK
