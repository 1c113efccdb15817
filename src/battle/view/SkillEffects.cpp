#include "battle/view/SkillEffects.h"

#include "battle/BattleVisuals.h"
#include "battle/IBattleManager.h"
#include "battle/view/BattleAvatar.h"
#include "battle/view/BattleVfxManager.h"
#include "battle/view/VFXAnimationHandler.h"
#include "engine/Random.h"
#include "engine/SceneObject.h"
#include "simulation/SkillDataLibrary.h"

namespace ZVK::Battle {

using Skill::SkillVFXSetData;
using Skill::SkillVFXSpawnPosition;

namespace {
constexpr float SingleEffectSeconds = 10;
constexpr float NonParentedVFXDespawnTime = 15;
constexpr float Forever = BattleVfxManager::NoLifetime;  // until the figure that carries it lets it go
}  // namespace

DEFINE_COMPONENT(SkillEffects, FIELDS(), EVENTS())

SceneObject* SkillEffects::Spawn(const std::string& effect, Vector3 position, float lifetime, bool isMirrored) {
    SceneObject* spawned = _effects->SpawnVFX(effect, false, position, lifetime);
    if (spawned && isMirrored) spawned->SetScale({-spawned->Scale().X, spawned->Scale().Y, spawned->Scale().Z});
    return spawned;
}

// The effect begins once it is set up, so that nothing of its clip is missed.
void SkillEffects::Setup(
    SceneObject& effect, const SkillVFXSetData* set, Command command, bool isCountedOnHit, Callback<> onDone) {
    auto handlers = effect.GetAllBelow<VFXAnimationHandler>();
    if (!handlers.empty()) {
        int state = VFXAnimationHandler::IGNORE_ANIM_STATE;
        if (set && set->AnimationSettings.RandomAnimationState) {
            int count = std::max(1, set->AnimationSettings.MaxRandomValue);
            state = std::min(count - 1, static_cast<int>(RandomBetween(0, static_cast<float>(count))));
        } else if (set && set->AnimationSettings.SpecificAnimationState) {
            state = set->AnimationSettings.SpecificStateValue;
        }
        handlers.front()->SetNotDone();
        effect.SetActive(true);
        handlers.front()->Setup(std::move(command), isCountedOnHit, std::move(onDone), state);
        return;
    }
    effect.SetActive(true);
    onDone();
}

// ---- The effects that a skill names for itself

void SkillEffects::DisplaySkillVFXCaster(
    Command command, BattleAvatar& caster, const std::string& effect, Callback<> onDone) {
    SceneObject* spawned =
        Spawn(effect, caster.Object().WorldPosition(), SingleEffectSeconds, !IsPlayerSide(caster.Idx));
    if (!spawned) return onDone();
    Setup(*spawned, nullptr, std::move(command), true, std::move(onDone));
}

void SkillEffects::DisplaySkillVFXTarget(Command command, const SkillFrontData& skill, int casterSlot,
    const std::vector<int>& targets, const std::string& effect, bool isTiedToReceiver, Callback<> onDone) {
    bool isFirst = true;
    for (int target : targets) {
        SceneObject* spawned = Spawn(effect, _positionMarker->GetCharacterParent(target)->WorldPosition(),
            isTiedToReceiver ? Forever : SingleEffectSeconds, !IsPlayerSide(casterSlot));
        if (!spawned) break;
        const auto& avatar = _battleAvatars[static_cast<size_t>(target)];
        if (isTiedToReceiver && avatar) spawned->SetParent(avatar->Object());
        Setup(*spawned, nullptr, command, isFirst, isFirst ? onDone : Callback<>());
        if (isTiedToReceiver && avatar) avatar->AddSkillVFXOnAvatar(skill, spawned);
        isFirst = false;
    }
    if (isFirst) onDone();
}

void SkillEffects::DisplaySkillVFX2(Command command, int casterSlot, const std::string& effect, Callback<> onDone) {
    SceneObject* spawned = Spawn(effect, {}, SingleEffectSeconds, false);
    if (!spawned) return onDone();
    spawned->SetScale({IsPlayerSide(casterSlot) ? 1.f : -1.f, 1, 1});
    auto handlers = spawned->GetAllBelow<VFXAnimationHandler>();
    for (size_t i = 1; i < handlers.size(); ++i) {
        handlers[i]->SetNotDone();
        handlers[i]->Setup(command, true);
    }
    Setup(*spawned, nullptr, std::move(command), true, std::move(onDone));
}

// ---- Effect sets

void SkillEffects::Test_SpawnVFXSetData(
    const SkillVFXSetData& set, const BattleActionLog& actionLog, Command command, Callback<> onWaitedAnimationDone) {
    int caster = actionLog.ActorIdx;
    const auto& visuals = _battleManager->ZiviVisualInfo();
    const std::string& effect = set.GetVFXPrefab(visuals ? visuals->GetParticipantVisualId(caster) : std::string());
    bool isRight = !IsPlayerSide(caster);
    const auto& settings = set.MainSettings;

    if (settings.SpawnPosition != SkillVFXSpawnPosition::TargetAvatar) {
        bool isAtCaster = settings.SpawnPosition == SkillVFXSpawnPosition::CasterAvatar;
        SceneObject* spawned = Spawn(effect, isAtCaster ? _positionMarker->GetBattleAvatarPosition(caster) : Vector3(),
            NonParentedVFXDespawnTime, isRight && !(isAtCaster && settings.ParentedToCaster));
        if (!spawned) return onWaitedAnimationDone();
        return Setup(*spawned, &set, std::move(command), true, std::move(onWaitedAnimationDone));
    }

    const SkillFrontData* skill = _skills->TryGetSkillFrontData(actionLog.ActionId);
    bool isFirst = true;
    for (int receiver : GetSkillReceiverIndexes(actionLog, set.IncidentSettings)) {
        SceneObject* spawned = Spawn(effect, _positionMarker->GetBattleAvatarPosition(receiver),
            settings.ParentedToTarget ? Forever : NonParentedVFXDespawnTime, isRight && !settings.ParentedToTarget);
        if (!spawned) break;
        const auto& avatar = _battleAvatars[static_cast<size_t>(receiver)];
        bool isCarried = settings.ParentedToTarget && skill && avatar;
        if (isCarried) spawned->SetParent(avatar->Object());
        Setup(*spawned, &set, command, isFirst, isFirst ? onWaitedAnimationDone : Callback<>());
        if (isCarried) avatar->AddSkillVFXOnAvatar(*skill, spawned);
        isFirst = false;
    }
    if (isFirst) onWaitedAnimationDone();
}

std::vector<int> SkillEffects::GetSkillReceiverIndexes(
    const BattleActionLog& actionLog, const Skill::IncidentVFXCustomSettings& settings) const {
    std::vector<int> receivers;
    auto add = [&](int slot) {
        if (std::find(receivers.begin(), receivers.end(), slot) == receivers.end()) receivers.push_back(slot);
    };
    if (settings.IsActive())
        for (const BattleIncident& incident : actionLog.Incidents)
            for (const BattleIncidentChain* link = &incident; link; link = link->Chain) {
                if (!settings.HasCustomIncidentType(link->Type)) continue;
                const BuffFrontData* buff = nullptr;
                if (link->Type == BattleIncidentType::PutBuff) {
                    buff = _buffs->TryGetBuffFrontData(link->Source);
                    if (!buff || !settings.IsValid(link->Type, buff->BuffEffectType)) continue;
                }
                for (int at = 0; at < incident.Receivers.size(); ++at)
                    if (!buff || link->ValueOf(static_cast<size_t>(at)) == 1) add(incident.Receivers[at]);
            }
    if (receivers.empty())
        for (const BattleIncident& incident : actionLog.Incidents)
            if (incident.Type == (*actionLog.Incidents.begin()).Type)
                for (int receiver : incident.Receivers) add(receiver);
    return receivers;
}

}  // namespace ZVK::Battle
