#include "modes/dungeon/CityEventTooltipUI.h"

#include "data/events/EventDataManager.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/SceneObject.h"
#include "hub/FooterMenuUiHandler.h"
#include "modes/dungeon/DungeonDataManager.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(CityEventTooltipUI, FIELDS(_root), EVENTS())

void CityEventTooltipUI::OnEnable() {
    if (!_root) return;
    SetMarks(false);
    if (_tutorial->IsFeatureLocked(TutorialMenuLock::ERRAND)) return;
    _dungeons->LoadDungeons(On([this] {
        EventIds.clear();
        for (const auto& event : _events->Events()) EventIds.push_back(event->EventId);
        SetMarks(IsEventAvailable());
    }));
}

bool CityEventTooltipUI::IsEventAvailable() const {
    return std::ranges::any_of(EventIds, [this](const std::string& id) { return _dungeons->IsDungeonAvailable(id); });
}

void CityEventTooltipUI::SetMarks(bool isActive) {
    _root->SetActive(isActive);
    _footer->SetCityMenuNotifActiveState(isActive);
}

}  // namespace ZVK
