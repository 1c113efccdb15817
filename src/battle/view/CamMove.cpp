#include "battle/view/CamMove.h"

#include "battle/view/SkillDisplayManager.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(CamMove, FIELDS(), EVENTS())

void CamMove::OnCreate() {
    Init({{{-4.67f, 38, -55}, {26, 4.663f, 0}}, {{0, 38, -55}, {26, 0, 0}}, {{4.67f, 38, -55}, {26, -4.663f, 0}}});
}

bool CamMove::IsHeld() const { return _skillDisplayManager && _skillDisplayManager->IsPlayingAnimation(); }

void CamMove::LateUpdate() {
    if (!IsHeld()) CameraMovementHandler::LateUpdate();
}

void CamMove::ShakeCamera(const CameraShakePreset& shake) {
    if (!IsHeld()) CameraMovementHandler::ShakeCamera(shake);
}

}  // namespace ZVK::Battle
