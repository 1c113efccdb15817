#pragma once

#include "foundation/BaseUiHandler.h"
#include "modes/tower/BaseTowerDataManager.h"

namespace Engine {
class Animator;
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;
class RewardListView;
class ZiviListView;

// Asks for the battle of the player's next floor: who stands there, and what there is to win. Of the first answer on,
// further ones are ignored. The way into the battle is a clip of its own, which calls `Hide` at its end.
class TowerBattlePopupUiHandler : public BasePopupUiHandler {
    COMPONENT(TowerBattlePopupUiHandler, BasePopupUiHandler)
public:
    // An empty description gives way to the usual one.
    void InitializeUi(int floorNumber, const std::string& description, int enemiesCombatPoint,
        const BaseTowerDataManager::Enemies& enemies, const BaseTowerDataManager::Rewards& rewards);
    void ShowTowerBattlePopup(Callback<> onEnterButtonPressed, Callback<> onCancelButtonPressed);
    void Show() override;
    void Hide() override;
    void OnBackButtonPressed() override;
    void ResetPopup();  // hides what it lists

protected:
    void OnCreate() override;

private:
    void Enter();

    Ref<LocalizationObject> _headerText;  // with the tag "[floor]"
    Ref<Text> _descriptionText, _opponentCombatPoint;
    std::vector<Ref<ZiviListView>> _ziviViewList;
    Ref<RewardListView> _itemViews;
    Ref<Button> _enterBattleButton, _cancelBattleButton;
    Ref<Animator> _animator;

    Callback<> _onEnterButtonPressed, _onCancelButtonPressed;
    Callback<> _onHide;  // in place of hiding
    bool _isAllowedToReceiveInput = false;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
};

}  // namespace ZVK
