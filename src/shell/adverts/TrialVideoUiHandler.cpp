#include "shell/adverts/TrialVideoUiHandler.h"

#include "engine/Sound.h"
#include "engine/Time.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "foundation/LocalizationObject.h"

#include <algorithm>
#include <cmath>

namespace ZVK {

DEFINE_COMPONENT(TrialVideoUiHandler, FIELDS(_picture, _close, _note, _progress, _length), EVENTS())

void TrialVideoUiHandler::Initialize() {
    _signalManager->Subscribe<QXT::Advertisement::ShowTrialVideoSignal>(this, &TrialVideoUiHandler::Play);
}

void TrialVideoUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _picture->Clicked.Add(On(&TrialVideoUiHandler::Click));
    _close->Clicked.Add(On([this] { Cancel(); }));
}

void TrialVideoUiHandler::OnEnable() { _sound->SetMuted(true); }
void TrialVideoUiHandler::OnDisable() {
    BasePopupUiHandler::OnDisable();
    _sound->SetMuted(false);
}

void TrialVideoUiHandler::Play(const QXT::Advertisement::ShowTrialVideoSignal& signal) {
    _tell = signal.Tell;
    _since = _time->UnscaledNow;
    _secondsLeft = 0;
    _isClicked = _isWatched = false;
    _note->SetStringID("LABEL_TIME");
    Show();
    _tell(AdProcess::Shown);
}

void TrialVideoUiHandler::Update() {
    if (_isWatched || !_tell) return;  // it may close already
    float passed = std::min(static_cast<float>(_time->UnscaledNow - _since), _length);
    _progress->SetValue(passed / _length);
    if (int left = static_cast<int>(std::ceil(_length - passed)); std::exchange(_secondsLeft, left) != left)
        _note->SetTagValue("[second]", std::to_string(left));
    if (passed < _length) return;
    _isWatched = true;
    _note->SetStringID("LABEL_WATCHED");
    _tell(AdProcess::Rewarded);
}

void TrialVideoUiHandler::Click() {
    if (std::exchange(_isClicked, true)) return;
    _note->SetStringID("LABEL_CLICKED");
    _tell(AdProcess::Clicked);
}

void TrialVideoUiHandler::Cancel(Callback<> onHideAction) {
    auto tell = std::exchange(_tell, {});
    if (!tell) return;  // it closes already
    BasePopupUiHandler::Cancel(On([tell, onHideAction] {
        tell(AdProcess::Closed);
        onHideAction();
    }));
}

}  // namespace ZVK
