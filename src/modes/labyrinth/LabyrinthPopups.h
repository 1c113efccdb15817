#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "modes/labyrinth/LabyrinthDataManager.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

class LabyrinthHeroList;
class LabyrinthView;
class LocalizationObject;
class PlayerHeroes;
class RewardListView;
class ZiviListView;
struct IHeroFrontLibrary;

// The popups of the labyrinth's scene. The scene fills them, and they live as long as it does.

// The battle behind a door: who stands there, and what there is to win.
class LabyrinthBattlePopupUiHandler : public BasePopupUiHandler {
    COMPONENT(LabyrinthBattlePopupUiHandler, BasePopupUiHandler)
public:
    void SetupBattlePopup(int doorIndex, int gateLevel, const LabyrinthDataManager::Enemies& labyrinthEnemies,
        int enemyCombatPoint, const LabyrinthDataManager::Reward& rewardDataModel);
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    void Enter();

    Ref<LocalizationObject> _gateName;  // with the tag "[gate]"
    Ref<LocalizationObject> _description;
    Ref<Text> _opponentCombatPoint;
    Rows<ZiviListView> _ziviList;
    Ref<RewardListView> _itemList;
    Ref<Button> _enterButton, _cancelButton;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<LabyrinthDataManager> _labyrinthData;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<LabyrinthView> _view;
};

// A reward that is shown: before its door is opened, or when it is there to be taken.
class EventPopup : public BasePopupUiHandler {
    COMPONENT(EventPopup, BasePopupUiHandler)
public:
    void Ask(const LabyrinthDataManager::Reward& rewards, Callback<> onOK, Callback<> onCancel);
    void SetHeader(const char* text);
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    void Accept();

    Ref<LocalizationObject> HeaderText;
    Ref<RewardListView> ItemContainer;
    Ref<Button> OkButton;
    Optional<Button> CancelButton;
    Optional<SceneObject> Nothing;  // shown in place of rewards
    Callback<> _onOK, _onCancel;
};

// Chests, and the stairs with theirs.
class LabyrinthEventPopupUiHandler : public Component {
    COMPONENT(LabyrinthEventPopupUiHandler, Component)
public:
    void SetupEventPopup(const LabyrinthDataManager::Reward& rewardDataModel, Callback<> onEventOK,
        Callback<> onEventCancel, Shared::LabyrinthRoomType roomType);
    // However it is closed, the player takes the reward. `onEventOK` follows.
    void SetupEventClaimPopup(const LabyrinthDataManager::Reward& rewardDataModel, Callback<> onEventOK);

private:
    Ref<EventPopup> _preview, _claim;
    Inject<LabyrinthDataManager> _labyrinthData;
};

// Asks before a healing room, and lists whom it will heal.
class LabyrinthHealingPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(LabyrinthHealingPopupUiHandler, BasePopupUiHandler)
public:
    void ShowLabyrinthHealingPopup(Callback<> okButtonAction, Callback<> cancelButtonAction);
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    Ref<LabyrinthHeroList> _ziviList;
    Ref<Button> _okButton, _cancelButton;
    Callback<> _okButtonAction, _cancelButtonAction;
};

// The panel on which the heroes drink an elixir.
class LabyrinthElixirPopupUiHandler : public BaseUiHandler {
    COMPONENT(LabyrinthElixirPopupUiHandler, BaseUiHandler)
public:
    void ToggleElixir(bool toggleValue);
    Event<> OnElixirSuccess, OnElixirFailed, OnElixirInsufficient;

protected:
    void OnCreate() override;

private:
    void Use();

    Ref<LabyrinthHeroList> _ziviList;
    Ref<Text> _currentElixir, _nextElixir;
    Ref<Button> _useButton;
    Inject<LabyrinthDataManager> _labyrinthData;
};

// What the explorer has learned in a battle. Bonuses are in percent.
class LabyrinthRewardPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(LabyrinthRewardPopupUiHandler, BasePopupUiHandler)
public:
    void SetupRewardPopup(
        int statsBefore, int statsAfter, int explorerLevelBefore, int explorerLevelAfter, Callback<> onOKButton);
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    Ref<Text> _statsBefore, _statsAfter, _explorerLevelBefore, _explorerLevelAfter;
    Ref<Button> _okButton;
    Callback<> _onOKButton;
};

}  // namespace ZVK
