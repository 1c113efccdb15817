#include "battle/view/DamageStatus.h"

#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"

namespace ZVK::Battle {

std::string DamageStatusInfo::GetText(DamageStatus status, std::string_view group) const {
    if (status == DamageStatus::None) return {};
    bool isActive = status == DamageStatus::Active;
    std::string id = ToUpper(NameOf(BuffEffectType));
    return Localize(group, id + (isActive ? "_ACTIVE" : "_INFLICT"), isActive ? ActiveText : InflictText);
}

}  // namespace ZVK::Battle
