#pragma once

#include "engine/Component.h"

#include <deque>

namespace Engine {
class Layouts;
}

namespace ZVK {

using namespace Engine;

namespace Shared {
enum class CurrencyType;
}

// One thing that the player lacks, from "heroes/missing". Its clip takes it away again.
class ZiviDetailNotifHandler : public Component {
    COMPONENT(ZiviDetailNotifHandler, Component)
public:
    void ShowZiviDetailNotification(Shared::CurrencyType currency);
    void Hide();

private:
    Ref<SceneObject> _expNotifObject, _goldNotifObject, _soulNotifObject;
};

// Tells on the hero's screen what is missing, without a popup: one thing after the other, gold first. The latest stands
// above the others.
class ZiviDetailNotifManager : public Component {
    COMPONENT(ZiviDetailNotifManager, Component)
public:
    void ShowZiviDetailInsufficientResourceNotif(std::vector<Shared::CurrencyType> currencies);

protected:
    void OnDisable() override;

private:
    Routine ShowAll();
    void ShowNext();

    Ref<ZiviDetailNotifHandler> _ziviDetailNotifTemplate;
    Ref<SceneObject> _ziviDetailNotifParent;
    float _spawnInterval = 0.25f;  // in seconds
    Inject<Layouts> _layouts;
    std::deque<Shared::CurrencyType> _waiting;
    bool _isShowing = false;
    std::vector<Ref<ZiviDetailNotifHandler>> _notices;  // the one shown last stands last
};

}  // namespace ZVK
