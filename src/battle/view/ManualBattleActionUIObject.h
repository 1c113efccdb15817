#pragma once

#include "foundation/BaseUiHandler.h"
#include "foundation/StoryNarrationUIHandler.h"

namespace ZVK::Battle {

// Stands on what a scripted step puts on the screen: hands it its content, and tells when its tasks are over, or, when
// it has none, that it has been hidden.
class ManualBattleActionUIObject : public Component {
    COMPONENT(ManualBattleActionUIObject, Component)
public:
    // False when nothing on it will ever be over.
    bool InitializeManualActionUI(std::shared_ptr<const IContentData> content, bool useFadeIn, Callback<> onFinished);
    void OnWaitableUITaskFinished();
    void InvokeOnAllTasksFinishedCallback() { _onFinished.RunOnce(); }

protected:
    void OnEnable() override;
    void OnDestroy() override { InvokeOnAllTasksFinishedCallback(); }

private:
    bool _useFadeIn = false;
    int _waitableCount = 0;  // tasks that still run
    Callback<> _onFinished;
};

}  // namespace ZVK::Battle
