#include "battle/view/BattleNumberManager.h"

#include "battle/view/WorldPin.h"
#include "engine/Layouts.h"
#include "engine/Random.h"

namespace ZVK::Battle {

namespace {

// A label that shows nothing is free at once.
Ref<IAnimating> OrHide(Component& label, Ref<IAnimating> shown) {
    if (!shown) label.Object().SetActive(false);
    return shown;
}

}  // namespace

DEFINE_COMPONENT(BattleNumberManager,
    FIELDS(_offsets, _numberTemplate, _textTemplate, _battleNumberParent, _damageStatusInfos), EVENTS())

int BattleNumberManager::DigitCount(int value) {
    int count = 1;
    while (value /= 10) ++count;
    return count;
}

bool BattleNumberManager::TryGetBuffEffectType(BuffEffectType buff, bool damageOrHealIncident) const {
    return damageOrHealIncident ? _numberTemplate->HasBuffEffectType(buff) : _textTemplate->HasBuffEffectType(buff);
}

Ref<IAnimating> BattleNumberManager::ShowBattleNumber(const BattleNumber& number, Vector3 position) {
    bool hasBuff = number.BuffEffectType != BuffEffectType::Empty;
    position += {RandomBetween(-0.75f, 0.75f), 3 + RandomBetween(-1, 1), 0};
    // Buffs are told in words, and so is healing without a number.
    bool isText =
        !number.DamageOrHealIncident || (!number.Value && hasBuff && number.IncidentType == BattleIncidentType::Heal);
    if (isText) {
        if (number.Value || !hasBuff) return nullptr;
        BattleTextHandler& label = TakeLabel(_battleTextList, _textTemplate, position);
        return OrHide(label, label.ShowBattleText(number.BuffEffectType, number.Status));
    }
    if (number.Value) {
        size_t digits = static_cast<size_t>(DigitCount(*number.Value));
        position.X += _offsets[std::min(digits, _offsets.size()) - 1];
    }
    BattleNumberHandler& label = TakeLabel(_battleNumberList, _numberTemplate, position);
    return OrHide(label, label.Show(number, _damageStatusInfos));
}

template <class Handler>
Handler& BattleNumberManager::TakeLabel(std::vector<Ref<Handler>>& pool, const Ref<Handler>& original,
    Vector3 position) {
    auto free = std::find_if(pool.rbegin(), pool.rend(), [](const auto& label) { return !label->Object().IsActive(); });
    if (free == pool.rend()) {
        pool.push_back(_layouts->Copy(*original, *_battleNumberParent));
        free = pool.rbegin();
    }
    (*free)->Object().SetActive(true);
    if (auto* pin = (*free)->Object().template Get<WorldPin>()) pin->PinTo(position);
    return **free;
}

}  // namespace ZVK::Battle
