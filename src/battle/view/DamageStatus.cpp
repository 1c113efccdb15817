#include "battle/view/DamageStatus.h"

#include "foundation/LocalizationManager.h"

namespace ZVK::Battle {

std::string DamageStatusInfo::GetText(DamageStatus status, std::string_view group) const {
    if (status == DamageStatus::None) return {};
    bool isActive = status == DamageStatus::Active;
    std::string id(NameOf(BuffEffectType));
    for (char& letter : id) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    return Localize(group, id + (isActive ? "_ACTIVE" : "_INFLICT"), isActive ? ActiveText : InflictText);
}

}  // namespace ZVK::Battle
