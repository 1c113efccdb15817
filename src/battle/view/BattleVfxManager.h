#pragma once

#include "battle/view/BattleViewTypes.h"
#include "engine/Component.h"
#include "foundation/Scheduler.h"

namespace Engine {
class Layouts;
}

namespace ZVK::Battle {

using namespace Engine;

class BattleViewTimescaleManager;

// Which effect is shown for what. Effects are ids of layouts. An entry serves whichever of its kinds is asked for; of
// several, the last one counts.
struct VFXData {
    Skill::BuffEffectType BuffEffectType = Skill::BuffEffectType::Empty;
    GenericVFX VFXGenericType = GenericVFX::None;
    Record::BattleIncidentType BattleIncidentType = Record::BattleIncidentType::None;
    std::string VFXPrefab;
    bool StayOnCharacter = false;  // until it is taken away; otherwise it goes by itself
    RECORD(VFXData, BuffEffectType, VFXGenericType, BattleIncidentType, VFXPrefab, StayOnCharacter)
};
struct BuffVFX {
    BuffEffectType BuffType = BuffEffectType::Empty;
    std::string InflictionFX, IdleFX;  // when the buff lands, and while it lasts
    RECORD(BuffVFX, BuffType, InflictionFX, IdleFX)
};
struct BattleVFXSettings {
    std::vector<VFXData> VFXDataList;
    std::vector<BuffVFX> BuffVFXList;
    RECORD(BattleVFXSettings, VFXDataList, BuffVFXList)
};

// On the root of every effect: knows how to put it back where it waits for its next use.
class BattleVfxHandler : public Component {
    COMPONENT(BattleVfxHandler, Component)
public:
    void OnInstantiatedInit(SceneObject& defaultParent, bool isMiniMode, BattleSpeed currentBattleSpeed);
    void OnReset();  // ends what it still owes, then parks it
    void SetSFXVolume(float volumePercent);
    void SetSFXVolumeDefault();

    bool IsParked() const { return _isParked; }
    void Take(float lifetime);  // for so many seconds, if they are more than none

private:
    void ResetVFX();

    Ref<SceneObject> _defaultParent;
    Vector3 _defaultRotation, _defaultScale;
    bool _isParked = false;
    Inject<Scheduler> _scheduler;
    SchedulerToken _end;
};

// The effects of a battle: hit sparks, missiles, auras. Each is made once and used again; whoever spawned one may move
// it, hang it on a figure and give it back.
//
//     SceneObject* blast = _effects->SpawnVFX(hero.AttackHitVFX, true, place, 3);   null when there is none
class BattleVfxManager : public Component {
    COMPONENT(BattleVfxManager, Component)
public:
    static constexpr float NoLifetime = -1;
    static constexpr float GenericLifetime = 1.5f;  // of those that don't stay

    void InitMini() { _isMiniMode = true; }

    // By its layout. It comes inactive unless `activateDirectly`; after `deactivateTime` seconds it goes by itself.
    SceneObject* SpawnVFX(
        const std::string& prefab, bool activateDirectly, std::optional<Vector3> position, float deactivateTime);
    // By what it is for. Those that don't stay on the character ignore `deactivateTime`.
    SceneObject* SpawnVFX(
        GenericVFX kind, bool activateDirectly, std::optional<Vector3> position, float deactivateTime);
    SceneObject* SpawnVFX(
        Record::BattleIncidentType kind, bool activateDirectly, std::optional<Vector3> position, float deactivateTime);
    SceneObject* SpawnVFX(BuffEffectType kind, bool activateDirectly, std::optional<Vector3> position);
    // Gives the effect that stays while the buff lasts; the one of its landing goes by itself.
    SceneObject* SpawnBuffVFX(BuffEffectType kind, Vector3 position);

    const BuffVFX* GetBuffVFX(BuffEffectType kind) const;

    void DespawnVFX(SceneObject* spawned);
    void OnBattleSpeedChanged(BattleSpeed newBattleSpeed);
    // Effects that strike several heroes at once are heard as one: false for all but the first in a frame.
    bool MaySound(const std::string& clip);

protected:
    void OnCreate() override;

private:
    struct Pool {
        Ref<SceneObject> Holder;
        std::vector<Ref<BattleVfxHandler>> Instances;
    };
    template <class Kind>
    SceneObject* SpawnListed(
        Kind VFXData::* field, Kind kind, bool activateDirectly, std::optional<Vector3> position, float deactivateTime);
    BattleVfxHandler* Make(const std::string& prefab, Pool& pool);

    Inject<const BattleVFXSettings> _settings;
    Inject<Layouts> _layouts;
    Inject<Time> _time;
    Inject<BattleViewTimescaleManager, Maybe> _timescale;  // the small battle has none
    std::unordered_map<std::string, Pool> _pools;
    std::unordered_map<std::string, int64_t> _soundFrames;
    BattleSpeed _currentBattleSpeed = BattleSpeed::Normal;  // a pause doesn't count
    bool _isMiniMode = false;
};

}  // namespace ZVK::Battle
