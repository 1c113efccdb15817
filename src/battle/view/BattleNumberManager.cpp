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

// The words above a number: what kind of hit it was.
int CountMarks(const BattleNumber& number) {
    return number.IsCrit + number.IsEffective + (number.IsExtra || number.IsBlock) +
           (number.BuffEffectType != BuffEffectType::Empty && number.IncidentType != BattleIncidentType::Heal);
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
        BattleTextHandler& label = TakeLabel(_battleTextList, _textTemplate, position, 0);
        return OrHide(label, label.ShowBattleText(number.BuffEffectType, number.Status));
    }
    if (number.Value) {
        size_t digits = static_cast<size_t>(DigitCount(*number.Value));
        position.X += _offsets[std::min(digits, _offsets.size()) - 1];
    }
    BattleNumberHandler& label = TakeLabel(_battleNumberList, _numberTemplate, position, CountMarks(number));
    return OrHide(label, label.Show(number, _damageStatusInfos));
}

template <class Handler>
Handler& BattleNumberManager::TakeLabel(std::vector<Ref<Handler>>& pool, const Ref<Handler>& original, Vector3 position,
    int marks) {
    auto free = std::find_if(pool.rbegin(), pool.rend(), [](const auto& label) { return !label->Object().IsActive(); });
    if (free == pool.rend()) {
        pool.push_back(_layouts->Copy(*original, *_battleNumberParent));
        free = pool.rbegin();
    }
    (*free)->Object().SetActive(true);
    if (auto* pin = (*free)->Object().template Get<WorldPin>()) {
        pin->PinTo(position);
        PutAboveOthers(*pin, marks);
    }
    return **free;
}

// What comes to one figure at a time stands one above the other.
void BattleNumberManager::PutAboveOthers(WorldPin& pin, int marks) {
    constexpr float HalfLine = 23, Mark = 32, Near = 110;
    std::erase_if(_standing, [&](const Standing& other) {
        return !other.Label || other.Label.get() == &pin || !other.Label->Object().IsActive();
    });
    float scale = pin.Object().Scale().X, half = HalfLine * scale,
          above = half + Mark * scale * static_cast<float>(marks);
    Vector3 place = pin.Object().WorldPosition();
    float y = place.Y;
    for (bool isFree = false; !isFree;) {
        isFree = true;
        for (const Standing& other : _standing) {
            Vector3 there = other.Label->Object().WorldPosition();
            float top = there.Y - other.Above, bottom = there.Y + half;
            if (std::abs(there.X - place.X) > Near * scale || y - above >= bottom || y + half <= top) continue;
            y = top - half - 1;
            isFree = false;
        }
    }
    pin.Raise(place.Y - y);
    _standing.push_back({&pin, above});
}

}  // namespace ZVK::Battle
