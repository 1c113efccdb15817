#pragma once

#include "engine/Component.h"
#include "engine/DateTime.h"

namespace ZVK {

using namespace Engine;

class GameClock;

// Counts the time down to a moment, in the text beside it. The tags "[day]", "[hour]", "[minute]" and "[second]" stand
// for the parts of what is left. Which text it is can change with the time:
//
//     { "name": "Time", "Text": { "_style": "label" }, "LocalizationObject": { "_stringType": "EVENT_STORE" },
//       "Countdown": { "_hasTwoDigits": true,
//         "_texts": [{ "From": "1.00:00:00", "Text": "LABEL_DAYS" }, { "Text": "LABEL_TIME" }] } }
//
//     _time->CountTo(event.End, On(&EventScreen::Close));
class Countdown : public Component {
    COMPONENT(Countdown, Component)
public:
    // `then` runs once, when the moment has come and the text is in sight. It may give the next one.
    void CountTo(DateTime moment, Callback<> then = {});
    TimeSpan Left() const;  // never less than nothing

protected:
    void Update() override;

private:
    struct Reading {
        TimeSpan From;  // what has to be left at least
        std::string Text;
        RECORD(Reading, From, Text)
    };
    void Show();

    std::vector<Reading> _texts;  // the first one that fits is shown; without any, the label keeps its own
    bool _hasTwoDigits = false;   // of all but the days
    bool _hasDays = true;         // or else the hours go on after 24

    Inject<GameClock> _clock;
    std::optional<DateTime> _moment;
    Callback<> _then;
    int64_t _shownSeconds = 0;
};

}  // namespace ZVK
