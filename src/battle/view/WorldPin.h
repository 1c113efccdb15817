#pragma once

#include "engine/Component.h"

namespace ZVK::Battle {

using namespace Engine;

class BattleCameraHandler;

// Keeps a widget over a place of the battlefield, as large as the distance makes things there: bars, numbers, signs.
class WorldPin : public Component {
    COMPONENT(WorldPin, Component)
public:
    void PinTo(Vector3 place);

protected:
    void OnEnable() override { Place(); }
    void LateUpdate() override { Place(); }

private:
    void Place();

    Vector2 _offset;         // on the screen, in design pixels
    float _fullSizeAt = 26;  // pixels per unit of the world at which the widget has its own size
    std::optional<Vector3> _place;
    Inject<BattleCameraHandler, Maybe> _camera;
};

}  // namespace ZVK::Battle
