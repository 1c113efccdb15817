#pragma once

#include "engine/Input.h"
#include "foundation/GameState.h"
#include "foundation/UiSignals.h"

#include <vector>

namespace Engine {
class Screen;
}  // namespace Engine

namespace ZVK {

struct IUiLayerSaverService;

// Gives the device's back key to the topmost popup, or else to the topmost screen; with nothing open it asks to close
// the application. The view itself decides what closing means. While one is on its way out, nothing takes the key: who
// presses it twice in a moment hasn't seen what comes to light. What keeps the finger from a view, such as the curtain
// and the loading overlay, keeps the key from it, too.
class BackButtonController : public Component, public IInitializable {
    COMPONENT(BackButtonController, Component)
public:
    void Initialize() override;
    void SetBackButtonActive(bool isActive) { _isBackButtonActive = isActive; }

protected:
    void Update() override;

private:
    using Stack = std::vector<Ref<BaseUiHandler>>;  // the newest last
    Stack& StackOf(BaseUiHandler& ui);
    void AddToQueue(const OpenUISignal& signal);
    void RemoveFromQueue(const CloseUISignal& signal);
    bool IsCovered(const BaseUiHandler& ui) const;
    BaseUiHandler* TopOf(Stack& stack) const;
    static bool IsLeaving(const BaseUiHandler* ui);
    bool IsHeldOff(const BaseUiHandler* top) const;

    Inject<SignalManager> _signalManager;
    Inject<Input> _input;
    Inject<Screen> _screen;
    Inject<IUiLayerSaverService, Maybe> _layers;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<ICampaignState, Maybe> _campaignPlayer;
    Stack _popupUIStack, _screenUIStack;
    Ref<BaseUiHandler> _closedLast;
    bool _isBackButtonActive = false;
};

}  // namespace ZVK
