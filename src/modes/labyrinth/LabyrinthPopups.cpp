#include "modes/labyrinth/LabyrinthPopups.h"

#include "data/player/PlayerHeroes.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationObject.h"
#include "foundation/UiSignals.h"
#include "modes/labyrinth/LabyrinthHeroList.h"
#include "modes/labyrinth/LabyrinthView.h"
#include "views/RewardListView.h"
#include "views/ZiviListView.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(LabyrinthBattlePopupUiHandler,
    FIELDS(_gateName, _description, _opponentCombatPoint, _ziviList, _itemList, _enterButton, _cancelButton), EVENTS())
DEFINE_COMPONENT(EventPopup, FIELDS(HeaderText, ItemContainer, OkButton, CancelButton, Nothing), EVENTS())
DEFINE_COMPONENT(LabyrinthEventPopupUiHandler, FIELDS(_preview, _claim), EVENTS())
DEFINE_COMPONENT(LabyrinthHealingPopupUiHandler, FIELDS(_ziviList, _okButton, _cancelButton), EVENTS())
DEFINE_COMPONENT(LabyrinthElixirPopupUiHandler, FIELDS(_ziviList, _currentElixir, _nextElixir, _useButton), EVENTS())
DEFINE_COMPONENT(LabyrinthRewardPopupUiHandler,
    FIELDS(_statsBefore, _statsAfter, _explorerLevelBefore, _explorerLevelAfter, _okButton), EVENTS())

namespace {

const RewardItems& ItemsOf(const LabyrinthDataManager::Reward& reward) {
    static const RewardItems none;
    return reward ? reward->Rewards : none;
}

}  // namespace

// ---- Battles

void LabyrinthBattlePopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _enterButton->Clicked.Add(On(&LabyrinthBattlePopupUiHandler::Enter));
    _cancelButton->Clicked.Add(On(&LabyrinthBattlePopupUiHandler::OnBackButtonPressed));
}

void LabyrinthBattlePopupUiHandler::SetupBattlePopup(int doorIndex, int gateLevel,
    const LabyrinthDataManager::Enemies& labyrinthEnemies, int enemyCombatPoint,
    const LabyrinthDataManager::Reward& rewardDataModel) {
    FadeIn();
    _gateName->SetTagValue("[gate]", std::to_string(doorIndex + 1));
    _ziviList.Clear();
    for (const auto& enemy : labyrinthEnemies) {
        if (!LabyrinthDataManager::IsWaiting(enemy.get())) continue;
        auto hero = _heroDataLibrary->TryGetHeroFrontData(enemy->HeroId);
        if (hero)
            _ziviList.Add([&](ZiviListView& card) {
                card.Init(*hero, gateLevel);
                card.LevelRoot->SetActive(false);
            });
        else
            Log::Warning("Hero with ID {} Doesn't Exist", enemy->HeroId);
    }
    _opponentCombatPoint->SetValue(std::to_string(enemyCombatPoint));
    _itemList->Show(ItemsOf(rewardDataModel), true);
    // With all heroes down there would be nobody to choose from.
    bool canFight = std::ranges::any_of(_playerHeroes->HeroFrontDetails,
        [this](const auto& hero) { return _labyrinthData->GetHeroCondition(hero.first).HealthRatio > 0; });
    _description->SetStringID(canFight ? "LABEL_DESCRIPTION" : "LABEL_ALL_FALLEN");
    _enterButton->SetInteractable(canFight);
}

void LabyrinthBattlePopupUiHandler::Enter() {
    FadeOut();
    _view->InitiateBattle();
    _signalManager->Fire(ButtonClickedSignal("labyrinth_enter_battle"));
}

void LabyrinthBattlePopupUiHandler::OnBackButtonPressed() {
    _view->SetRoomSelectionAllowance(true);
    Cancel();
}

// ---- Chests and stairs

void EventPopup::OnCreate() {
    BasePopupUiHandler::OnCreate();
    OkButton->Clicked.Add(On(&EventPopup::Accept));
    if (CancelButton) CancelButton->Clicked.Add(On(&EventPopup::OnBackButtonPressed));
}

void EventPopup::Ask(const LabyrinthDataManager::Reward& rewards, Callback<> onOK, Callback<> onCancel) {
    _onOK = std::move(onOK);
    _onCancel = std::move(onCancel);
    FadeIn();
    ItemContainer->Show(ItemsOf(rewards), true);
    if (!Nothing) return;
    Nothing->SetActive(ItemsOf(rewards).empty());
    Nothing->Get<LocalizationObject>()->SetStringID(rewards ? "LABEL_EMPTY" : "LABEL_UNKNOWN");
}

