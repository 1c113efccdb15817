#pragma once

#include "battle/view/BattleNumberManager.h"
#include "engine/Container.h"

#include <map>

namespace ZVK::Battle {

class BattlePlayerTimer;
class BattleViewHeroState;
class BuffDataLibrary;
class SkillDataLibrary;
struct BattleSettings;

// What belongs to one action, one list of incidents or one check of reactions while it is shown.
struct Playback {
    const Skill::SkillFrontData* CurrentSkill = nullptr;  // the one that is being cast
    bool IntentionHasDone = false;                        // its values are applied: a hit has been shown
    bool IsAhead = false;                                 // its values are applied, though nothing has been shown
    std::vector<Id> PassiveSkillOnIncident;               // passives that were announced
    std::vector<BuffEffectType> BuffsToIgnore;            // what the present receiver has been told of already
    Slots HasEnergy;                                      // who got the energy of a basic attack

    bool AppliesValues() const { return !IntentionHasDone && !IsAhead; }
};

// One link of an incident's chain, on one of its receivers.
struct ShownLink {
    const BattleIncident& Incident;
    const BattleIncidentChain& Link;
    int ReceiverNum;  // among the incident's receivers

    int Receiver() const { return Incident.Receivers[ReceiverNum]; }
    int Value() const { return ValueOf(Link); }
    int ValueOf(const BattleIncidentChain& link) const { return link.ValueOf(static_cast<size_t>(ReceiverNum)); }
};

// How damage or healing is shown.
struct HitStyle {
    bool OnHit = false;      // it lands with the hit of an action, together with the buffs that stand behind it
    float ValuePercent = 1;  // the share of the value that this hit shows; the last one shows the rest
    bool IsFinalHit = false;
    Slots EffectiveOn;  // whom the attacker's faction counters
    int Attacker = -1;  // of a basic attack, which gives energy to both
};

class BaseIncidentViewer {
public:
    // Gives the figure what the link says of its health, energy and buffs.
    void ApplyValue(const ShownLink& shown) const;

protected:
    using Buffs = std::vector<BuffEffectType>;

    // The kind of a buff, or of the last buff that a skill puts; `Empty` when there is none.
    BuffEffectType CheckSourceBuffEffectType(Id source) const;
    const Skill::BuffFrontData* CheckSourceBuff(Id source) const;  // that buff itself
    // The number of a link with all that belongs to it. `plain` is its look without buffs; those of `inflictable` that
    // land with a hit are told by the number itself.
    Ref<IAnimating> ShowValue(Playback& playback, const ShownLink& shown, const HitStyle& style, BattleNumber plain,
        std::initializer_list<BuffEffectType> inflictable);
    Ref<IAnimating> ShowNumber(const BattleNumber& number, int receiver) const;
    void ShowBuffVFX(Id buff, int receiver) const;

    Inject<IBattleStage> _stage;
    Inject<BattleNumberManager> _numberManager;
    Inject<BattlePlayerTimer> _timer;
    Inject<SkillDataLibrary> _skillLibrary;
    Inject<BuffDataLibrary> _buffDataLibrary;
    Inject<BattleViewHeroState> _battleViewHeroState;

private:
    int GetProcessedValue(const ShownLink& shown, const HitStyle& style);
    Buffs ShowBuffsBehind(const ShownLink& shown, std::initializer_list<BuffEffectType> inflictable) const;
    void SetInflicted(Playback& playback, int receiver, const Buffs& inflicted) const;

    // What earlier hits have shown of a value, by link and receiver.
    std::map<std::pair<const BattleIncidentChain*, int>, int> _totalDamageDisplayed;
};

class DamageIncidentViewer : public BaseIncidentViewer {
public:
    Ref<IAnimating> Show(Playback& playback, const ShownLink& shown, const HitStyle& style);

private:
    void GiveEnergy(Playback& playback, int slot, int energy) const;

    Inject<const BattleSettings> _battleSettings;
};

class HealIncidentViewer : public BaseIncidentViewer {
public:
    Ref<IAnimating> Show(Playback& playback, const ShownLink& shown, const HitStyle& style);
};

class PutBuffIncidentViewer : public BaseIncidentViewer {
public:
    Ref<IAnimating> Show(Playback& playback, const ShownLink& shown);
    const Skill::BuffFrontData* Put(Playback& playback, const ShownLink& shown);
    Ref<IAnimating> Announce(const Skill::BuffFrontData& buff, int receiver);
};

class RemoveBuffIncidentViewer : public BaseIncidentViewer {
public:
    void Show(const Playback& playback, const ShownLink& shown);
};

class EnergyIncidentViewer : public BaseIncidentViewer {
public:
    Ref<IAnimating> Show(const Playback& playback, const ShownLink& shown);
};

class PassiveIncidentViewer : public BaseIncidentViewer {
public:
    Ref<IAnimating> Show(
        Playback& playback, const ShownLink& shown, const BattleIncident* source, int previousReceiver);
};

}  // namespace ZVK::Battle
