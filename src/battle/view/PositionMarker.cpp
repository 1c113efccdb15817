#include "battle/view/PositionMarker.h"

#include "battle/view/BattleAvatar.h"
#include "engine/ParticleSystem.h"
#include "engine/SceneObject.h"
#include "engine/TriggerBox.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(PositionMarker,
    FIELDS(_midLeftTeamPosition, _midRightTeamPosition, _midArenaPosition, _characterParents, _ziviInsertFormationVfx,
        _ziviSwitchFormationVfx),
    EVENTS())

void PositionMarker::HideCircle() {
    for (const auto& place : _characterParents) place->Children().front()->SetActive(false);
}

int PositionMarker::GetHeroFormation(const std::string& selectionId) const {
    for (int slot : PlayerSide)
        if (_characterParents[static_cast<size_t>(slot)]->Find(selectionId + "_" + std::to_string(slot))) return slot;
    return -1;
}

void PositionMarker::CheckCircleColliders(const std::array<Ref<BattleAvatar>, SideSize>& avatars) {
    for (size_t slot = 0; slot < _characterParents.size(); ++slot)
        if (SceneObject* circle = _characterParents[slot]->Find("Formation Circle"))
            if (auto* box = circle->Get<TriggerBox>()) box->SetEnabled(slot < avatars.size() && !avatars[slot]);
}

int PositionMarker::SlotOf(const SceneObject* place) const {
    auto found = std::ranges::find(_characterParents, place, [](const auto& known) { return known.get(); });
    return found == _characterParents.end() ? -1 : static_cast<int>(found - _characterParents.begin());
}

void PositionMarker::Play(const std::vector<Ref<ParticleSystem>>& effects, int slot) {
    if (slot >= 0 && slot < static_cast<int>(effects.size())) effects[static_cast<size_t>(slot)]->Play();
}

void PositionMarker::SetBattleAvatarActiveState(int slot, bool isActive) {
    BattleAvatar* avatar = GetBattleAvatar(slot);
    SceneObject* place = GetCharacterParent(slot);
    if (!avatar || !place || (isActive && avatar->IsDeath)) return;
    if (!isActive) avatar->OnAvatarDisabled();
    place->SetActive(isActive);
    if (isActive) avatar->OnAvatarEnabled();
}

Vector3 PositionMarker::GetBattleAvatarPosition(int slot) const {
    if (BattleAvatar* avatar = GetBattleAvatar(slot)) return avatar->Object().WorldPosition();
    SceneObject* place = GetCharacterParent(slot);
    return place ? place->WorldPosition() : Vector3();
}

BattleAvatar* PositionMarker::GetBattleAvatar(int slot) const {
    return slot >= 0 && slot < SlotCount ? _battleAvatars[static_cast<size_t>(slot)].get() : nullptr;
}

SceneObject* PositionMarker::GetCharacterParent(int slot) const {
    return slot >= 0 && slot < static_cast<int>(_characterParents.size())
               ? _characterParents[static_cast<size_t>(slot)].get()
               : nullptr;
}

Vector3 PositionMarker::GetCastPosition(Skill::SkillCastPosition castPosition, int casterIndex) const {
    using enum Skill::SkillCastPosition;
    bool isLeft = IsPlayerSide(casterIndex);
    switch (castPosition) {
        case InPlace:
            return GetCharacterParent(casterIndex) ? GetCharacterParent(casterIndex)->WorldPosition() : Vector3();
        case MidAllies: return (isLeft ? _midLeftTeamPosition : _midRightTeamPosition)->WorldPosition();
        case MidEnemies: return (isLeft ? _midRightTeamPosition : _midLeftTeamPosition)->WorldPosition();
        case MidArena: return _midArenaPosition->WorldPosition();
    }
    return {};
}

}  // namespace ZVK::Battle
