#pragma once

#include "engine/Component.h"

namespace Engine {
class Toggle;
}

namespace ZVK {
class IAudioManager;
}

namespace ZVK::Battle {

using namespace Engine;

class SkillDisplayManager;

// How skills are shown, in the menu of a held battle. It counts until the battle ends.
class SkillSettingsHandler : public Component {
    COMPONENT(SkillSettingsHandler, Component)
protected:
    void OnCreate() override;

private:
    Ref<Toggle> _bgEffect;  // whether the field is darkened behind a great name
    Inject<SkillDisplayManager> _skillDisplay;
    Inject<IAudioManager> _audioManager;
};

}  // namespace ZVK::Battle
