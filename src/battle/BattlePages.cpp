#include "battle/BattlePages.h"

#include "battle/view/BattleNumberManager.h"
#include "engine/Layouts.h"
#include "engine/Time.h"

namespace ZVK {

using namespace Battle;

namespace {

// Every look of the labels that rise over the figures, held in the middle of their way.
void ShowNumbers(Pilot& pilot, SceneObject& stage) {
    auto& layouts = pilot.Client().Get<Layouts>();
    layouts.Build("gallery/backdrop", stage);
    auto* numbers = layouts.Build("battle/numbers", stage)->Get<BattleNumberManager>();
    using enum BattleIncidentType;
    const BattleNumber shown[] = {
        {.IncidentType = Damage, .Value = 1284},
        {.IncidentType = Damage, .Value = 1284, .IsCrit = true},
        {.IncidentType = Damage, .Value = 999'999, .IsEffective = true},
        {.IncidentType = Damage, .Value = 12'345'678},
        {.IncidentType = Damage, .Value = 7, .IsBlock = true},
        {.IncidentType = Damage, .Value = 460, .IsExtra = true},
        {.IncidentType = Damage, .BuffEffectType = BuffEffectType::Burn, .Status = DamageStatus::Inflict, .Value = 380},
        {.IncidentType = Damage, .BuffEffectType = BuffEffectType::Venom, .Status = DamageStatus::Active, .Value = 55},
        {.IncidentType = Heal, .BuffEffectType = BuffEffectType::Heal, .Value = 320},
        {.IncidentType = AddEnergy, .Value = 50},
        {.IncidentType = ReduceEnergy, .Value = 30},
        {.IncidentType = Heal, .BuffEffectType = BuffEffectType::Heal},
        {.BuffEffectType = BuffEffectType::Stun, .Status = DamageStatus::Active},
        {.BuffEffectType = BuffEffectType::Freeze, .Status = DamageStatus::Inflict},
    };
    int place = 0;
    for (BattleNumber number : shown) {
        number.DamageOrHealIncident = number.IncidentType != None;
        numbers->ShowBattleNumber(number, {});
        numbers->Object().Children().back()->SetPosition({static_cast<float>(place % 2) * 330 + 190,
            180 + static_cast<float>(place / 2) * 140, 0});
        ++place;
    }
    pilot.Wait(0.3);
    pilot.Client().Get<Engine::Time>().Scale = 0;
}

constexpr GalleryPage battlePages[] = {{"battle numbers", &ShowNumbers}};

}  // namespace

GalleryPages BattlePages() { return battlePages; }

}  // namespace ZVK
