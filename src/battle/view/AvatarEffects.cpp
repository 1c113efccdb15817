#include "battle/view/AvatarEffects.h"

#include "battle/view/AvatarAnimHandler.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/VFXAnimationHandler.h"
#include "engine/Animator.h"
#include "engine/SceneObject.h"
#include "engine/Time.h"
#include "engine/Tweens.h"

namespace ZVK::Battle {

namespace {

constexpr float MinimumTimeCCAnimationChanged = 1.25f;  // a pose is seen that long

struct Pose {
    BuffEffectType CrowdControl;
    const char *Begin, *End;  // triggers
    const char* State;
};
constexpr Pose Poses[] = {{BuffEffectType::Freeze, "Freeze", "Unfreeze", "Frozen"},
    {BuffEffectType::Petrify, "Petrify", "Unpetrify", "Petrified"},
    {BuffEffectType::Stun, "Stun", "Unstun", "Stunned"}};

}  // namespace

DEFINE_COMPONENT(AvatarEffects, FIELDS(_figure), EVENTS())

void AvatarEffects::AddBuffToAvatar(BuffEffectType buff, const SkillFrontData* source) {
    if (_figure->IsDead()) return;
    SceneObject* idle = _effects ? _effects->SpawnBuffVFX(buff, Object().WorldPosition()) : nullptr;
    auto first = std::find_if(_buffs.begin(), _buffs.end(), [&](const auto& entry) { return entry.Type == buff; });
    if (first != _buffs.end()) {
        if (idle) _effects->DespawnVFX(idle);
        idle = first->Effect.get();
    } else if (idle) {
        idle->SetParent(Object());
    }
    if (source && std::any_of(_skillEffects.begin(), _skillEffects.end(),
                      [&](const auto& entry) { return entry.Skill == source; }))
        _skillSources.push_back({buff, source});
    _buffs.push_back({buff, idle});
    ResolveCCAnimationOnPut();
}

void AvatarEffects::RemoveBuffFromAvatar(BuffEffectType buff) {
    auto isOfType = [&](const auto& entry) { return entry.Type == buff; };
    const SkillFrontData* source = nullptr;
    if (auto found = std::find_if(_skillSources.begin(), _skillSources.end(), isOfType); found != _skillSources.end()) {
        source = found->Skill;
        _skillSources.erase(found);
    }
    if (auto found = std::find_if(_buffs.begin(), _buffs.end(), isOfType); found != _buffs.end()) {
        Ref<SceneObject> effect = found->Effect;
        _buffs.erase(found);
        if (effect && std::none_of(_buffs.begin(), _buffs.end(), isOfType)) _effects->DespawnVFX(effect.get());
    }
    if (source) RemoveSkillVFXOnAvatar(*source);
    ResolveCCAnimationOnRemove();
}

bool AvatarEffects::IsBuffActiveOnAvatar(BuffEffectType buff) const {
    return std::any_of(_buffs.begin(), _buffs.end(), [&](const auto& entry) { return entry.Type == buff; });
}

std::vector<BuffEffectType> AvatarEffects::GetActiveBuffsOnCharacter() const {
    std::vector<BuffEffectType> types;
    for (const BuffOnAvatar& buff : _buffs) types.push_back(buff.Type);
    return types;
}

std::vector<BuffEffectType> AvatarEffects::GetCrowdControlBuff() const {
    std::vector<BuffEffectType> types;
    for (const BuffOnAvatar& buff : _buffs)
        if (IsCrowdControl(buff.Type) && std::find(types.begin(), types.end(), buff.Type) == types.end())
            types.push_back(buff.Type);
    return types;
}

std::vector<BuffEffectType> AvatarEffects::GetAllBuffsApplied() const {
    std::vector<BuffEffectType> types = GetActiveBuffsOnCharacter();
    for (const SourceOfBuff& source : _skillSources) types.push_back(source.Type);
    return types;
}

// ---- Poses

void AvatarEffects::ResolveCCAnimationOnPut() {
    auto held = GetCrowdControlBuff();
    BuffEffectType next = held.empty() ? BuffEffectType::Empty : held.front();
    if (next == _crowdControl || _time->Now - _crowdControlSince < MinimumTimeCCAnimationChanged) return;
    _crowdControl = next;
    _crowdControlSince = _time->Now;
    TakePose();
}

void AvatarEffects::ResolveCCAnimationOnRemove() {
    if (GetCrowdControlBuff().empty()) LeavePose();
}

void AvatarEffects::TakePose() {
    Animator* animator = _figure->Animator.get();
    if (!animator) return;
    for (const Pose& pose : Poses)
        if (pose.CrowdControl == _crowdControl && animator->CurrentState() != pose.State)
            _figure->SetTrigger(pose.Begin);
}

// Triggers stay set until a state takes them, so none may be left that the figure isn't ready for.
void AvatarEffects::LeavePose() {
    BuffEffectType left = std::exchange(_crowdControl, BuffEffectType::Empty);
    Animator* animator = _figure->Animator.get();
    if (!animator) return;
    for (const Pose& pose : Poses) {
        if (pose.CrowdControl == left) animator->ResetTrigger(pose.Begin);
        if (animator->CurrentState() == pose.State) _figure->SetTrigger(pose.End);
    }
}

void AvatarEffects::OnAvatarDisabled() {
    _preDisabledState = _figure->Animator ? _figure->Animator->CurrentState().Hash : 0;
}

void AvatarEffects::OnAvatarEnabled() {
    if (_crowdControl != BuffEffectType::Empty && _preDisabledState) _figure->Animator->Play(_preDisabledState);
    TakePose();  // it may have been put meanwhile
    _onEnabled.RunOnce();
}

// ---- Effects that belong to no buff

SceneObject* AvatarEffects::SpawnOnAvatar(GenericVFX kind, float deactivateTime) {
    SceneObject* effect = _effects ? _effects->SpawnVFX(kind, true, Object().WorldPosition(), deactivateTime) : nullptr;
    if (!effect) return nullptr;
    effect->SetParent(Object(), false);
    effect->SetPosition({});
    effect->SetScale({1, 1, 1});
    return effect;
}

void AvatarEffects::ShowGenericVFXOnAvatar(GenericVFX kind) {
    if (_figure->IsDead()) return;
    if (SceneObject* effect = SpawnOnAvatar(kind, BattleVfxManager::NoLifetime))
        _genericEffects.push_back({kind, effect});
}

void AvatarEffects::RemoveGenericVFXOnAvatar(GenericVFX kind) {
    auto found = std::find_if(
        _genericEffects.begin(), _genericEffects.end(), [&](const auto& entry) { return entry.Kind == kind; });
    if (found == _genericEffects.end()) return;
    if (found->Effect) _effects->DespawnVFX(found->Effect.get());
    _genericEffects.erase(found);
}

void AvatarEffects::AddSkillVFXOnAvatar(const SkillFrontData& skill, SceneObject* effect) {
    if (std::none_of(
            _skillEffects.begin(), _skillEffects.end(), [&](const auto& entry) { return entry.Skill == &skill; }))
        return _skillEffects.push_back({&skill, effect});
    if (effect) _effects->DespawnVFX(effect);  // which tells the hit and the end that it owes
}

void AvatarEffects::RemoveSkillVFXOnAvatar(const SkillFrontData& skill) {
    if (std::any_of(_skillSources.begin(), _skillSources.end(),
            [&](const auto& source) { return source.Skill->SkillId == skill.SkillId; }))
        return;
    std::vector<Ref<SceneObject>> ended;  // a hit that one still owes may end all others
    std::erase_if(_skillEffects, [&](const SkillOnAvatar& entry) {
        if (entry.Skill == &skill) ended.push_back(entry.Effect);
        return entry.Skill == &skill;
    });
    for (const auto& effect : ended)
        if (effect) _effects->DespawnVFX(effect.get());
}

void AvatarEffects::RemoveAllVFXOnAvatar() {
    auto release = [this](auto& entries) {
        for (const auto& entry : std::exchange(entries, {}))
            if (entry.Effect) _effects->DespawnVFX(entry.Effect.get());
    };
    release(_genericEffects);
    release(_buffs);
    release(_skillEffects);
    _skillSources.clear();
    LeavePose();
}

// ---- Synergies

VFXAnimationHandler* AvatarEffects::SynergyStart() {
    if (_figure->IsDead()) return nullptr;
    if (!_synergyIdle) _synergyIdle = SpawnOnAvatar(GenericVFX::SynergyIdle, BattleVfxManager::NoLifetime);
    SceneObject* start = SpawnOnAvatar(GenericVFX::SynergyStart, 3.5f);
    auto* handler = start ? start->Get<VFXAnimationHandler>() : nullptr;
    if (handler) handler->SetNotDone();
    return handler;
}

void AvatarEffects::SynergyStop() {
    if (!_synergyIdle) return;
    if (!Object().IsActiveInHierarchy()) {
        _onEnabled = On(&AvatarEffects::SynergyStop);
        return;
    }
    Ref<SceneObject> idle = std::exchange(_synergyIdle, nullptr);
    if (auto* animator = idle->Get<Engine::Animator>()) animator->SetTrigger("SynergyEnd");
    Tween leave = _tweens->Sequence(*this);
    leave.Steady().Wait(2).Append(On([this, idle] {
        if (idle) _effects->DespawnVFX(idle.get());
    }));
}

void AvatarEffects::SetVFXOnAvatarActiveState(bool isActive) {
    auto show = [&](const Ref<SceneObject>& effect) {
        if (effect) effect->SetActive(isActive);
    };
    for (const BuffOnAvatar& buff : _buffs) show(buff.Effect);
    for (const GenericOnAvatar& generic : _genericEffects) show(generic.Effect);
    for (const SkillOnAvatar& skill : _skillEffects) {
        auto* handler = skill.Effect && !isActive ? skill.Effect->Get<VFXAnimationHandler>() : nullptr;
        if (handler) handler->RecordCurrentAnimationState();
        show(skill.Effect);
    }
    show(_synergyIdle);
}

}  // namespace ZVK::Battle
