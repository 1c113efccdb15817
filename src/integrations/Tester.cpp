/*
 * Adds one switch per group of scene objects to the developers' panel, provided there is a debug
 * manager. Each switch looks its group up by path whenever it is read or used, so it keeps no
 * pointer to an object.
 */
#include "integrations/Tester.h"

#include "engine/Scenes.h"
#include "integrations/DebugManager.h"

namespace QXT {

DEFINE_COMPONENT(Tester, FIELDS(_stage, _worldInterface, _interface, _effects, _formation), EVENTS())

constexpr const char* TesterTab = "Example/Tester";

void Tester::OnCreate() {
    if (!_debug) return;
    auto add = [this](const char* caption, const std::string& group) {
        // The lambdas refer to the group's string, so add must be given members and not
        // temporaries. OnDestroy removes the tab before they go.
        _debug->AddToggle(
            caption, TesterTab,
            [this, &group] {
                const SceneObject* object = Object().GetScene().Find(group);
                return object && object->IsActive();
            },
            [this, &group](bool) { Toggle(group); });
    };
    add("Stage", _stage);
    add("World Interface", _worldInterface);
    add("Interface", _interface);
    add("Effects", _effects);
    add("Formation", _formation);
}

void Tester::OnDestroy() {
    if (_debug) _debug->RemoveTab(TesterTab);
}

void Tester::Toggle(const std::string& group) const {
    if (SceneObject* object = Object().GetScene().Find(group)) object->SetActive(!object->IsActive());
}

}  // namespace QXT
