#include "battle/view/BattleNumberManager.h"

#include "battle/view/WorldPin.h"
#include "engine/Layouts.h"
#include "engine/Random.h"

namespace ZVK::Battle {

namespace {

// Of labels in their full size: half a line of digits, a word above it, and how far even the shortest reach sideways.
constexpr float HalfLine = 23, Mark = 32, Shortest = 55;

// The words above a number: what kind of hit it was.
int CountMarks(const BattleNumber& number) {
    return number.IsCrit + number.IsEffective + (number.IsExtra || number.IsBlock) +
           (number.BuffEffectType != BuffEffectType::Empty && number.BuffEffectType != BuffEffectType::Heal);
}

}  // namespace

DEFINE_COMPONENT(BattleNumberManager,
    FIELDS(_offsets, _numberTemplate, _textTemplate, _battleNumberParent, _damageStatusInfos, _ceiling), EVENTS())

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
        BattleTextHandler& label = TakeLabel(_battleTextList, _textTemplate);
        return Place(label, label.ShowBattleText(number.BuffEffectType, number.Status), position, 0);
    }
    if (number.Value) {
        size_t digits = static_cast<size_t>(DigitCount(*number.Value));
        position.X += _offsets[std::min(digits, _offsets.size()) - 1];
    }
    BattleNumberHandler& label = TakeLabel(_battleNumberList, _numberTemplate);
    return Place(label, label.Show(number, _damageStatusInfos), position, CountMarks(number));
}

template <class Handler>
Handler& BattleNumberManager::TakeLabel(std::vector<Ref<Handler>>& pool, const Ref<Handler>& original) {
    auto free = std::find_if(pool.rbegin(), pool.rend(), [](const auto& label) { return !label->Object().IsActive(); });
    if (free == pool.rend()) {
        pool.push_back(_layouts->Copy(*original, *_battleNumberParent));
        free = pool.rbegin();
    }
    (*free)->Object().SetActive(true);
    return **free;
}

// How much room it takes is known when it says something. One that says nothing is free at once.
Ref<IAnimating> BattleNumberManager::Place(Component& label, Ref<IAnimating> shown, Vector3 position, int marks) {
    if (!shown) {
        label.Object().SetActive(false);
    } else if (auto* pin = label.Object().Get<WorldPin>()) {
        pin->PinTo(position);
        PutAboveOthers(*pin, marks);
    }
    return shown;
}

bool BattleNumberManager::Standing::IsNear(float x, float side) const {
    return std::abs(Label->Object().WorldPosition().X - x) <= Side + side;
}

// What comes to one figure at a time stands one above the other. There it stays near the figure and below the header:
// what has been read for a while gives way to it.
void BattleNumberManager::PutAboveOthers(WorldPin& pin, int marks) {
    constexpr float HighestRise = 130, Readable = 0.2f;  // seconds, whatever the battle's speed
    std::erase_if(_standing, [&](const Standing& other) {
        return !other.Label || other.Label.get() == &pin || !other.Label->Object().IsActive();
    });
    float scale = pin.Object().Scale().X, above = (HalfLine + Mark * static_cast<float>(marks)) * scale;
    float side = std::max(Shortest, pin.Width() / 2) * scale;
    Vector3 place = pin.Object().WorldPosition(), start{place.X, std::max(place.Y, _ceiling + above)};
    float highest = std::max(_ceiling + above, start.Y - HighestRise * scale);
    float y = FindRoom(start, above, side, scale, true);
    while (y < highest) {
        auto oldest = std::ranges::find_if(_standing, [&](const Standing& other) {
            float there = other.Label->Object().WorldPosition().Y;
            return _time->UnscaledNow - other.Since > Readable && other.IsNear(start.X, side) &&
                   there - other.Above < start.Y + HalfLine * scale && there + HalfLine * scale > highest - above;
        });
        if (oldest == _standing.end()) break;
        Ref<WorldPin> label = oldest->Label;
        _standing.erase(oldest);
        label->Object().SetActive(false);
        y = FindRoom(start, above, side, scale, true);
    }
    if (y < _ceiling + above) y = FindRoom(start, above, side, scale, false);
    pin.Raise(place.Y - y);
    _standing.push_back({&pin, above, side, _time->UnscaledNow});
}

// The nearest height at which a label covers no other one.
float BattleNumberManager::FindRoom(Vector3 place, float above, float side, float scale, bool isUpwards) const {
    float half = HalfLine * scale, y = place.Y;
    for (bool isFree = false; !isFree;) {
        isFree = true;
        for (const Standing& other : _standing) {
            Vector3 there = other.Label->Object().WorldPosition();
            float top = there.Y - other.Above, bottom = there.Y + half;
            if (!other.IsNear(place.X, side) || y - above >= bottom || y + half <= top) continue;
            y = isUpwards ? top - half - 1 : bottom + above + 1;
            isFree = false;
        }
    }
    return y;
}

}  // namespace ZVK::Battle
