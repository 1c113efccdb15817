#include "simulation/SkillBehaviour.h"

namespace ZVK::Battle {

void SkillBehaviour::Join(BattleEvent& event, int owner, int index, const HeroSkill& skill) {
    _event = &event;
    _data = skill.SkillData;
    _owner = static_cast<uint8_t>(owner);
    _index = static_cast<uint8_t>(index);
    if (!skill.IsUnlocked) _hooks = {};
}

const SkillWave& SkillBehaviour::WaveData(int index) const {
    static const SkillWave missing;
    size_t at = static_cast<size_t>(index);
    return at < _data->SkillWaves.size() ? _data->SkillWaves[at] : missing;
}

bool SkillBehaviour::ValidateSkill() {
    if (_triggerCount >= MaxTriggerPerTurn) return false;
    return _data->TriggerChance == 100 || Draw() <= _data->TriggerChance;
}

void SkillBehaviour::StartSkill() {
    ++_triggerCount;
    State().CountedSkills.Add(_owner, _index);
}

void SkillBehaviour::DefaultSkillAction(Incidents& records) {
    if (ValidateSkill()) RunWaves(records, false);
}

void SkillBehaviour::DefaultSkillPassive(Incidents& records) {
    if (ValidateSkill()) RunWaves(records, true);
}

void SkillBehaviour::DefaultSkillBuff(Incidents& records, Id buff) {
    if (ValidateSkillBuff(buff)) RunWaves(records, true);
}

void SkillBehaviour::DefaultSkillAttacked(Incidents& records, int attacker) {
    if (ValidateSkill()) RunWaves(records, true, attacker);
}

void SkillBehaviour::RunWaves(Incidents& records, bool isPassive, int attacker) {
    StartSkill();
    for (int i = 0; i < WaveCount(); ++i) {
        if (!ValidateWave(i)) continue;
        TargettingType targetting = _data->SkillWaves[i].Targetting;
        Slots targets;
        if (attacker < 0)
            targets = FindTarget(targetting, i);
        else if (targetting == TargettingType::None)
            targets = {attacker};
        else
            targets = FindTarget(targetting, 0);  // an answer to an attack finds all its targets as its first wave does

        Wave wave(*this, i, NewIncident(targets));
        if (isPassive) wave.TriggerPassive();
        ProcessWave(wave);
        ClearBuff(wave.Incident, wave.Data);
        records.Add(wave.Incident);
    }
}

void SkillBehaviour::DefaultSkillAttack(BattleIncident& attack) {
    if (!ValidateSkill()) return;
    StartSkill();
    for (int i = 0; i < WaveCount(); ++i) {
        if (!ValidateWave(i)) continue;
        Wave wave(*this, i, attack);
        wave.IsOnAttack = true;
        ProcessWave(wave);
        ClearBuff(attack, wave.Data);
    }
}

void SkillBehaviour::ProcessWave(Wave& wave) {
    wave.FullRolls();
    if (wave.IsOnAttack && (wave.AnyHit || wave.Rolled)) wave.TriggerPassive();
    wave.DamageApplication();
    wave.BuffPlacement();
}

void SkillBehaviour::ClearBuff(BattleIncident& incident, const SkillWave& wave) {
    if (wave.ClearBuff == ClearBuffType::Buff) _event->ClearBuff(incident, {BuffType::Buff});
    if (wave.ClearBuff == ClearBuffType::Debuff) _event->ClearBuff(incident, {BuffType::Debuff});
}

Slots SkillBehaviour::LowestHealthEnemy() const {
    int lowest = -1;
    for (int slot : SlotsAgainst(_owner))
        if (Health(slot) > 0 && (lowest < 0 || Health(slot) < Health(lowest))) lowest = slot;
    return lowest < 0 ? Slots() : Slots{lowest};
}

Slots SkillBehaviour::WeakestAlly() const {
    int weakest = -1;
    float smallest = 0;
    for (int slot : SlotsOf(_owner)) {
        float ratio = static_cast<float>(Health(slot)) / Stat(slot).PrimaryStat.Health;
        if (!(ratio > 0) || (weakest >= 0 && ratio >= smallest)) continue;
        weakest = slot;
        smallest = ratio;
    }
    return weakest < 0 ? Slots() : Slots{weakest};
}

Wave::Wave(SkillBehaviour& skill, int index, BattleIncident& incident)
    : Index(index),
      Data(skill.WaveData(index)),
      Incident(incident),
      Targets(incident.Receivers),
      Power{Data.Potency, Data.Astral},
      _skill(skill),
      _buffValues(skill.State().Memory.NewArray<Flags>(Data.BuffInfos.size())) {
    for (size_t i = 0; i < Data.BuffInfos.size(); ++i) _buffValues[i] = {};
}

int Wave::DamageRoll(int target) {
    assert(_hitCount < Slots::Capacity);
    CalculatorResult& hit = _hits[_hitCount++];
    hit = CalculateDamage(_skill.Stat(_skill.Owner()), _skill.Stat(target), Power, _skill.State().Random, SkillHit);
    AnyHit |= hit.Damage > 0 || hit.IsBlocked;
    return hit.Damage;
}

void Wave::BuffRoll() {
    for (size_t i = 0; i < Data.BuffInfos.size(); ++i) {
        _buffValues[i].Add(_skill.Roll(Data.BuffInfos[i]));
        Rolled = true;
    }
}

void Wave::BuffRoll(size_t buff) {
    for (size_t i = 0; i < Data.BuffInfos.size(); ++i) _buffValues[i].Add(i == buff && _skill.Roll(Data.BuffInfos[i]));
    Rolled = true;
}

void Wave::FullRoll(int target) {
    DamageRoll(target);
    BuffRoll();
}

void Wave::ZeroEntry() {
    _hits[_hitCount++] = {};
    for (size_t i = 0; i < Data.BuffInfos.size(); ++i) _buffValues[i].Add(false);
}

void Wave::DamageRolls() {
    for (int target : Targets) DamageRoll(target);
}

void Wave::FullRolls() {
    for (int target : Targets) FullRoll(target);
}

void Wave::BuffRolls() {
    for (int i = 0; i < Targets.size(); ++i) BuffRoll();
}

void Wave::DamageApplication(bool canTriggerPassive) {
    if (AnyHit)
        _skill.Event().DealDamage(
            Incident, _skill.SkillId(), {_hits, static_cast<size_t>(_hitCount)}, canTriggerPassive);
}

void Wave::BuffPlacement(const float* potency) {
    if (!Rolled) return;
    for (size_t i = 0; i < Data.BuffInfos.size(); ++i)
        _skill.Event().PutBuff(Incident, Data.BuffInfos[i], _buffValues[i], potency);
}

void Wave::HealPass() {
    Numbers amounts;
    for (int i = 0; i < Targets.size(); ++i) amounts.Add(CalculateHeal(_skill.Stat(_skill.Owner()), Power));
    HealDamage(amounts);
}

void Wave::BuffsAmidHealing() {
    Numbers amounts;
    for (int i = 0; i < Targets.size(); ++i) {
        amounts.Add(CalculateHeal(_skill.Stat(_skill.Owner()), Power));
        BuffRoll();
        BuffPlacement();
    }
    HealDamage(amounts);
}

void Wave::HealDamage(const Numbers& amounts) { _skill.Event().HealDamage(Incident, _skill.SkillId(), amounts); }
void Wave::AddEnergy(int value) { _skill.Event().AddEnergy(Incident, _skill.SkillId(), value); }
void Wave::ReduceEnergy(int value) { _skill.Event().ReduceEnergy(Incident, _skill.SkillId(), value); }
void Wave::ExtraRecord() { ExtraRecord(Flags::Same(Targets.size(), true)); }
void Wave::ExtraRecord(const Flags& targets) {
    _skill.Event().Add(Incident, _skill.SkillId(), BattleIncidentType::Extra, targets);
}

}  // namespace ZVK::Battle
