#pragma once

#include "story/novel/FlowchartManager.h"

namespace Engine {
class Animator;
class Image;
}  // namespace Engine

namespace ZVK::Story {

// Shows something from the story close up: one of the set's pictures by its number, or a lit lantern over the scene.
class VnEventManager : public Component {
    COMPONENT(VnEventManager, Component)
public:
    void EnableEvent(float picture);
    void DisableEvent();  // fades it out
    void HideEvent();
    void EnableAsterisk();
    void DisableAsterisk();
    void HideAsterisk();

private:
    Ref<FlowchartManager> _flowchartManager;
    Ref<SceneObject> _vnEvent;
    Ref<Animator> _vnEventAnim;
    Ref<Image> _vnEventImage;
    Ref<SceneObject> _vnAsterisk;
    Ref<Animator> _vnAsteriskAnim;
};

}  // namespace ZVK::Story
