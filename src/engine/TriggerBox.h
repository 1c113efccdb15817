#pragma once

#include "engine/SceneObject.h"

#include <vector>

namespace Engine {

class World;

// Something that wants to know which boxes its own one touches: a figure that is dragged onto another.
struct ITouchTarget {
    virtual ~ITouchTarget() = default;
    virtual void OnTouch(SceneObject& other) = 0;     // in every fixed step while they touch
    virtual void OnTouchEnd(SceneObject& other) = 0;  // also when the other one is switched off
};

// Makes a thing in the world tangible: rays and pointers hit it, and other boxes touch it. It holds nothing up.
class TriggerBox : public Component {
    COMPONENT(TriggerBox, Component)
public:
    Vector3 Center, Size{1, 1, 1};  // in the object's own units

    // How far along a ray it is hit, in lengths of `way`; less than 0 when it isn't.
    float HitBy(Vector3 from, Vector3 way) const;
    bool Touches(const TriggerBox& other) const;  // turned boxes count as the upright ones around them

protected:
    void OnEnable() override;
    void OnDisable() override;
    void FixedUpdate() override;

private:
    Inject<World> _world;
    std::vector<Ref<TriggerBox>> _touched, _touchedBefore;
};

}  // namespace Engine
