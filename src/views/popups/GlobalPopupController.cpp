#include "views/popups/GlobalPopupController.h"

#include "data/tutorial/TutorialPresets.h"
#include "engine/SceneObject.h"
#include "foundation/EitherPopupSignal.h"
#include "foundation/EndTimedPopupSignal.h"
#include "foundation/LocalizationManager.h"
#include "foundation/ShareSignals.h"
#include "foundation/StringExtensions.h"
#include "foundation/UiLayerSaverService.h"
#include "views/popups/FeatureInformationPopupUIHandler.h"
#include "views/popups/RewardPopups.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(GlobalPopupController,
    FIELDS(_notices, _questionPopup, _hardQuestionPopup, _noticePopup, _timedNotice, _elixirNotice, _endStoryPopup,
        _watchAdsPopup, _spendingNoticePopup, _preMaintenancePopup, _maintenancePopup, _informationPopup, _rewardPopup,
        _tooltip),
    EVENTS())

namespace {

template <class T>
const T* As(const ShowPopupSignal& signal) {
    return dynamic_cast<const T*>(&signal);
}

}  // namespace

void GlobalPopupController::OnCreate() {
    _signalManager->Subscribe<RegisterUiBackgroundHandlerSignal>(this, &GlobalPopupController::TakeBackground);
    _signalManager->Subscribe<ShowPopupSignal>(this, &GlobalPopupController::HandlePopupSignal);
    _signalManager->Subscribe<EndTimedPopupSignal>(this, [this](const EndTimedPopupSignal& signal) {
        auto isOver = [&signal](const auto& line) { return line->StringGroupPath == signal.StringGroupPath; };
        std::erase_if(_lines.Waiting, isOver);
        if (_lines.IsShowing() && isOver(_lines.Shown)) _timedNotice->Leave();
    });
    _signalManager->Subscribe<DisplayRewardPopupSignal>(
        this, [this](const DisplayRewardPopupSignal& signal) { _rewardPopup->ShowGenericRewardPopup(signal); });
    _signalManager->Subscribe<DisplayTooltipPopup>(
        this, [this](const DisplayTooltipPopup& signal) { _tooltip->ShowFor(signal); });
    // Shared pictures don't show what the player was told meanwhile, such as where the last one lies.
    _signalManager->Subscribe<StartScreenshotSignal>(this, [this] { _notices->Opacity = 0; });
    _signalManager->Subscribe<FinishScreenshotSignal>(this, [this] { _notices->Opacity = 1; });
}

void GlobalPopupController::TakeBackground() {
    UiBackgroundHandler* background = _uiLayerSaverService->GetUiBackgroundHandler(UiLayer::Popup);
    for (BaseUiHandler* view : Object().GetAllBelow<BaseUiHandler>()) {
        if (view->Object().Layer != static_cast<uint8_t>(UiLayer::Popup)) continue;
        view->SetUiBackgroundHandler(background);
        auto popup = dynamic_cast<LayeredUiHandler*>(view);
        if (popup && popup->IsActiveAndEnabled()) popup->EnterLayer();
    }
}

// ---- The queue

void GlobalPopupController::HandlePopupSignal(const ShowPopupSignal& signal) {
    Queue& queue = QueueOf(signal);
    // An impatient player needn't read the same line five times.
    if (&queue == &_lines && !signal.OkAction && queue.Says(signal)) return;
    queue.Waiting.push_back(signal.shared_from_this());
    CheckQueue();
}

GlobalPopupController::Queue& GlobalPopupController::QueueOf(const ShowPopupSignal& signal) {
    return As<ShowTimedPopupSignal>(signal) || As<ShowElixirUsedPopupSignal>(signal) ? _lines : _signalQueue;
}

void GlobalPopupController::CheckQueue() {
    ShowNext(_lines);
    for (const Ref<GenericPopup>& notice : {_timedNotice, _elixirNotice}) notice->IsAwaited = !_lines.Waiting.empty();
    ShowNext(_signalQueue);
    if (auto shown = dynamic_cast<GenericPopup*>(_signalQueue.Popup.get()))
        shown->IsAwaited = !_signalQueue.Waiting.empty();
    if (_signalQueue.IsShowing() || !_signalQueue.Waiting.empty()) return;
    for (const Callback<>& action : std::exchange(_onEmptyQueueActions, {})) action();
}

void GlobalPopupController::ShowNext(Queue& queue) {
    while (!queue.IsShowing()) {
        auto next = std::find_if(
            queue.Waiting.begin(), queue.Waiting.end(), [this](const auto& signal) { return MayShow(*signal); });
        if (next == queue.Waiting.end()) break;
        auto signal = queue.Shown = *next;
        queue.Waiting.erase(next);
        ShowPopup(*signal);
    }
}

bool GlobalPopupController::Queue::IsShowing() const { return Popup && Popup->Object().IsActive(); }

bool GlobalPopupController::Queue::Says(const ShowPopupSignal& signal) const {
    auto isSame = [&signal](const auto& other) {
        return other->StringGroupPath == signal.StringGroupPath && other->Content == signal.Content &&
               other->TagDictionary == signal.TagDictionary;
    };
    return (Shown && IsShowing() && !Popup->Object().IsLeaving && isSame(Shown)) ||
           std::ranges::any_of(Waiting, isSame);
}

