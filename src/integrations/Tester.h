#pragma once

#include "engine/Component.h"

namespace QXT {

using namespace Engine;

class DebugManager;

// For whoever wants to see a part of a battle's scene alone: each call hides a group of its objects, or shows it again.
// The developers' panel has a switch for each of them while there is such a scene.
class Tester : public Component {
    COMPONENT(Tester, Component)
public:
    void ToggleStage() { Toggle(_stage); }
    void ToggleWorldInterface() { Toggle(_worldInterface); }  // what floats over the field
    void ToggleInterface() { Toggle(_interface); }
    void ToggleEffects() { Toggle(_effects); }
    void ToggleFormation() { Toggle(_formation); }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void Toggle(const std::string& group) const;

    Inject<DebugManager, Maybe> _debug;

    std::string _stage, _worldInterface, _interface, _effects, _formation;  // their paths in the scene
};

}  // namespace QXT
