#include "battle/view/BattleVfxManager.h"

#include "battle/view/BattleViewTimescaleManager.h"
#include "battle/view/VFXAnimationHandler.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/Time.h"

namespace ZVK::Battle {

namespace {
constexpr Vector3 WaitingPlace{0, 100, 0};  // far above the field
}

DEFINE_COMPONENT(BattleVfxHandler, FIELDS(), EVENTS())

void BattleVfxHandler::OnInstantiatedInit(SceneObject& defaultParent, bool isMiniMode, BattleSpeed currentBattleSpeed) {
    _defaultParent = &defaultParent;
    _defaultRotation = Object().Rotation();
    _defaultScale = Object().Scale();
    if (auto* audio = Object().Get<VFXAudioHandler>()) audio->OnInstantiatedInit(isMiniMode, currentBattleSpeed);
    ResetVFX();
}

void BattleVfxHandler::ResetVFX() {
    _isParked = true;
    Object().SetActive(false);
    if (_defaultParent) Object().SetParent(*_defaultParent, false);
    Object().SetPosition(WaitingPlace);
    Object().SetRotation(_defaultRotation);
    Object().SetScale(_defaultScale);
}

void BattleVfxHandler::OnReset() {
    if (_isParked) return;
    if (_end) _end->Cancel();
    // What they tell now may ask for the next effect, which is another one.
    for (VFXAnimationHandler* handler : Object().GetAllBelow<VFXAnimationHandler>()) handler->OnReset();
    ResetVFX();
}

void BattleVfxHandler::Take(float lifetime) {
    _isParked = false;
    if (lifetime > 0) _end = _scheduler->AddScheduledAction(lifetime, On(&BattleVfxHandler::OnReset));
}

void BattleVfxHandler::SetSFXVolume(float volumePercent) {
    if (auto* audio = Object().Get<VFXAudioHandler>()) audio->SetVolume(volumePercent);
}

void BattleVfxHandler::SetSFXVolumeDefault() {
    if (auto* audio = Object().Get<VFXAudioHandler>()) audio->SetVolumeDefault();
}

DEFINE_COMPONENT(BattleVfxManager, FIELDS(), EVENTS())

void BattleVfxManager::OnCreate() {
    if (!_timescale) return;
    _timescale->OnBattleSpeedChanged.Add(On(&BattleVfxManager::OnBattleSpeedChanged));
    OnBattleSpeedChanged(_timescale->CurrentBattleSpeed());
}

template <class Kind>
SceneObject* BattleVfxManager::SpawnListed(
    Kind VFXData::* field, Kind kind, bool activateDirectly, std::optional<Vector3> position, float deactivateTime) {
    const VFXData* found = nullptr;
    for (const VFXData& data : _settings->VFXDataList)
        if (data.*field == kind) found = &data;
    if (found)
        return SpawnVFX(
            found->VFXPrefab, activateDirectly, position, found->StayOnCharacter ? deactivateTime : GenericLifetime);
    if constexpr (!std::is_same_v<Kind, BuffEffectType>)  // many have none
        Log::Error("{} is not registered in the battle effect settings", NameOf(kind));
    return nullptr;
}

SceneObject* BattleVfxManager::SpawnVFX(
    GenericVFX kind, bool activateDirectly, std::optional<Vector3> position, float deactivateTime) {
    return SpawnListed(&VFXData::VFXGenericType, kind, activateDirectly, position, deactivateTime);
}

SceneObject* BattleVfxManager::SpawnVFX(
    Record::BattleIncidentType kind, bool activateDirectly, std::optional<Vector3> position, float deactivateTime) {
    return SpawnListed(&VFXData::BattleIncidentType, kind, activateDirectly, position, deactivateTime);
}

SceneObject* BattleVfxManager::SpawnVFX(BuffEffectType kind, bool activateDirectly, std::optional<Vector3> position) {
    return SpawnListed(&VFXData::BuffEffectType, kind, activateDirectly, position, NoLifetime);
}

const BuffVFX* BattleVfxManager::GetBuffVFX(BuffEffectType kind) const {
    const BuffVFX* found = nullptr;
    for (const BuffVFX& effects : _settings->BuffVFXList)
        if (effects.BuffType == kind) found = &effects;
    return found;
}

SceneObject* BattleVfxManager::SpawnBuffVFX(BuffEffectType kind, Vector3 position) {
    const BuffVFX* effects = GetBuffVFX(kind);
    if (!effects) return nullptr;
    SpawnVFX(effects->InflictionFX, true, position, GenericLifetime);
    return SpawnVFX(effects->IdleFX, true, position, NoLifetime);
}

BattleVfxHandler* BattleVfxManager::Make(const std::string& prefab, Pool& pool) {
    if (!pool.Holder) {
        pool.Holder = &Object().AddChild("VFX Parent - " + prefab);
        pool.Holder->SetActive(true);
    }
    SceneObject* made = _layouts->Build(prefab, *pool.Holder);
    if (!made) return nullptr;
    auto* handler = made->Get<BattleVfxHandler>();
    if (!handler) {
        Log::Error("The effect {} has no BattleVfxHandler", prefab);
        made->Destroy();
        return nullptr;
    }
    handler->OnInstantiatedInit(*pool.Holder, _isMiniMode, _currentBattleSpeed);
    pool.Instances.push_back(handler);
    return handler;
}

SceneObject* BattleVfxManager::SpawnVFX(
    const std::string& prefab, bool activateDirectly, std::optional<Vector3> position, float deactivateTime) {
    if (prefab.empty()) return nullptr;
    Pool& pool = _pools[prefab];
    std::erase_if(pool.Instances, [](const auto& instance) { return !instance; });  // gone with who carried them
    BattleVfxHandler* free = nullptr;
    for (const auto& instance : pool.Instances)
        if (instance->IsParked()) free = instance.get();
    if (!free) free = Make(prefab, pool);
    if (!free) return nullptr;

    free->Take(deactivateTime);
    SceneObject& spawned = free->Object();
    if (position) spawned.SetWorldPosition(*position);
    if (activateDirectly) spawned.SetActive(true);
    return &spawned;
}

void BattleVfxManager::DespawnVFX(SceneObject* spawned) {
    if (!spawned) return Log::Warning("Despawn VFX Null");
    if (auto* handler = spawned->Get<BattleVfxHandler>()) return handler->OnReset();
    Log::Error("{} has no BattleVfxHandler", spawned->Name);
}

bool BattleVfxManager::MaySound(const std::string& clip) {
    auto [sound, isNew] = _soundFrames.try_emplace(clip, _time->Frame);
    return isNew || std::exchange(sound->second, _time->Frame) != _time->Frame;
}

void BattleVfxManager::OnBattleSpeedChanged(BattleSpeed newBattleSpeed) {
    if (newBattleSpeed == BattleSpeed::Pause) return;
    _currentBattleSpeed = newBattleSpeed;
    for (auto& [prefab, pool] : _pools)
        for (const auto& instance : pool.Instances) {
            if (!instance) continue;
            if (newBattleSpeed == BattleSpeed::Quadruple)
                instance->SetSFXVolume(0);
            else
                instance->SetSFXVolumeDefault();
        }
}

}  // namespace ZVK::Battle
