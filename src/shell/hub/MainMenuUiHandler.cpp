#include "shell/hub/MainMenuUiHandler.h"

#include "data/player/PlayerLevelUpManager.h"
#include "engine/Clock.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/Scheduler.h"
#include "shell/hub/HubFeatures.h"

namespace ZVK {

DEFINE_COMPONENT(MainMenuUiHandler, FIELDS(_buttonOpenFormation, _clockText, _dateText), EVENTS())

void MainMenuUiHandler::OnCreate() {
    _buttonOpenFormation->Clicked.Add({this, [this] { _features->Open(HubFeature::Campaign); }});
}

void MainMenuUiHandler::OnEnable() {
    if (_levelUp->IsLevelUpRewardExists()) _levelUp->Refresh();
}

void MainMenuUiHandler::Start() {
    DisplayDate();
    DisplayClock();
    _scheduler->AddScheduledActionRepeat(0, {this, &MainMenuUiHandler::DisplayClock}, 10);
    _signalManager->Fire(ListenOnLanguageChangedSignal({this, [this](Language) { DisplayDate(); }}));
}

void MainMenuUiHandler::DisplayDate() {
    auto today = _clock->LocalNow().ToCalendar();
    auto nameOf = [](std::string_view type, int number) {
        return LocalizationManager::GetLocalizedString(type, std::to_string(number));
    };
    _dateText->SetTagValue("[dayOfWeek]", nameOf("SYSTEM_DAY", today.DayOfWeek));
    _dateText->SetTagValue("[month]", nameOf("SYSTEM_MONTH", today.Month));
    _dateText->SetTagValue("[day]", std::to_string(today.Day));
}

void MainMenuUiHandler::DisplayClock() {
    auto now = _clock->LocalNow().ToCalendar();
    _clockText->SetValue(Format("{:02}:{:02}", now.Hour, now.Minute));
}

}  // namespace ZVK