bool GlobalPopupController::MayShow(const ShowPopupSignal& signal) const {
    return !As<ShowSpendingNoticePopupSignal>(signal) || !_spendingNoticePopup->Object().IsActive();
}

// ---- What is shown for which signal

void GlobalPopupController::ShowPopup(const ShowPopupSignal& signal) {
    if (auto late = As<ShowChosenPopupSignal>(signal)) {
        std::shared_ptr<const ShowPopupSignal> chosen;
        late->Choose(chosen);
        if (chosen) ShowPopup(*chosen);
        return;
    }
    if (auto locked = As<ShowLockedFeaturePopupSignal>(signal)) return ShowPopup(NoticeOf(*locked));
    if (auto information = As<ShowInformationSignal>(signal)) return ShowInformation(*information);

    GenericPopup& popup = PopupFor(signal);
    GenericPopup::Request request{.Texts = {.Path = signal.StringGroupPath,
                                      .Title = signal.Title,
                                      .Content = signal.Content,
                                      .TagValues = signal.TagDictionary},
        .OnYes = signal.OkAction};
    Callback<> onHide;
    if (auto choice = As<ShowChoicePopupSignal>(signal)) {
        request.Texts.Yes = choice->YesText;
        request.Texts.No = choice->NoText;
        request.OnNo = choice->NoAction;
        request.IsNoButtonInteractable = choice->IsNoButtonInteractable;
        request.IsCostly = choice->IsCostly;
        if (auto advert = As<ShowWatchAdsPopupSignal>(signal))
            request.OnUnanswered = request.OnBack = advert->OnUnanswered;  // "No" is an answer, too
        if (auto either = As<ShowEitherPopupSignal>(signal)) request.OnBack = either->OnBack;
        onHide = choice->OnHide;
    } else if (_noticePopup == &popup) {
        request.Texts.Yes = signal.OkText;  // the others have a caption of their own
    }
    request.OnHide = On([this, onHide] {
        CheckQueue();
        onHide();
    });
    QueueOf(signal).Popup = &popup;
    if (auto spending = As<ShowSpendingNoticePopupSignal>(signal))
        _spendingNoticePopup->SetOkAction(spending->OkAction, spending->FadeOutWaitForRequest, On([this] {
            _signalQueue.Popup = nullptr;
            CheckQueue();
        }));
    // The story goes on when nothing else is to be read.
    if (As<ShowEndStoryPopupSignal>(signal)) _onEmptyQueueActions.push_back(std::exchange(request.OnYes, {}));
    popup.Ask(std::move(request));
}

GenericPopup& GlobalPopupController::PopupFor(const ShowPopupSignal& signal) const {
    if (As<ShowWatchAdsPopupSignal>(signal)) return *_watchAdsPopup;
    if (As<ShowSpendingNoticePopupSignal>(signal)) return *_spendingNoticePopup;
    if (auto choice = As<ShowChoicePopupSignal>(signal))
        return choice->IsDestructive ? *_hardQuestionPopup : *_questionPopup;
    if (auto maintenance = As<UnderMaintenanceSignal>(signal))
        return maintenance->Type == MaintenancePopupType::Maintenance ? *_maintenancePopup : *_preMaintenancePopup;
    if (As<ShowEndStoryPopupSignal>(signal)) return *_endStoryPopup;
    if (As<ShowTimedPopupSignal>(signal)) return *_timedNotice;
    if (As<ShowElixirUsedPopupSignal>(signal)) return *_elixirNotice;
    return *_noticePopup;
}

void GlobalPopupController::ShowInformation(const ShowInformationSignal& signal) {
    _signalQueue.Popup = _informationPopup;
    Callback<> onHide = On([this, action = signal.OnHideActionCallback] {
        action();
        CheckQueue();
    });
    if (signal.FeatureInformationModel)
        _informationPopup->ShowPanel(signal.FeatureInformationModel, onHide);
    else
        _informationPopup->ShowPanel(signal.InfoId, onHide);
}

ShowPopupSignal GlobalPopupController::NoticeOf(const ShowLockedFeaturePopupSignal& signal) const {
    auto tutorial = _tutorialManager ? _tutorialManager->GetTutorialData(signal.TutorialMenuLock) : nullptr;
    if (!tutorial) return ShowPopupSignal("popup.feature_upcoming", {}, signal.OkAction);
    Tags tags{
        {"Chapter", std::to_string(tutorial->TutorialChapter)}, {"Segment", std::to_string(tutorial->TutorialSegment)}};
    if (signal.IncludeTutorialName)
        tags["Name"] = Localize("FEATURE_NAME", ToUpper(NameOf(signal.TutorialMenuLock)), tutorial->Name);
    return ShowPopupSignal(signal.IncludeTutorialName ? "popup.feature_locked_with_name" : "popup.feature_locked",
        std::move(tags), signal.OkAction);
}

}  // namespace ZVK
