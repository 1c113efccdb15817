#include "battle/view/mini/MiniFormationManager.h"

#include "engine/Log.h"
#include "engine/ParticleSystem.h"
#include "engine/SceneObject.h"
#include "foundation/UiLayerSaverService.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(MiniFormationManager, FIELDS(_camera, _spawnPositions, _spawnEffects), EVENTS())

void MiniFormationManager::OnCreate() {
    _camera->OnChangeCameraState.Add(On([this](bool isOn) { Object().SetActive(isOn); }));
}

void MiniFormationManager::SetSpawnPositionsActive(bool isActive) {
    for (const auto& place : _spawnPositions) place->SetActive(isActive);
}

void MiniFormationManager::SpawnBattleAvatar(BattleAvatar& avatar) {
    size_t first = IsPlayerSide(avatar.Idx) ? 0 : MiniBattleGenerator::ZiviPerTeam;
    for (size_t at = first; at < first + MiniBattleGenerator::ZiviPerTeam; ++at) {
        if (_avatars[at]) continue;
        _avatars[at] = &avatar;
        avatar.Object().SetParent(*_spawnPositions[at], false);
        avatar.Object().SetPosition({});
        _spawnEffects[at]->Play();
        return;
    }
    Log::Error("All Spawn Positions For PartyIndex {0} Are Occupied", avatar.Idx);
}

void MiniFormationManager::DespawnBattleAvatar(int partyIndex) {
    for (auto& avatar : _avatars)
        if (avatar && avatar->Idx == partyIndex) {
            avatar = nullptr;
            return;
        }
    Log::Error("No Spawn Positions With Party Index {0} Found", partyIndex);
}

}  // namespace ZVK::Battle
