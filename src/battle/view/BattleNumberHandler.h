#pragma once

#include "battle/view/BattleNumberAnimHandler.h"
#include "battle/view/DamageStatus.h"
#include "engine/widgets/Text.h"
#include "simulation/BattleRecord.h"

namespace ZVK::Battle {

struct BattleNumber;

// A row of a number label that is only there at times: for a buff, or for a kind of incident.
struct BattleNumberInfo {
    Skill::BuffEffectType BuffEffectType = Skill::BuffEffectType::Empty;
    Record::BattleIncidentType BattleIncidentType = Record::BattleIncidentType::None;
    Ref<SceneObject> Root;
    Optional<Text> DamageStatusText;
    RECORD(BattleNumberInfo, BuffEffectType, BattleIncidentType, Root, DamageStatusText)
};

// The look of one kind of incident in a number label: its digits, its rows and how it moves.
class BattleNumberDetailHandler : public Component {
    COMPONENT(BattleNumberDetailHandler, Component)
public:
    BattleIncidentType IncidentType() const { return _battleIncidentType; }
    bool HasBuffEffectType(BuffEffectType buff) const;

    Ref<IAnimating> Show(const BattleNumber& number, const std::vector<DamageStatusInfo>& statusInfos);

private:
    void ShowRows(const BattleNumber& number, const std::vector<DamageStatusInfo>& statusInfos);
    void ShowDigits(int value, char prefix);

    BattleIncidentType _battleIncidentType = BattleIncidentType::None;
    NumberAnimationStyle _animationStyle = NumberAnimationStyle::AttackJump;
    NumberAnimationStyle _effectiveAnimationStyle = NumberAnimationStyle::AttackEffective;
    std::vector<BattleNumberInfo> _battleNumberInfos;
    std::vector<Ref<Text>> _numberTexts;   // seven places for characters, from left to right
    Optional<SceneObject> _effectiveRoot;  // the mark of a hit on the right faction
};

// A number that rises over a figure.
class BattleNumberHandler : public Component {
    COMPONENT(BattleNumberHandler, Component)
public:
    bool HasBuffEffectType(BuffEffectType buff) const;
    // Null, with an error in the log, when no detail serves the incident.
    Ref<IAnimating> Show(const BattleNumber& number, const std::vector<DamageStatusInfo>& statusInfos);

private:
    std::vector<Ref<BattleNumberDetailHandler>> _battleNumberDetails;
};

}  // namespace ZVK::Battle
