#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {

class InventoryItemView;
class LocalizationObject;
class MudraCostView;
class MudraStatsView;

namespace Item {
class MudraLibrary;
}
namespace Shared {
struct PlayerMudraModel;
}

using Mudra = std::shared_ptr<Shared::PlayerMudraModel>;

// Base of the questions before a step with a mudra: OK closes it and takes the step.
class MudraStepPopup : public BasePopupUiHandler {
    COMPONENT(MudraStepPopup, BasePopupUiHandler)
protected:
    void OnCreate() override;
    void Ask(Callback<> onOk);
    virtual std::string_view OkActivity() const { return {}; }

private:
    Ref<Button> _okButton, _closePopupFull;
    Optional<Button> _close;
    Callback<> _onOk;
};

// Before a hero's first mudra.
class MudraUnlockPopupUiHandler : public MudraStepPopup {
    COMPONENT(MudraUnlockPopupUiHandler, MudraStepPopup)
public:
    void ShowPopup(Callback<> onOk) { Ask(std::move(onOk)); }
};

// The next level. The bonuses are rolled anew, unless the player pays to keep them.
class MudraEvolvePopupUiHandler : public MudraStepPopup {
    COMPONENT(MudraEvolvePopupUiHandler, MudraStepPopup)
public:
    void Show(Mudra mudra, Callback<bool> onOk);  // true to keep them

protected:
    void OnCreate() override;
    std::string_view OkActivity() const override { return "mudra_rankup_btn"; }

private:
    using MudraStepPopup::Show;
    void Draw();

    Ref<InventoryItemView> _iconBefore, _iconAfter;
    Ref<LocalizationObject> _rankBefore, _rankAfter, _keepCostText;
    Ref<MudraStatsView> _stats;
    Ref<MudraCostView> _costView;
    Ref<Toggle> _keepStatsToggle;
    Inject<Item::MudraLibrary> _mudraLibrary;
    Mudra _mudra;
};

// The next rank, with more levels and perhaps another bonus.
class MudraRankupPopupUiHandler : public MudraStepPopup {
    COMPONENT(MudraRankupPopupUiHandler, MudraStepPopup)
public:
    void ShowPopup(const Mudra& mudra, Callback<> onOk);

protected:
    std::string_view OkActivity() const override { return "mudra_rankup_btn"; }

private:
    Ref<InventoryItemView> _mudraBefore, _mudraAfter;
    Ref<MudraCostView> _costView;
    Ref<LocalizationObject> _rankBeforeText, _rankAfterText;
    Ref<Text> _maxLvlBeforeText, _maxLvlAfterText, _slotBeforeText, _slotAfterText;
    Inject<Item::MudraLibrary> _mudraLibrary;
};

// All bonuses anew, for diamonds.
class MudraRerollPopupUiHandler : public MudraStepPopup {
    COMPONENT(MudraRerollPopupUiHandler, MudraStepPopup)
public:
    void ShowPopup(const Mudra& mudra, int cost, Callback<> onOk);

private:
    Ref<LocalizationObject> _costText;
    Ref<MudraStatsView> _stats;
};

}  // namespace ZVK
