#include "battle/view/ManualBattleActionUIObject.h"

#include "engine/SceneObject.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(ManualBattleActionUIObject, FIELDS(), EVENTS())

bool ManualBattleActionUIObject::InitializeManualActionUI(
    std::shared_ptr<const IContentData> content, bool useFadeIn, Callback<> onFinished) {
    _useFadeIn = useFadeIn;
    _onFinished = std::move(onFinished);
    _waitableCount = 0;
    for (const auto& component : Object().Components()) {
        if (auto* receiver = dynamic_cast<IContentDataReceiver*>(component.get())) receiver->SetContentData(content);
        if (auto* task = dynamic_cast<IWaitableTask*>(component.get())) {
            ++_waitableCount;
            task->SetOnTaskDoneCallback(On(&ManualBattleActionUIObject::OnWaitableUITaskFinished));
        }
    }
    auto* view = Object().Get<BaseUiHandler>();
    if (_waitableCount > 0) return view && content;
    if (view) view->SetOnHideAction(On(&ManualBattleActionUIObject::InvokeOnAllTasksFinishedCallback));
    return view;
}

void ManualBattleActionUIObject::OnWaitableUITaskFinished() {
    if (--_waitableCount == 0) InvokeOnAllTasksFinishedCallback();
}

void ManualBattleActionUIObject::OnEnable() {
    auto* view = Object().Get<BaseUiHandler>();
    if (!view) return;
    if (_useFadeIn)
        view->FadeIn();
    else
        view->InvokeOnUiAnimationDone();  // it is there at once
}

}  // namespace ZVK::Battle
