#include "battle/view/BattleAvatarManager.h"

#include "battle/BattleVisuals.h"
#include "battle/FrontBattleInfo.h"
#include "battle/IBattleManager.h"
#include "battle/view/BattleModes.h"
#include "engine/SceneObject.h"

namespace ZVK::Battle {

BattleAvatar& BattleAvatarManager::CreateAvatar() {
    return _positionMarker->Object().AddChild("Avatar").Add<BattleAvatar>();
}

std::string BattleAvatarManager::GetAssetId(int slot) const {
    const auto& visuals = _battleManager->ZiviVisualInfo();
    if (!visuals) return {};
    if (IsPlayerSide(slot)) {
        const auto& party = _battleManager->PlayerPartyRosterIds();
        size_t place = static_cast<size_t>(slot);
        return place < party.size() ? visuals->GetZiviRosterVisualId(party[place]) : "";
    }
    if (_battleManager->CurrentBattleType() != BattleType::Arena || !_opponent) return {};
    return visuals->GetZiviRosterVisualId(_opponent->GetOpponentRosterId(slot - SideSize));
}

void BattleAvatarManager::CreateAllAvatars(const FrontBattleInfo& battleInfo, bool isInitBattle) {
    for (int slot = 0; slot < SlotCount; ++slot) {
        const HeroDetailStat* participant = battleInfo.GetParticipant(slot);
        if (!participant) continue;
        auto& held = BattleAvatars[static_cast<size_t>(slot)];
        if (held) held->Object().Destroy();

        BattleAvatar& avatar = CreateAvatar();
        held = &avatar;
        avatar.Object().Tag = IsPlayerSide(slot) ? "Player" : "Enemy";
        if (isInitBattle) avatar.InitBattle();
        avatar.OnSpawned(slot, GetAssetId(slot), std::string(participant->HeroId), {});
        avatar.InitParticipantType(battleInfo.GetParticipantType(slot));
    }
}

void BattleAvatarManager::RemoveAllAvatars() {
    for (auto& held : BattleAvatars)
        if (held) held->Object().Destroy();
}

bool BattleAvatarManager::AllAvatarAnimatorIsReady() const {
    return std::all_of(BattleAvatars.begin(), BattleAvatars.end(),
        [](const auto& avatar) { return !avatar || avatar->AnimatorIsReady(); });
}

}  // namespace ZVK::Battle
