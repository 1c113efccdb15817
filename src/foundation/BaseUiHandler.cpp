#include "foundation/BaseUiHandler.h"

#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Fitters.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/IAudioManager.h"
#include "foundation/UiLayerSaverService.h"

namespace ZVK {

// ---- All views

DEFINE_COMPONENT(BaseUiHandler, FIELDS(), EVENTS(Show, Hide, FadeIn, AnimEventOnUiAnimationDone))

void BaseUiHandler::Show() {
    Animator* animator = std::exchange(Object().IsLeaving, false) ? Object().Get<Animator>() : nullptr;
    if (animator) {
        animator->ResetTrigger("Fade Out");  // of this very frame
        animator->SetTrigger("Fade In");
        animator->TakeTriggers();  // or the clip that ends in this very frame would still hide it
    }
    Object().SetActive(true);
}

void BaseUiHandler::Hide() {
    Object().IsLeaving = false;
    if (std::exchange(_deactivateOnHide, true)) Object().SetActive(false);
    InvokeOnHideAction();
}

void BaseUiHandler::ShowParent() {
    if (Object().Parent()) Object().Parent()->SetActive(true);
}

void BaseUiHandler::HideParent() {
    Object().IsLeaving = false;
    SceneObject* target = Object().Parent();
    if (target && target->Get<SafeArea>()) target = target->Parent();
    if (std::exchange(_deactivateOnHide, true) && target) {
        if (auto view = target->Get<BaseUiHandler>())
            view->Hide();
        else
            target->SetActive(false);
    }
    InvokeOnHideAction();
}

void BaseUiHandler::FadeIn() {
    if (!Object().IsActive() || Object().IsLeaving) Show();
    Animator::Trigger(Object().Get<Animator>(), "Fade In");
}

void BaseUiHandler::FadeOut(bool deactivate) {
    _deactivateOnHide = deactivate;
    if (!Object().IsActive()) Show();
    if (Object().IsLeaving) return;
    if (!Animator::Trigger(Object().Get<Animator>(), "Fade Out")) return Hide();
    Object().IsLeaving = true;
    OnLeave();
}

void BaseUiHandler::FadeOutWith(Callback<> onHideAction, bool deactivate) {
    if (!Object().IsLeaving)
        _onHideAction = std::move(onHideAction);
    else if (onHideAction)  // what was to follow already still does
        _onHideAction = On([before = _onHideAction, onHideAction] {
            before();
            onHideAction();
        });
    FadeOut(deactivate);
}

float BaseUiHandler::GetCurrentAnimLength() const {
    auto animator = Object().Get<Animator>();
    return animator ? animator->ClipLength() : 0;
}

void BaseUiHandler::SetUiBackgroundHandler(ZVK::UiBackgroundHandler* handler) { _uiBackgroundHandler = handler; }

void BaseUiHandler::RegisterReturnEventSubscriber(SignalManager& signalManager, Callback<> action) {
    signalManager.Subscribe<ReturnSignal>(this, [this, action](const ReturnSignal& signal) {
        if (Object().IsActiveInHierarchy() && signal.BaseUI && &signal.BaseUI->Object() == &Object()) action();
    });
}

Routine BaseUiHandler::YieldScrollRect(Ref<ScrollView> scrollRect, float value, bool activeState, bool isVertical) {
    co_await NextFrame();
    if (!scrollRect) co_return;
    if (isVertical)
        scrollRect->SetVerticalPosition(value);
    else
        scrollRect->SetHorizontalPosition(value);
    scrollRect->SetEnabled(activeState);
}

// ---- Screens and popups

DEFINE_COMPONENT(LayeredUiHandler, FIELDS(), EVENTS())

void LayeredUiHandler::Show() {
    BaseUiHandler::Show();
    EnterLayer();
    if (_audioManager) _audioManager->PlaySfx(OpenSound());
    _signalManager->Fire(OpenUISignal(this));
}

void LayeredUiHandler::Hide() {
    LeaveLayer();
    BaseUiHandler::Hide();
}

void LayeredUiHandler::EnterLayer() {
    if (!UiBackgroundHandler() || _layerMovedTo) return;
    _layerMovedTo = UiBackgroundHandler();
    _signalManager->Fire(SetUiLayerSignal(_layerMovedTo->UiLayer(), this));
}

void LayeredUiHandler::LeaveLayer() {
    if (std::exchange(_layerMovedTo, nullptr)) _signalManager->Fire(SetLastUiLayerSignal(this));
}

void LayeredUiHandler::OnLeave() { _signalManager->Fire(CloseUISignal(this)); }

void LayeredUiHandler::OnDisable() {
    LeaveLayer();
    _signalManager->Fire(CloseUISignal(this));
}

void LayeredUiHandler::Close(std::string_view sound, Callback<> onHideAction) {
    if (_audioManager) _audioManager->PlaySfx(sound);
    onHideAction ? GiveWay(std::move(onHideAction)) : FadeOutWith({}, true);
}

void LayeredUiHandler::GiveWay(Callback<> next) {
    bool isShown = Object().IsActiveInHierarchy() && !Object().IsLeaving;
    bool leavesPicture = isShown && UiBackgroundHandler() && UiBackgroundHandler()->LeavePicture();
    if (!leavesPicture) return FadeOutWith(std::move(next), true);
    SetOnHideAction(std::move(next));
    Hide();
}

DEFINE_COMPONENT(BasePopupUiHandler, FIELDS(), EVENTS())

void BasePopupUiHandler::Show() {
    Object().MoveToFront();
    LayeredUiHandler::Show();
}
void BasePopupUiHandler::Cancel(Callback<> onHideAction) { Close("SFX_ButtonCancel", std::move(onHideAction)); }

DEFINE_COMPONENT(BaseScreenUiHandler, FIELDS(), EVENTS())

// ---- Views that redraw themselves

DEFINE_COMPONENT(ReactiveBaseUiHandler, FIELDS(), EVENTS())

void ReactiveBaseUiHandler::Update() {
    if (_invalidState < 1) return;
    try {
        UpdateUI(_invalidState);
    } catch (const std::exception& failure) {
        Log::Error("{} couldn't draw itself: {}", ActualInfo().Name, failure.what());
    }
    _invalidState = 0;
}

}  // namespace ZVK
