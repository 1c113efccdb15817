#include "modes/tower/TowerBattlePopupUiHandler.h"

#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/TellOpened.h"
#include "foundation/UiSignals.h"
#include "views/RewardListView.h"
#include "views/ZiviListView.h"

namespace ZVK {

DEFINE_COMPONENT(TowerBattlePopupUiHandler,
    FIELDS(_headerText, _descriptionText, _opponentCombatPoint, _ziviViewList, _itemViews, _enterBattleButton,
        _cancelBattleButton, _animator),
    EVENTS())

void TowerBattlePopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _enterBattleButton->Clicked.Set(On(&TowerBattlePopupUiHandler::Enter));
    _cancelBattleButton->Clicked.Set(On(&TowerBattlePopupUiHandler::OnBackButtonPressed));
}

void TowerBattlePopupUiHandler::ResetPopup() {
    for (const auto& card : _ziviViewList) card->Object().SetActive(false);
}

void TowerBattlePopupUiHandler::InitializeUi(int floorNumber, const std::string& description, int enemiesCombatPoint,
    const BaseTowerDataManager::Enemies& enemies, const BaseTowerDataManager::Rewards& rewards) {
    ResetPopup();
    for (size_t i = 0; i < std::min(enemies.size(), _ziviViewList.size()); ++i) {
        const Shared::HeroTowerNPC* enemy = SomebodyAt(enemies[i]);
        if (!enemy) continue;
        auto hero = _heroDataLibrary->TryGetHeroFrontData(enemy->HeroId);
        if (!hero) {
            Log::Error("Hero ID {} Not Found", enemy->HeroId);
            continue;
        }
        _ziviViewList[i]->Object().SetActive(true);
        _ziviViewList[i]->Init(*hero, enemy->Level);
        _ziviViewList[i]->LevelRoot->SetActive(false);
    }
    _itemViews->Show(rewards, true);
    _headerText->SetTagValue("[floor]", std::to_string(floorNumber));
    _descriptionText->SetValue(
        description.empty() ? Localize("TOWER_ENTER_FLOOR", "LABEL_DEFAULT_DESCRIPTION") : description);
    _opponentCombatPoint->SetValue(std::to_string(enemiesCombatPoint));
}

void TowerBattlePopupUiHandler::ShowTowerBattlePopup(
    Callback<> onEnterButtonPressed, Callback<> onCancelButtonPressed) {
    Show();
    _isAllowedToReceiveInput = true;
    _onEnterButtonPressed = std::move(onEnterButtonPressed);
    _onCancelButtonPressed = std::move(onCancelButtonPressed);
}

void TowerBattlePopupUiHandler::Show() {
    _onHide = {};
    BasePopupUiHandler::Show();
    _animator->SetTrigger("Fade In");
    StartRoutine(TellOpened(_signalManager.get(), "tower_popup_ui"));
}

void TowerBattlePopupUiHandler::Hide() {
    if (_onHide) return _onHide.RunOnce();
    BasePopupUiHandler::Hide();
}

void TowerBattlePopupUiHandler::Enter() {
    if (!std::exchange(_isAllowedToReceiveInput, false)) return;
    _onHide = On([this] { _onEnterButtonPressed.RunOnce(); });
    _animator->SetTrigger("FadeOutBattle");
    _signalManager->Fire(ButtonClickedSignal("confirm_tower_battle"));
}

void TowerBattlePopupUiHandler::OnBackButtonPressed() {
    if (!std::exchange(_isAllowedToReceiveInput, false)) return;
    Cancel();
    _onCancelButtonPressed.RunOnce();
}

}  // namespace ZVK
