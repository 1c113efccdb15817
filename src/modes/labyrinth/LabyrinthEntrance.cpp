#include "modes/labyrinth/LabyrinthEntrance.h"

#include "engine/Settings.h"
#include "modes/labyrinth/LabyrinthController.h"

namespace ZVK {

DEFINE_COMPONENT(LabyrinthEntrance, FIELDS(), EVENTS())

void LabyrinthEntrance::Prepare(Callback<bool> answer) {
    _controller->OpenLabyrinth("Main", On([this, answer](Callback<> load) {
        _load = std::move(load);
        answer(true);
    }),
        On([answer] { answer(false); }));
}

void LabyrinthEntrance::Open(const std::string&) { _load.RunOnce(); }

bool LabyrinthEntrance::IsNew() const {
    const auto& labyrinth = _dataManager->LabyrinthModel;
    return labyrinth && labyrinth->LabyrinthId != _settings->GetText(LabyrinthController::LastLabyrinthKey, "");
}

void LabyrinthEntrance::GetNotification(Callback<int> answer) {
    if (_dataManager->LabyrinthTimeLeft() > TimeSpan()) return answer(IsNew());
    _controller->LoadForBadge(On([this, answer] { answer(IsNew()); }));
}

}  // namespace ZVK
