/*
 * Shows the picture and tint of a stat on the image of its own object. Both overloads end in one
 * search through _looks, for which a StatType is first turned into a StatusModifierType.
 */
#include "views/StatIcon.h"

#include "engine/widgets/Image.h"

namespace ZVK {

DEFINE_COMPONENT(StatIcon, FIELDS(_looks), EVENTS())

void StatIcon::Show(Hero::StatType stat) {
    using enum Hero::StatusModifierType;
    // There is no default, so that compilers can warn when a new StatType has no case.
    switch (stat) {
        case Hero::StatType::Health: return Show(HpPoint);
        case Hero::StatType::Attack: return Show(AtkPoint);
        case Hero::StatType::Defense: return Show(DefPoint);
        case Hero::StatType::Speed: return Show(SpeedPoint);
        case Hero::StatType::Astral: return Show(Astral);
        case Hero::StatType::SkillDamage: return Show(SkillDamage);
        case Hero::StatType::Block: return Show(Block);
        case Hero::StatType::Critical: return Show(CriticalRate);
        case Hero::StatType::CriticalDamage: return Show(CriticalDamage);
    }
}

void StatIcon::Show(Hero::StatusModifierType bonus) {
    using enum Hero::StatusModifierType;
    // Percent and points share one look: HpPercent is searched as HpPoint.
    if (bonus == HpPercent) bonus = HpPoint;
    if (bonus == AtkPercent) bonus = AtkPoint;
    if (bonus == DefPercent) bonus = DefPoint;
    if (bonus == SpeedPercent) bonus = SpeedPoint;
    auto look = std::ranges::find(_looks, bonus, &Look::Stat);
    auto* image = Object().Get<Image>();
    // A bonus without a look hides the image, so no earlier picture remains. The next known one
    // enables it again.
    image->SetEnabled(look != _looks.end());
    if (look == _looks.end()) return;
    image->Shown = look->Picture;
    image->Tint = look->Tint;
}

}  // namespace ZVK
