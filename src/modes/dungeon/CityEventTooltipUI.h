#pragma once

#include "foundation/BaseUiHandler.h"

namespace ZVK {

class EventDataManager;
class FooterMenuUiHandler;
class TutorialManager;
namespace Dungeon {
class DungeonDataManager;
}

// Marks the city's tab while a dungeon of an event is open.
class CityEventTooltipUI : public BaseUiHandler {
    COMPONENT(CityEventTooltipUI, BaseUiHandler)
public:
    std::vector<std::string> EventIds;  // of all events there are
    bool IsEventAvailable() const;

protected:
    void OnEnable() override;

private:
    void SetMarks(bool isActive);

    Optional<SceneObject> _root;
    Inject<EventDataManager> _events;
    Inject<Dungeon::DungeonDataManager> _dungeons;
    Inject<FooterMenuUiHandler> _footer;
    Inject<TutorialManager> _tutorial;
};

}  // namespace ZVK
