#include "battle/view/BattleNumberHandler.h"

#include "battle/view/BattleNumberManager.h"
#include "engine/Animator.h"
#include "engine/Log.h"

namespace ZVK::Battle {

// ---- The look of one kind of incident

DEFINE_COMPONENT(BattleNumberDetailHandler,
    FIELDS(_battleIncidentType, _animationStyle, _effectiveAnimationStyle, _battleNumberInfos, _numberTexts,
        _effectiveRoot),
    EVENTS())

bool BattleNumberDetailHandler::HasBuffEffectType(BuffEffectType buff) const {
    return buff != BuffEffectType::Empty &&
           std::any_of(_battleNumberInfos.begin(), _battleNumberInfos.end(),
               [buff](const BattleNumberInfo& info) { return info.BuffEffectType == buff; });
}

Ref<IAnimating> BattleNumberDetailHandler::Show(
    const BattleNumber& number, const std::vector<DamageStatusInfo>& statusInfos) {
    Object().SetActive(true);
    ShowRows(number, statusInfos);
    char prefix = 0;
    if (number.IncidentType == BattleIncidentType::Heal || number.IncidentType == BattleIncidentType::AddEnergy)
        prefix = '+';
    if (number.IncidentType == BattleIncidentType::ReduceEnergy) prefix = '-';
    ShowDigits(number.Value.value_or(0), prefix);

    bool isEffective = number.IncidentType == BattleIncidentType::Damage && number.IsEffective && !number.IsBlock &&
                       !number.IsExtra && number.BuffEffectType == BuffEffectType::Empty;
    if (_effectiveRoot) _effectiveRoot->SetActive(isEffective);
    auto* animation = Object().Get<BattleNumberAnimHandler>();
    animation->StartAnimating();
    Object().Get<Animator>()->SetTrigger(NameOf(isEffective ? _effectiveAnimationStyle : _animationStyle));
    return animation;
}

// One for the buff, if it is told of, and one for the kind of hit.
void BattleNumberDetailHandler::ShowRows(const BattleNumber& number, const std::vector<DamageStatusInfo>& statusInfos) {
    BattleIncidentType kind = number.IsExtra   ? BattleIncidentType::Extra
                              : number.IsBlock ? BattleIncidentType::Block
                                               : number.IncidentType;
    for (const BattleNumberInfo& info : _battleNumberInfos) info.Root->SetActive(false);
    for (const BattleNumberInfo& info : _battleNumberInfos) {
        if (info.BuffEffectType == BuffEffectType::Empty) {
            if (info.BattleIncidentType == kind) info.Root->SetActive(true);
        } else if (info.BuffEffectType == number.BuffEffectType) {
            info.Root->SetActive(true);
            if (!info.DamageStatusText) continue;
            auto status = std::find_if(statusInfos.begin(), statusInfos.end(),
                [&](const DamageStatusInfo& texts) { return texts.BuffEffectType == number.BuffEffectType; });
            info.DamageStatusText->SetValue(
                status == statusInfos.end() ? std::string() : status->GetText(number.Status, "BATTLE_NUMBER"));
        }
    }
}

// One character in each place, without a text to put together; millions are shortened: "1.2M".
void BattleNumberDetailHandler::ShowDigits(int value, char prefix) {
    constexpr size_t places = 7;
    std::string shown[places];
    if (value >= 1'000'000) {
        shown[3] = std::to_string(value / 1'000'000);
        shown[4] = ".";
        shown[5] = std::to_string(value / 100'000 % 10);
        shown[6] = "M";
    } else {
        int rest = value;
        for (size_t place = places; rest > 0; rest /= 10) shown[--place] = static_cast<char>('0' + rest % 10);
    }
    if (value > 0 && prefix) {
        size_t first = 0;
        while (shown[first].empty()) ++first;
        shown[first - 1] = prefix;
    }
    for (size_t place = 0; place < places; ++place) {
        _numberTexts[place]->SetValue(shown[place]);
        _numberTexts[place]->Object().SetActive(!shown[place].empty());
    }
}

// ---- The label

DEFINE_COMPONENT(BattleNumberHandler, FIELDS(_battleNumberDetails), EVENTS())

bool BattleNumberHandler::HasBuffEffectType(BuffEffectType buff) const {
    return std::any_of(_battleNumberDetails.begin(), _battleNumberDetails.end(),
        [buff](const auto& detail) { return detail->HasBuffEffectType(buff); });
}

Ref<IAnimating> BattleNumberHandler::Show(
    const BattleNumber& number, const std::vector<DamageStatusInfo>& statusInfos) {
    BattleIncidentType type = number.IsCrit ? BattleIncidentType::Crit : number.IncidentType;
    BattleNumberDetailHandler* serving = nullptr;
    for (const auto& detail : _battleNumberDetails) {
        detail->Object().SetActive(false);
        if (!serving && detail->IncidentType() == type) serving = detail.get();
    }
    if (serving) return serving->Show(number, statusInfos);
    Log::Error("No Detail Handler With Incident Type of {}", NameOf(type));
    return nullptr;
}

}  // namespace ZVK::Battle
