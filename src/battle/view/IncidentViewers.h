#pragma once

#include "battle/BattleRecord.h"
#include "battle/view/Stage.h"
#include "engine/Container.h"

#include <map>

namespace ZVK::Battle {

class BattleNumberManager;
class BattleViewHeroState;
class BuffDataLibrary;
class SkillDataLibrary;
struct BattleSettings;

// What belongs to one action, one list of incidents or one check of reactions while it is shown.
struct Playback {
    const Skill::SkillFrontData* CurrentSkill = nullptr;  // the one that is being cast
    bool IntentionHasDone = false;                        // a hit has been shown, and so its values are applied
    std::vector<Id> PassiveSkillOnIncident;               // passives that were announced
    std::vector<BuffEffectType> BuffsToIgnore;            // what the present receiver has been told of already
    Slots HasEnergy;                                      // who got its energy for the attack
};

// One link of an incident's chain, on one of its receivers.
struct ShownLink {
    const BattleIncident& Incident;
    const BattleIncidentChain& Link;
    int ReceiverNum;  // among the incident's receivers

    int Receiver() const { return Incident.Receivers[ReceiverNum]; }
    int Value() const { return Link.ValueOf(static_cast<size_t>(ReceiverNum)); }
};

// How damage or healing is shown.
struct HitStyle {
    bool OnHit = false;       // it lands with the hit of an action, together with the buffs that stand behind it
    bool CountValue = false;  // the value is taken from, or given to, the figure, unless a hit before did it
    float ValuePercent = 1;   // the share of the value that this hit shows; the last one shows the rest
    bool IsFinalHit = false;
    bool IsEffective = false;  // the attacker's faction counters the receiver's
    int Attacker = -1;         // of a basic attack, which gives energy to both
};

class BaseIncidentViewer {
protected:
    using Numbers = std::map<const BattleIncident*, std::map<int, int>>;  // by receiver

    // The effect of a buff, or of the last buff that a skill puts; `Empty` when there is none.
    BuffEffectType CheckSourceBuffEffectType(Id source) const;
    // What one hit shows of a value that several hits share.
    int GetProcessedValue(const ShownLink& shown, const HitStyle& style);
    // The sparks of buffs that are put, and the effects among them that the hit itself announces.
    std::vector<BuffEffectType> FindInflicted(const ShownLink& shown, bool (*isShownOnHit)(BuffEffectType)) const;
    void ShowBuffVFX(Id buff, int receiver) const;
    void Ignore(Playback& playback, const std::vector<BuffEffectType>& buffs) const;
    Vector3 PositionOf(int slot) const;

    Inject<IBattleStage> _stage;
    Inject<BattleNumberManager> _numberManager;
    Inject<SkillDataLibrary> _skillLibrary;
    Inject<BuffDataLibrary> _buffDataLibrary;
    Inject<BattleViewHeroState> _battleViewHeroState;
    Numbers _totalDamageDisplayed;
};

class DamageIncidentViewer : public BaseIncidentViewer {
public:
    Ref<IAnimating> Show(Playback& playback, const ShownLink& shown, const HitStyle& style);
    void Kill(const Playback& playback, const ShownLink& shown);

private:
    Ref<IAnimating> ShowNumber(Playback& playback, const ShownLink& shown, const HitStyle& style,
                               const std::vector<BuffEffectType>& inflicted);
    void GiveEnergy(Playback& playback, int slot, int energy) const;

    Inject<const BattleSettings> _battleSettings;
};

class HealIncidentViewer : public BaseIncidentViewer {
public:
    Ref<IAnimating> Show(Playback& playback, const ShownLink& shown, const HitStyle& style);

private:
    Ref<IAnimating> ShowNumber(Playback& playback, const ShownLink& shown, const HitStyle& style,
                               const std::vector<BuffEffectType>& inflicted);
};

class PutBuffIncidentViewer : public BaseIncidentViewer {
public:
    Ref<IAnimating> Show(Playback& playback, const ShownLink& shown);
    BuffEffectType Put(Playback& playback, const ShownLink& shown);
    Ref<IAnimating> Announce(BuffEffectType buff, int receiver);
};

class RemoveBuffIncidentViewer : public BaseIncidentViewer {
public:
    void Show(const ShownLink& shown);
};

class EnergyIncidentViewer : public BaseIncidentViewer {
public:
    Ref<IAnimating> Add(const Playback& playback, const ShownLink& shown);
    void Reduce(const Playback& playback, const ShownLink& shown);

private:
    Ref<IAnimating> ShowNumber(const ShownLink& shown);
};

class PassiveIncidentViewer : public BaseIncidentViewer {
public:
    Ref<IAnimating> Show(Playback& playback, const ShownLink& shown, const BattleIncident* source,
                         int previousReceiver);

private:
    std::vector<BuffEffectType> CheckSourceBuffEffectTypes(const Skill::SkillFrontData& passive) const;
};

}  // namespace ZVK::Battle
