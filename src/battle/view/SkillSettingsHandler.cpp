#include "battle/view/SkillSettingsHandler.h"

#include "battle/view/SkillDisplayManager.h"
#include "engine/widgets/Toggle.h"
#include "foundation/IAudioManager.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(SkillSettingsHandler, FIELDS(_bgEffect), EVENTS())

void SkillSettingsHandler::OnCreate() {
    _bgEffect->Changed.Add(On([this](bool isOn) {
        _audioManager->PlaySfx("SFX_ZiviSelectList");
        _skillDisplay->ChangeSkillBgEffect(isOn);
    }));
}

}  // namespace ZVK::Battle