void EventPopup::SetHeader(const char* text) { HeaderText->SetStringID(text); }

void EventPopup::Accept() {
    _signalManager->Fire(ButtonClickedSignal("labyrinth_popup_event_ok"));
    FadeOut();
    _onOK.RunOnce();
}

void EventPopup::OnBackButtonPressed() {
    Cancel();
    _onCancel.RunOnce();
}

void LabyrinthEventPopupUiHandler::SetupEventPopup(const LabyrinthDataManager::Reward& rewardDataModel,
    Callback<> onEventOK, Callback<> onEventCancel, Shared::LabyrinthRoomType roomType) {
    _preview->SetHeader(roomType == Shared::LabyrinthRoomType::Stairs ? "HEADER_STAIRS" : "HEADER_EVENT");
    _preview->Ask(rewardDataModel, std::move(onEventOK), std::move(onEventCancel));
}

void LabyrinthEventPopupUiHandler::SetupEventClaimPopup(
    const LabyrinthDataManager::Reward& rewardDataModel, Callback<> onEventOK) {
    if (!rewardDataModel) Log::Error("Reward Data Equal Null");
    Callback<> claim = On([this, onEventOK] { _labyrinthData->ClaimReward(onEventOK); });
    _claim->Ask(rewardDataModel, claim, claim);
}

// ---- Fountains

void LabyrinthHealingPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _okButton->Clicked.Add(On([this] {
        FadeOut();
        _signalManager->Fire(ButtonClickedSignal("labyrinth_confirm_healing"));
        _okButtonAction.RunOnce();
    }));
    _cancelButton->Clicked.Add(On(&LabyrinthHealingPopupUiHandler::OnBackButtonPressed));
}

void LabyrinthHealingPopupUiHandler::ShowLabyrinthHealingPopup(
    Callback<> okButtonAction, Callback<> cancelButtonAction) {
    _okButtonAction = std::move(okButtonAction);
    _cancelButtonAction = std::move(cancelButtonAction);
    FadeIn();
    _ziviList->Show([](float health, float) { return health > 0 && health < 1; });
}

void LabyrinthHealingPopupUiHandler::OnBackButtonPressed() {
    Cancel();
    _cancelButtonAction.RunOnce();
}

// ---- Elixirs

void LabyrinthElixirPopupUiHandler::OnCreate() { _useButton->Clicked.Add(On(&LabyrinthElixirPopupUiHandler::Use)); }

void LabyrinthElixirPopupUiHandler::ToggleElixir(bool toggleValue) {
    if (!toggleValue) return FadeOut();
    FadeIn();
    int count = _labyrinthData->GetElixirCount();
    _currentElixir->SetValue(std::to_string(count));
    _nextElixir->SetValue(std::to_string(std::max(count - 1, 0)));
    _ziviList->Show([](float health, float energy) { return health < 1 || energy < 1; });
    _useButton->SetInteractable(!_ziviList->IsEmpty());
}

void LabyrinthElixirPopupUiHandler::Use() {
    if (_labyrinthData->GetElixirCount() < 1) return OnElixirInsufficient();
    _labyrinthData->DrinkElixir(On([this](bool isDrunk) { isDrunk ? OnElixirSuccess() : OnElixirFailed(); }));
}

// ---- After a battle

void LabyrinthRewardPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _okButton->Clicked.Add(On(&LabyrinthRewardPopupUiHandler::OnBackButtonPressed));
}

void LabyrinthRewardPopupUiHandler::SetupRewardPopup(
    int statsBefore, int statsAfter, int explorerLevelBefore, int explorerLevelAfter, Callback<> onOKButton) {
    _statsBefore->SetValue(std::to_string(statsBefore) + "%");
    _statsAfter->SetValue(std::to_string(statsAfter) + "%");
    _explorerLevelBefore->SetValue(std::to_string(explorerLevelBefore));
    _explorerLevelAfter->SetValue(std::to_string(explorerLevelAfter));
    _onOKButton = std::move(onOKButton);
    FadeIn();
}

void LabyrinthRewardPopupUiHandler::OnBackButtonPressed() {
    _signalManager->Fire(ButtonClickedSignal("labyrinth_reward_ok"));
    FadeOut();
    _onOKButton.RunOnce();
}

}  // namespace ZVK
