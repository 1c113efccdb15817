#pragma once

#include "foundation/BaseUiHandler.h"
#include "integrations/advertisement/TrialAdNetwork.h"

namespace Engine {
class Button;
class ProgressBar;
class Sound;
class Time;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;

// What is shown in place of an advert's video: it says so, lasts a few seconds, and can be closed at any time. A tap on
// its picture is the click for which advertisers pay. The game is silent meanwhile.
class TrialVideoUiHandler : public BasePopupUiHandler, public IInitializable {
    COMPONENT(TrialVideoUiHandler, BasePopupUiHandler)
public:
    using BasePopupUiHandler::Cancel;
    void Initialize() override;
    void Play(const QXT::Advertisement::ShowTrialVideoSignal& signal);
    void Cancel(Callback<> onHideAction) override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    using AdProcess = QXT::Advertisement::AdProcess;
    void Click();

    Ref<Button> _picture, _close;
    Ref<LocalizationObject> _note;
    Ref<ProgressBar> _progress;
    float _length = 5;  // in seconds
    Inject<Time> _time;
    Inject<Sound> _sound;

    Callback<AdProcess> _tell;
    double _since = 0;
    int _secondsLeft = 0;
    bool _isClicked = false, _isWatched = false;
};

}  // namespace ZVK
