#pragma once

#include "engine/Component.h"
#include "foundation/SignalManager.h"

namespace Engine {
class ScrollView;
}  // namespace Engine

namespace ZVK {

class IAudioManager;
class UiBackgroundHandler;

// Anything that can be shown and hidden.
struct IUiHandler {
    virtual ~IUiHandler() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

// Base of every screen, panel and popup: one way to show and hide it, with its "Fade In" and "Fade Out" clips, and to
// hear of the back key. The clip "Fade Out" calls `Hide` at its end. Until then nothing but `Show` or `FadeIn` brings
// the view back: it takes no taps, its animator no triggers, and a second `FadeOut` only adds what follows.
class BaseUiHandler : public Component, public IUiHandler {
    COMPONENT(BaseUiHandler, Component)
public:
    void Show() override;
    // Deactivates the object, unless the last `FadeOut` said otherwise, and runs the on-hide action.
    void Hide() override;
    virtual void ShowParent();
    virtual void HideParent();

    virtual void FadeIn();
    virtual void FadeOut() { FadeOut(true); }
    void FadeOut(bool deactivate);  // these two keep the stored action
    virtual void FadeOut(Callback<> onHideAction) { FadeOutWith(std::move(onHideAction), true); }
    void FadeOutWith(Callback<> onHideAction, bool deactivate);

    float GetCurrentAnimLength() const;  // of the clip now playing, in seconds; 0 without one
    virtual void OnBackButtonPressed() {}

    void SetOnHideAction(Callback<> action) { _onHideAction = std::move(action); }
    void SetOnUiAnimationDoneAction(Callback<> action) { _onUiAnimationDone = std::move(action); }
    void InvokeOnHideAction() { _onHideAction.RunOnce(); }
    void InvokeOnUiAnimationDone() { _onUiAnimationDone.RunOnce(); }
    void AnimEventOnUiAnimationDone() { InvokeOnUiAnimationDone(); }  // called by clips

    // The background of the UI layer that this view belongs to, or none.
    ZVK::UiBackgroundHandler* UiBackgroundHandler() const { return _uiBackgroundHandler.get(); }
    void SetUiBackgroundHandler(ZVK::UiBackgroundHandler* handler);

protected:
    virtual void OnLeave() {}  // its clip "Fade Out" begins
    // Runs the action for every back key that is meant for this view.
    void RegisterReturnEventSubscriber(SignalManager& signalManager) {
        RegisterReturnEventSubscriber(signalManager, On([this] { OnBackButtonPressed(); }));
    }
    void RegisterReturnEventSubscriber(SignalManager& signalManager, Callback<> action);
    // Waits a frame, in which the content is laid out, then scrolls to a place and locks or frees the view.
    Routine YieldScrollRect(
        Ref<ScrollView> scrollRect, float normalizedValue, bool activeState, bool isVertical = true);

private:
    Callback<> _onUiAnimationDone, _onHideAction;
    bool _deactivateOnHide = true;
    Ref<ZVK::UiBackgroundHandler> _uiBackgroundHandler;
};

// Full screens and popups move the UI layer while they are shown, and stand in the back-key controller's stacks.
class LayeredUiHandler : public BaseUiHandler {
    COMPONENT(LayeredUiHandler, BaseUiHandler)
public:
    void Show() override;
    void Hide() override;
    // Moves the UI layer up to the view's own, unless it is there for this view already. Views that outlive a scene do
    // it again in the next one.
    void EnterLayer();
    // Closes at once, so that what `next` opens comes out of its picture, and not out of the page below.
    void GiveWay(Callback<> next);

protected:
    void OnCreate() override { RegisterReturnEventSubscriber(*_signalManager); }
    void OnLeave() override;
    void OnDisable() override;
    virtual std::string_view OpenSound() const = 0;
    void Close(std::string_view sound, Callback<> onHideAction);

    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;

private:
    void LeaveLayer();
    Ref<ZVK::UiBackgroundHandler> _layerMovedTo;  // nothing has moved it back yet
};

class BasePopupUiHandler : public LayeredUiHandler {
    COMPONENT(BasePopupUiHandler, LayeredUiHandler)
public:
    void Show() override;  // in front of those that are open
    using BaseUiHandler::FadeOut;
    void FadeOut(Callback<> next) override { GiveWay(std::move(next)); }
    virtual void Cancel() { Cancel({}); }
    virtual void Cancel(Callback<> onHideAction);
    void OnBackButtonPressed() override { Cancel(); }

protected:
    std::string_view OpenSound() const override { return "SFX_PopupOpen"; }
};

class BaseScreenUiHandler : public LayeredUiHandler {
    COMPONENT(BaseScreenUiHandler, LayeredUiHandler)
public:
    using BaseUiHandler::FadeOut;
    // For whoever opens it in place of something else: brings that back when the player closes this screen.
    void SetWayBack(Callback<> wayBack) { _wayBack = std::move(wayBack); }
    void FadeOut() override { FadeOutWith({}, true); }
    void CloseScreen() { CloseScreen(TakeWayBack()); }
    void CloseScreen(Callback<> onHideAction) { Close("SFX_ScreenBack", std::move(onHideAction)); }
    void OnBackButtonPressed() override { CloseScreen(); }

protected:
    Callback<> TakeWayBack() { return std::exchange(_wayBack, {}); }
    std::string_view OpenSound() const override { return "SFX_ScreenOpen"; }

private:
    Callback<> _wayBack;
};

// Redraws itself once in the next frame, however often it was invalidated.
class ReactiveBaseUiHandler : public BaseUiHandler {
    COMPONENT(ReactiveBaseUiHandler, BaseUiHandler)
public:
    void Invalidate(int state = 1) { _invalidState = std::max(_invalidState, state); }
    bool IsInvalid() const { return _invalidState > 0; }

protected:
    void Update() override;
    virtual void UpdateUI(int /*invalidState*/) {}

private:
    int _invalidState = 1;  // a new view draws itself in its first frame
};

}  // namespace ZVK
