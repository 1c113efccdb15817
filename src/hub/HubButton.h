#pragma once

#include "engine/Component.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

// A way that leads on from the main menu, with its lock and its badge: a tab of the footer, an entry of the city, a
// button of the side bar. Its layouts are "hub/tab", "hub/entry" and "hub/side-button".
class HubButton : public Component {
    COMPONENT(HubButton, Component)
public:
    Engine::Button& Button() const { return *_button; }

    void SetLocked(bool isLocked);
    bool IsLocked() const { return _isLocked; }
    // How many things wait behind it. Some badges don't tell the number, and none shows while it is locked.
    void SetNotification(int count);
    int Notification() const { return _waiting; }
    // The tab that is chosen, and every entry that leads somewhere already.
    void SetLit(bool isLit);

private:
    void ShowBadge();

    Ref<Engine::Button> _button;
    std::vector<Ref<SceneObject>> _faded, _whenLocked;
    float _fadedOpacity = 100 / 255.f;  // of those, while it is locked
    Optional<SceneObject> _badge;
    Optional<Text> _count;
    std::vector<Ref<SceneObject>> _whenLit, _whenDark;
    bool _isLocked = false;
    int _waiting = 0;
};

}  // namespace ZVK
