#pragma once

#include "engine/Record.h"
#include "foundation/SignalManager.h"

#include <string>

// What the player just did, told so that a waiting step of the tutorial can go on. Features add their own the same way.

namespace ZVK {

enum class ActionType {
    None,
    MainUIClick,
    WindowOpened,
    PopupDisplayed,
    ZiviInventoryClicked,
    ButtonClick,
    ZiviLevelUp,
    SelectZivi,
    MainMenuChanged,
    ZiviEnergyFilled,
    ZiviSkillActiveCharging,
    SceneLoaded,
    TurnStarted,
    TurnEnded,
    BattleVictory,
    FormationChange,
    CollectPassiveIncome,
    BattleReady,
    OpenZiviDetail,
    ZiviCastSkill,
    ZiviPassiveSkill,
    OpenShard,
    SingleGachaSuccess,
    ClaimDailyLogin,
    CraftEquipmentDone,
    StartZiviSynth,
    SelectZiviMaterial,
    ZiviSynthSuccess,
    VNFinished,
    ShowBattleEnemyZiviDetail,
    CloseBattleEnemyZiviDetail,
    ShowBattleZiviDetail,
    CloseBattleZiviDetail,
    ElementFilterSelected,
    OpenZiviDetailIndex,
    MultipleGachaSyccess
};
ENUM_NAMES(ActionType, None, MainUIClick, WindowOpened, PopupDisplayed, ZiviInventoryClicked, ButtonClick, ZiviLevelUp,
    SelectZivi, MainMenuChanged, ZiviEnergyFilled, ZiviSkillActiveCharging, SceneLoaded, TurnStarted, TurnEnded,
    BattleVictory, FormationChange, CollectPassiveIncome, BattleReady, OpenZiviDetail, ZiviCastSkill, ZiviPassiveSkill,
    OpenShard, SingleGachaSuccess, ClaimDailyLogin, CraftEquipmentDone, StartZiviSynth, SelectZiviMaterial,
    ZiviSynthSuccess, VNFinished, ShowBattleEnemyZiviDetail, CloseBattleEnemyZiviDetail, ShowBattleZiviDetail,
    CloseBattleZiviDetail, ElementFilterSelected, OpenZiviDetailIndex, MultipleGachaSyccess)

// The label says with what: the id of a button, a hero or a banner, the number of a turn. Its case doesn't count.
struct ActivitySignal : ISignal {
    ActivitySignal(ActionType type, std::string label) : Type(type), ActionLabel(std::move(label)) {}
    ActionType Type;
    std::string ActionLabel;
};

// One kind of activity in one line.
#define ACTIVITY(Signal, Action)                                                                                       \
    struct Signal : ActivitySignal {                                                                                   \
        explicit Signal(std::string label = {}) : ActivitySignal(ActionType::Action, std::move(label)) {}              \
    }

// Menus
struct ButtonClickedSignal : ActivitySignal {
    explicit ButtonClickedSignal(std::string label = {}) : ActivitySignal(ActionType::ButtonClick, std::move(label)) {}
    std::string_view SoundName() const override { return "SFX_ButtonAccept"; }
};
ACTIVITY(WindowOpenedActivitySignal, WindowOpened);
ACTIVITY(CollectPassiveIncomeActivitySignal, CollectPassiveIncome);
ACTIVITY(ClaimDailyBonusActivitySignal, ClaimDailyLogin);
ACTIVITY(EquipmentCraftSuccessSignal, CraftEquipmentDone);
ACTIVITY(FinishedVNSignal, VNFinished);

// Heroes
struct ZiviLevelUpSignal : ActivitySignal {
    ZiviLevelUpSignal(std::string id, int level)
        : ActivitySignal(ActionType::ZiviLevelUp, std::to_string(level)), Id(std::move(id)), Level(level) {}
    std::string Id;
    int Level;
};
ACTIVITY(OpenZiviDetailSIgnal, OpenZiviDetail);
ACTIVITY(OpenZiviDetailIndexSignal, OpenZiviDetailIndex);
ACTIVITY(ElementFilterSelectedSignal, ElementFilterSelected);
ACTIVITY(EnableScrollRectZiviSelectionSignal, ElementFilterSelected);
ACTIVITY(DisableScrollRectZiviSelectionSignal, ElementFilterSelected);
ACTIVITY(SingleGachaSuccessSignal, SingleGachaSuccess);
ACTIVITY(MultipleGachaSuccessSignal, MultipleGachaSyccess);
ACTIVITY(StartZiviSyncSignal, StartZiviSynth);
ACTIVITY(ZiviSynthSelectMaterialSignal, SelectZiviMaterial);
ACTIVITY(ZiviSynthSuccessSignal, ZiviSynthSuccess);

// Battles
ACTIVITY(BattleFormationReadySignal, BattleReady);
ACTIVITY(FormationChangeActivitySignal, FormationChange);
ACTIVITY(BattleTurnStartedSignal, TurnStarted);
ACTIVITY(BattleTurnEndedSignal, TurnEnded);
ACTIVITY(BattleVictorySignal, BattleVictory);
ACTIVITY(ShowEnemyDetailPopup, ShowBattleEnemyZiviDetail);
ACTIVITY(CloseEnemyDetailPopup, CloseBattleEnemyZiviDetail);
ACTIVITY(ShowBattleZiviDetailPopup, ShowBattleZiviDetail);
ACTIVITY(CloseBattleZiviDetailPopup, CloseBattleZiviDetail);

}  // namespace ZVK
