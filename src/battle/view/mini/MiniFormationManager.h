#pragma once

#include "battle/view/BattleAvatar.h"
#include "battle/view/mini/MiniBattleGenerator.h"

namespace Engine {
class ParticleSystem;
}

namespace ZVK {
class CameraHandler;
}

namespace ZVK::Battle {

// The field of the small battle: the first three places are the player's, the others the enemies'. It is there only
// while its camera is on, so that nothing moves behind popups, other screens and stories.
class MiniFormationManager : public Component {
    COMPONENT(MiniFormationManager, Component)
public:
    void SetSpawnPositionsActive(bool isActive);
    // On the first free place of its side.
    void SpawnBattleAvatar(BattleAvatar& avatar);
    void DespawnBattleAvatar(int partyIndex);

protected:
    void OnCreate() override;

private:
    Ref<CameraHandler> _camera;
    std::vector<Ref<SceneObject>> _spawnPositions;
    std::vector<Ref<ParticleSystem>> _spawnEffects;
    std::array<Ref<BattleAvatar>, 2 * MiniBattleGenerator::ZiviPerTeam> _avatars;
};

}  // namespace ZVK::Battle
