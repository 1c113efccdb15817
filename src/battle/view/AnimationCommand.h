#pragma once

#include "engine/Component.h"
#include "engine/Geometry.h"
#include "records/Stats.h"

namespace ZVK::Battle {

using namespace Engine;

// What the playback asks of a figure for one attack or skill: where effects start and land, and whom to tell of each
// hit and of the end. Hits may be told in any number before the end.
struct IAnimationCommand {
    virtual ~IAnimationCommand() = default;
    Callback<float, bool>
        OnHit;  // the share of the action's values that this hit shows, and whether it is the last one
    Callback<> OnDone;
    Ref<SceneObject> Target;  // the place of the first receiver
    Hero::HeroAttackType AttackType = Hero::HeroAttackType::Melee;
    Vector3 ActorFXSpawnPos, TargetFXSpawnPos;

    void ExecuteOnHit(float valuePercent, bool finalHit) const { OnHit(valuePercent, finalHit); }
    void ExecuteOnDone() const { OnDone(); }
};

struct AnimationCommand : IAnimationCommand {
    AnimationCommand(Vector3 actorFXSpawnPos, Vector3 targetFXSpawnPos, Ref<SceneObject> target,
        Hero::HeroAttackType attackType, Callback<float, bool> onHit, Callback<> onDone) {
        OnHit = std::move(onHit), OnDone = std::move(onDone), Target = std::move(target), AttackType = attackType;
        ActorFXSpawnPos = actorFXSpawnPos, TargetFXSpawnPos = targetFXSpawnPos;
    }
};
using Command = std::shared_ptr<const IAnimationCommand>;

// For skills that shoot at several targets.
struct RangedSkillAnimationCommand {
    Vector3 ActorFXSpawnPos;
    std::vector<Vector3> TargetFXSpawnPos;
    Callback<float, bool> OnHit;
    Callback<> OnDone;
};

}  // namespace ZVK::Battle
