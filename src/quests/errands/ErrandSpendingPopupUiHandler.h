#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

class ErrandCardHandler;
class LocalizationObject;
class PlayerDataManager;

// Asks before diamonds are spent on errands. It is handed what to do with the price that the player agreed to, and
// stays locked from then on, until whoever asked closes it.
class ErrandSpendingPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(ErrandSpendingPopupUiHandler, BasePopupUiHandler)
public:
    // To have the heroes back at once. The price falls while they are on their way.
    void Setup(ErrandCardHandler& card, Callback<int> confirm);
    // To have other errands on the board. Who can't pay learns it after his Yes.
    void Setup(int resetCost, Callback<int> confirm);
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;
    void Update() override;

private:
    void Ask(Callback<int> confirm, const char* question, const char* yes);
    void ShowCost(int cost);
    void ShowHeld();
    void SayYes();

    Ref<LocalizationObject> _mainInfoText, _yesButtonText;
    Ref<Text> _playerCurrencyAmountText;
    Ref<Button> _yesButton, _noButton, _closePopupFullButton;

    Inject<PlayerDataManager> _player;
    Ref<ErrandCardHandler> _currentErrand;
    Callback<int> _confirm;
    int _cost = 0;
    bool _isAllowingInput = false;
};

}  // namespace ZVK
