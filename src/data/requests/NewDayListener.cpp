#include "data/requests/NewDayListener.h"

#include "data/requests/HttpRequestWorker.h"
#include "data/requests/RequestSignals.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/Time.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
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
    });
    auto begin = [this] {
        _startedAt = _clock->AnsweredAt();
        _reset.reset();
    };
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, begin);
    // To the server that was a start, so it doesn't tell any more, though the answer that told may have been lost. As
    // long as the title shows, it is one to the player, too.
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, [this, begin] {
        if (Scene() == "Front") return begin();
        DateTime before = std::exchange(_startedAt, _clock->AnsweredAt());
        if (IsDailyReset(before, _startedAt)) _reset = ToZVKResetTime(_startedAt);
    });
    _signalManager->Subscribe<OpenUISignal>(this, [this](const OpenUISignal& signal) {
        if (dynamic_cast<BasePopupUiHandler*>(signal.UI.get())) _opened.push_back(signal.UI);
    });
    _signalManager->Subscribe<CloseUISignal>(
        this, [this](const CloseUISignal& signal) { std::erase(_opened, signal.UI); });
}

std::string_view NewDayListener::Scene() const {
    return _scenes && _scenes->Active() ? _scenes->Active()->Name() : std::string_view();
}

// A duel, too, begins with an answer of the server, and its scene comes by way of an empty one. The title has nothing
// to tell of: it shows until the new day is there.
bool NewDayListener::IsBusy() const {
    std::string_view scene = Scene();
    return scene == "Front" || scene == "Battle" || scene == "Empty" ||
           (_campaignPlayer && _campaignPlayer->IsPlayingStory()) ||
           (_tutorialManager && _tutorialManager->IsTutorialInProgress());
}

// Who has summoned heroes just before midnight still sees who comes, and who is asked for money, what he gets.
void NewDayListener::Tick() {
    constexpr double Quiet = 2;      // seconds; heroes are joined for a moment before the new one shows
    constexpr double Patience = 60;  // some questions come back until they are answered
    double now = _time->UnscaledNow;
    std::erase_if(_opened, [](const auto& popup) { return !popup || !popup->Object().IsActiveInHierarchy(); });
    if (!_reset || _showing || IsBusy()) _dueSince = _quietSince = now;
    if (!_opened.empty() || (_worker && _worker->IsBusy())) _quietSince = now;  // an answer may bring something, too
    if (now < _quietSince + Quiet && now < _dueSince + Patience) return;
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
