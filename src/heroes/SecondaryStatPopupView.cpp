#include "heroes/SecondaryStatPopupView.h"

#include "data/heroes/HeroFrontDetail.h"
#include "engine/Format.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/DeviceCulture.h"
#include "simulation/StatGrowth.h"

namespace ZVK {

DEFINE_COMPONENT(SecondaryStatPopupView,
    FIELDS(_ratingText, _healthText, _attackText, _defenseText, _speedText, _skillDamageText, _damageReductionText,
        _blockText, _critRateText, _critDamageText, _precisionText),
    EVENTS())

namespace {

void Write(std::initializer_list<std::pair<const Ref<Text>&, std::string>> texts) {
    for (const auto& [text, value] : texts) text->SetValue(value);
}

// Mudras bring fractions, whose last digits aren't exact.
std::string Percent(float value) { return InDeviceCulture(Format("{:.6g}%", value)); }

}  // namespace

void SecondaryStatPopupView::InitSecondaryStatPopupView(const Hero::HeroFrontDetail& hero) {
    const auto& first = hero.PrimaryStat();
    const auto& second = hero.SecondaryStat();
    Write({{_ratingText, std::to_string(hero.GetRating())}, {_healthText, ToCurrency(first.Health)},
        {_attackText, ToCurrency(first.Attack)}, {_defenseText, ToCurrency(first.Defense)},
        {_speedText, ToCurrency(first.Speed)}, {_skillDamageText, Percent(second.SkillDamage)},
        {_damageReductionText, Percent(second.ReduceDamage)}, {_blockText, Percent(second.Block)},
        {_critRateText, Percent(second.CriticalRate)}, {_critDamageText, Percent(second.CriticalDamage)},
        {_precisionText, Percent(second.Precision)}});
}

void SecondaryStatPopupView::InitSecondaryStatPopupView(const Hero::HeroFrontData& hero, int level) {
    const auto& first = hero.HeroData.PrimaryStatus;
    Write({{_ratingText, std::to_string(Battle::GetRating(first, level))}, {_healthText, ToCurrency(first.Health)},
        {_attackText, ToCurrency(first.Attack)}, {_defenseText, ToCurrency(first.Defense)},
        {_speedText, ToCurrency(first.Speed)}});
    for (const Ref<Text>& text :
        {_skillDamageText, _damageReductionText, _blockText, _critRateText, _critDamageText, _precisionText})
        text->SetValue("0%");
}

}  // namespace ZVK
