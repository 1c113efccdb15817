#pragma once

#include "foundation/GameState.h"
#include "views/popups/SpecialPopups.h"

#include <deque>
#include <memory>
#include <vector>

namespace ZVK {

class FeatureInformationPopupUIHandler;
class GenericInfoPopupUIHandler;
class GenericRewardPopupUiHandler;
struct IUiLayerSaverService;

// Shows what the signals of PopupSignals.h ask for. It stands above the standard popups, which outlive every scene.
// Questions and notices come one after another: whatever comes meanwhile waits its turn. Lines that go by themselves
// do so among themselves, and hold nobody up.
//
// A spending notice that waits for its request holds nobody up, since the next one may be about that very request.
class GlobalPopupController : public Component {
    COMPONENT(GlobalPopupController, Component)
protected:
    void OnCreate() override;

private:
    void TakeBackground();
    struct Queue {
        std::deque<std::shared_ptr<const ShowPopupSignal>> Waiting;
        std::shared_ptr<const ShowPopupSignal> Shown;
        Ref<BaseUiHandler> Popup;  // which shows it, and which the others wait for
        bool IsShowing() const;
        bool Says(const ShowPopupSignal& signal) const;  // now, or when its turn has come
    };
    Queue& QueueOf(const ShowPopupSignal& signal);
    void HandlePopupSignal(const ShowPopupSignal& signal);
    void CheckQueue();
    void ShowNext(Queue& queue);
    bool MayShow(const ShowPopupSignal& signal) const;

    void ShowPopup(const ShowPopupSignal& signal);
    void ShowInformation(const ShowInformationSignal& signal);
    ShowPopupSignal NoticeOf(const ShowLockedFeaturePopupSignal& signal) const;
    GenericPopup& PopupFor(const ShowPopupSignal& signal) const;

    Queue _signalQueue, _lines;
    std::vector<Callback<>> _onEmptyQueueActions;

    Ref<SceneObject> _notices;  // which holds the lines
    Ref<GenericPopup> _questionPopup, _hardQuestionPopup, _noticePopup, _timedNotice, _elixirNotice, _endStoryPopup;
    Ref<WatchAdsPopup> _watchAdsPopup;
    Ref<SpendingNoticePopupUiHandler> _spendingNoticePopup;
    Ref<MaintenancePopup> _preMaintenancePopup, _maintenancePopup;
    Ref<FeatureInformationPopupUIHandler> _informationPopup;
    Ref<GenericRewardPopupUiHandler> _rewardPopup;
    Ref<GenericInfoPopupUIHandler> _tooltip;

    Inject<SignalManager> _signalManager;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<IUiLayerSaverService> _uiLayerSaverService;
};

}  // namespace ZVK
