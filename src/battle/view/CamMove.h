#pragma once

#include "battle/view/BattleCameraHandler.h"

namespace ZVK::Battle {

class SkillDisplayManager;

// Drifts and shakes by itself, between anchors of its own, for cameras that no `BattleCameraHandler` commands. While a
// great skill's name is shown it stands still.
class CamMove : public CameraMovementHandler {
    COMPONENT(CamMove, CameraMovementHandler)
public:
    void ShakeCamera(const CameraShakePreset& shake = {});

protected:
    void OnCreate() override;
    void LateUpdate() override;
    void OnDestroy() override {}  // the drift of others goes on

private:
    bool IsHeld() const;

    Inject<SkillDisplayManager, Maybe> _skillDisplayManager;
};

}  // namespace ZVK::Battle
