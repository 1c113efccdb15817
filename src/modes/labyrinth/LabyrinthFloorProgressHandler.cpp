#include "modes/labyrinth/LabyrinthFloorProgressHandler.h"

#include "engine/widgets/ProgressBar.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(LabyrinthRoomIndicator, FIELDS(_activeSigns, _completedSigns), EVENTS())
DEFINE_COMPONENT(LabyrinthFloorProgressHandler,
    FIELDS(
        _progressContainer, _indicatorContainer, _baseContainerWidth, _roomIndicator, _bossIndicator, _progressSlider),
    EVENTS())

void LabyrinthRoomIndicator::Activate(bool completed, bool isCurrentRoom) {
    Deactivate();
    Object().SetActive(true);
    SetRoomIndicatorActiveSign(isCurrentRoom);
    SetRoomIndicatorCompleteSign(completed || isCurrentRoom);
}

void LabyrinthRoomIndicator::Deactivate() {
    Object().SetActive(false);
    SetRoomIndicatorActiveSign(false);
    SetRoomIndicatorCompleteSign(false);
}

void LabyrinthRoomIndicator::SetRoomIndicatorActiveSign(bool state) {
    for (const auto& sign : _activeSigns) sign->SetActive(state);
}

void LabyrinthRoomIndicator::SetRoomIndicatorCompleteSign(bool state) {
    for (const auto& sign : _completedSigns) sign->SetActive(state);
}

void LabyrinthFloorProgressHandler::Setup(
    int currentRoomNumber, int maxRoomNumber, const std::vector<int>& bossRoomIndexList) {
    RestoreDefaultState();
    float width = _baseContainerWidth + static_cast<float>(maxRoomNumber - 2) * CONTAINER_WIDTH_STEP;
    _progressContainer->SetSize({width, _progressContainer->Size().Y});
    for (int i = 0; i < maxRoomNumber - 1; ++i) {
        bool isBoss = std::ranges::count(bossRoomIndexList, i) > 0;
        LabyrinthRoomIndicator& indicator = isBoss ? GetBossIndicator() : GetRoomIndicator();
        indicator.Object().SetSiblingIndex(static_cast<size_t>(i));
        indicator.Activate(i < currentRoomNumber - 1, currentRoomNumber == i + 1);
    }
    _progressSlider->Object().SetActive(maxRoomNumber > 1);
    // The bar leads from the first indicator to the last.
    float rooms = static_cast<float>(std::max(maxRoomNumber - 2, 1));
    _progressSlider->SetValue(std::clamp(static_cast<float>(currentRoomNumber - 1) / rooms, 0.f, 1.f));
}

void LabyrinthFloorProgressHandler::RestoreDefaultState() {
    for (const Indicators& pool : {_roomIndicators, _bossIndicators})
        for (const auto& indicator : pool) indicator->Deactivate();
}

LabyrinthRoomIndicator& LabyrinthFloorProgressHandler::Take(Indicators& pool, const Ref<LabyrinthRoomIndicator>& made) {
    for (const auto& indicator : pool)
        if (!indicator->Object().IsActive()) return *indicator;
    return *pool.emplace_back(_layouts->Copy(*made, *_indicatorContainer));
}

}  // namespace ZVK
