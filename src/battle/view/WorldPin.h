#pragma once

#include "engine/Component.h"

namespace Engine {
class Screen;
}

namespace ZVK {
struct IUiLayerSaverService;
}

namespace ZVK::Battle {

using namespace Engine;

// Keeps a widget over a place of the world, as large as the distance makes things there: bars, numbers, signs.
class WorldPin : public Component {
    COMPONENT(WorldPin, Component)
public:
    void PinTo(Vector3 place);
    void Raise(float pixels);  // until it is pinned anew
    float Width() const;       // in full size

protected:
    void OnEnable() override { Place(); }
    void LateUpdate() override { Place(); }

private:
    void Place();

    Vector2 _offset;         // on the screen, in design pixels
    float _fullSizeAt = 26;  // pixels per unit of the world at which the widget has its own size
    float _margin = -1;      // to the screen's sides; below 0 it may leave the screen
    float _width = 0;        // of what has to stay there; 0: of its texts
    std::optional<Vector3> _place;
    float _raised = 0;
    Inject<IUiLayerSaverService, Maybe> _cameras;
    Inject<Screen> _screen;
};

}  // namespace ZVK::Battle
