#pragma once

#include "battle/view/BattleViewTypes.h"
#include "engine/Component.h"
#include "records/SkillDefinitions.h"
#include "simulation/Slots.h"

namespace Engine {
class ParticleSystem;
}

namespace ZVK::Battle {

using namespace Engine;

class BattleAvatar;

// The places of the battlefield: one for each of the twelve slots, and the points between the sides where heroes cast.
// While the party is put together each place shows a circle, and sparks when somebody comes or goes.
class PositionMarker : public Component {
    COMPONENT(PositionMarker, Component)
public:
    using BattleAvatars = std::array<Ref<BattleAvatar>, SlotCount>;

    void Init(const BattleAvatars& avatars) { _battleAvatars = avatars; }
    void HideCircle();

    // The slot of the player's side on which the formation has put a hero, or -1.
    int GetHeroFormation(const std::string& selectionId) const;
    int SlotOf(const SceneObject* place) const;  // -1 for what isn't a place
    // Only the player's free places can be touched.
    void CheckCircleColliders(const std::array<Ref<BattleAvatar>, SideSize>& avatars);
    void PlayInsertZiviVfx(int slot) { Play(_ziviInsertFormationVfx, slot); }
    void PlaySwitchZiviVfx(int slot) { Play(_ziviSwitchFormationVfx, slot); }

    void SetBattleAvatarActiveState(int slot, bool isActive);
    Vector3 GetBattleAvatarPosition(int slot) const;
    BattleAvatar* GetBattleAvatar(int slot) const;
    SceneObject* GetCharacterParent(int slot) const;  // null for a slot that doesn't exist
    Vector3 GetCastPosition(Skill::SkillCastPosition castPosition, int casterIndex) const;
    const std::vector<Ref<SceneObject>>& CharacterParents() const { return _characterParents; }

private:
    static void Play(const std::vector<Ref<ParticleSystem>>& effects, int slot);

    Ref<SceneObject> _midLeftTeamPosition, _midRightTeamPosition, _midArenaPosition;
    std::vector<Ref<SceneObject>> _characterParents;  // by slot
    std::vector<Ref<ParticleSystem>> _ziviInsertFormationVfx, _ziviSwitchFormationVfx;
    BattleAvatars _battleAvatars;
};

}  // namespace ZVK::Battle
