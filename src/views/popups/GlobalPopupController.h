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
// Questions and notices come one after another: whatever comes meanwhile waits its turn.
//
// A spending notice that waits for its request holds nobody up, since the next one may be about that very request.
class GlobalPopupController : public Component {
    COMPONENT(GlobalPopupController, Component)
protected:
    void OnCreate() override;

private:
    void TakeBackground();
    void HandlePopupSignal(const ShowPopupSignal& signal);
    void CheckQueue();
    bool IsShowing() const;
    bool MayShow(const ShowPopupSignal& signal) const;

    void ShowPopup(const ShowPopupSignal& signal);
    void ShowInformation(const ShowInformationSignal& signal);
    ShowPopupSignal NoticeOf(const ShowLockedFeaturePopupSignal& signal) const;
    GenericPopup& PopupFor(const ShowPopupSignal& signal) const;

    std::deque<std::shared_ptr<const ShowPopupSignal>> _signalQueue;
    Ref<BaseUiHandler> _showing;  // what the others wait for
    std::vector<Callback<>> _onEmptyQueueActions;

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
