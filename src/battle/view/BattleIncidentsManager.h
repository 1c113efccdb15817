#pragma once

#include "battle/view/IncidentViewers.h"

namespace ZVK::Battle {

// Shows the incidents of a battle's record, each link by the viewer for its kind. What they return is what a list waits
// for before it goes on; null when there is nothing to wait for.
class BattleIncidentsManager : public Service {
public:
    Ref<IAnimating> DamageIncident(Playback& playback, const ShownLink& shown, const HitStyle& style) {
        return _damageIncidentViewer.Show(playback, shown, style);
    }
    Ref<IAnimating> HealIncident(Playback& playback, const ShownLink& shown, const HitStyle& style) {
        return _healIncidentViewer.Show(playback, shown, style);
    }
    void OnRemoveBuffIncident(const Playback& playback, const ShownLink& shown) {
        _removeBuffIncidentViewer.Show(playback, shown);
    }
    Ref<IAnimating> PutBuffIncident(Playback& playback, const ShownLink& shown) {
        return _putBuffIncidentViewer.Show(playback, shown);
    }
    // Puts the buff without a word: a skill announces each effect once, on all its receivers together. Null when
    // nothing was put.
    const Skill::BuffFrontData* PutBuffIncidentOnSkill(Playback& playback, const ShownLink& shown) {
        return _putBuffIncidentViewer.Put(playback, shown);
    }
    Ref<IAnimating> AnnounceBuff(const Skill::BuffFrontData& buff, int receiver) {
        return _putBuffIncidentViewer.Announce(buff, receiver);
    }
    // `source` set the passive off, `previousReceiver` was shown before this one. Only reactions have synergies.
    Ref<IAnimating> TriggerPassiveIncident(
        Playback& playback, const ShownLink& shown, const BattleIncident* source, int previousReceiver) {
        return _passiveIncidentViewer.Show(playback, shown, source, previousReceiver);
    }
    Ref<IAnimating> AddEnergyIncident(const Playback& playback, const ShownLink& shown) {
        return _energyIncidentViewer.Show(playback, shown);
    }
    void ReduceEnergyIncident(const Playback& playback, const ShownLink& shown) {
        _energyIncidentViewer.Show(playback, shown);
    }
    void KillIncident(const Playback& playback, const ShownLink& shown) {
        if (playback.AppliesValues()) ApplyValue(shown);
    }
    // What a link does to health, energy and buffs, without showing it.
    void ApplyValue(const ShownLink& shown) const { _damageIncidentViewer.ApplyValue(shown); }

private:
    DamageIncidentViewer _damageIncidentViewer;
    PassiveIncidentViewer _passiveIncidentViewer;
    HealIncidentViewer _healIncidentViewer;
    RemoveBuffIncidentViewer _removeBuffIncidentViewer;
    PutBuffIncidentViewer _putBuffIncidentViewer;
    EnergyIncidentViewer _energyIncidentViewer;
};

}  // namespace ZVK::Battle
