#include "data/requests/NewDayListener.h"

#include "data/requests/RequestSignals.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "foundation/GameState.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/UiSignals.h"
#include "records/Attachments.h"

namespace ZVK {

void NewDayListener::Initialize() {
    _signalManager->Subscribe<ResponseReceivedSignal>(this, [this](const ResponseReceivedSignal& signal) {
        auto newDay = signal.Response->Get<HttpRequest::NewDayNotificationAttachment>();
        if (newDay) _reset = newDay->ResetTime;
        TellSoon();
    });
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, [this] { _reset.reset(); });
    _signalManager->Subscribe<OpenUISignal>(this, [this](const OpenUISignal& signal) {
        if (_reset && dynamic_cast<BasePopupUiHandler*>(signal.UI.get())) _opened.push_back(signal.UI);
    });
    _signalManager->Subscribe<CloseUISignal>(this, [this](const CloseUISignal& signal) {
        std::erase_if(_opened, [&signal](const auto& popup) { return popup == signal.UI; });
    });
}

// A duel, too, begins with an answer of the server, and its scene comes by way of an empty one.
bool NewDayListener::IsPlaying() const {
    std::string_view scene = _scenes && _scenes->Active() ? _scenes->Active()->Name() : std::string_view();
    return scene == "Battle" || scene == "Empty" || (_campaignPlayer && _campaignPlayer->IsPlayingStory());
}

void NewDayListener::TellSoon() {
    if (_reset && !_isWaiting) _routines->Start(this, TellWhenAnswerIsRead());
}

Routine NewDayListener::TellWhenAnswerIsRead() {
    constexpr int Quiet = 2;      // heroes are joined for a moment before the new one shows
    constexpr int Patience = 60;  // some questions come back until they are answered
    _isWaiting = true;
    for (int quiet = 0, seconds = 0; quiet < Quiet && seconds < Patience; ++seconds) {
        co_await RealSeconds(1);
        std::erase(_opened, nullptr);  // gone with their scene
        quiet = _opened.empty() ? quiet + 1 : 0;
    }
    _opened.clear();
    _isWaiting = false;
    Tell();
}

void NewDayListener::Tell() {
    if (!_reset || _showing || IsPlaying() || (_tutorialManager && _tutorialManager->IsTutorialInProgress())) return;
    Log::Info("New day, reset: {0}", _reset->ToText());
    _reset.reset();
    _showing = true;
    _signalManager->Fire(ShowPopupSignal("popup.new_day", {}, On(&NewDayListener::Restart)));
}

void NewDayListener::Restart() {
    _showing = false;
    _device->Restart();
}

}  // namespace ZVK
