#pragma once

#include "engine/widgets/Rows.h"

namespace Engine {
class ProgressBar;
}

namespace ZVK {

using namespace Engine;

// A room of the floor, above the scene.
class LabyrinthRoomIndicator : public Component {
    COMPONENT(LabyrinthRoomIndicator, Component)
public:
    void Activate(bool completed, bool isCurrentRoom);
    void Deactivate();

private:
    void SetRoomIndicatorActiveSign(bool state);
    void SetRoomIndicatorCompleteSign(bool state);

    std::vector<Ref<SceneObject>> _activeSigns, _completedSigns;
};

// How far the player has come on this floor: a string of rooms, without the last one, where the stairs are. It is as
// long as it has rooms.
class LabyrinthFloorProgressHandler : public Component {
    COMPONENT(LabyrinthFloorProgressHandler, Component)
public:
    // Rooms count from 1 here, but those of the list from 0.
    void Setup(int currentRoomNumber, int maxRoomNumber, const std::vector<int>& bossRoomIndexList);

private:
    static constexpr float CONTAINER_WIDTH_STEP = 80;

    using Indicators = std::vector<Ref<LabyrinthRoomIndicator>>;
    void RestoreDefaultState();
    LabyrinthRoomIndicator& GetRoomIndicator() { return Take(_roomIndicators, _roomIndicator); }
    LabyrinthRoomIndicator& GetBossIndicator() { return Take(_bossIndicators, _bossIndicator); }
    LabyrinthRoomIndicator& Take(Indicators& pool, const Ref<LabyrinthRoomIndicator>& made);

    Ref<SceneObject> _progressContainer, _indicatorContainer;
    float _baseContainerWidth = 0;
    Ref<LabyrinthRoomIndicator> _roomIndicator, _bossIndicator;  // the templates
    Ref<ProgressBar> _progressSlider;
    Indicators _roomIndicators, _bossIndicators;
    Inject<Layouts> _layouts;
};

}  // namespace ZVK
