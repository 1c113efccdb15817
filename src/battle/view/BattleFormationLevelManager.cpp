#include "battle/view/BattleFormationLevelManager.h"

#include "battle/BattleVisuals.h"
#include "battle/FrontBattleInfo.h"
#include "battle/IBattleManager.h"
#include "battle/view/BattleFormationManager.h"
#include "battle/view/WorldPin.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Layouts.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "records/HeroDefinitions.h"
#include "views/IconManager.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(BattleFormationLevelHandler,
    FIELDS(_combatPowerText, _factionImage, _outlineImages, _lockIndicator, _fireElementColor, _waterElementColor,
        _windElementColor, _earthElementColor, _sunElementColor, _moonElementColor),
    EVENTS())

void BattleFormationLevelHandler::InitBattleFormationLevel(
    int battleIndex, int combatPower, Sprite faction, Vector3 position, Hero::FactionType factionType, bool isLocked) {
    BattleIndex = battleIndex;
    IsLocked = isLocked;
    _lockIndicator->SetActive(isLocked);
    _combatPowerText->SetValue(ToShortenedBattleCombatPower(combatPower));
    _factionImage->Shown = std::move(faction);
    Color color;
    switch (factionType) {
        using enum Hero::FactionType;
        case Fire: color = _fireElementColor; break;
        case Water: color = _waterElementColor; break;
        case Wind: color = _windElementColor; break;
        case Earth: color = _earthElementColor; break;
        case Sun: color = _sunElementColor; break;
        case Moon: color = _moonElementColor; break;
        default: break;
    }
    for (const auto& outline : _outlineImages) outline->Tint = color;
    Object().SetActive(true);
    Object().Get<WorldPin>()->PinTo(position);
}

void BattleFormationLevelHandler::ResetBattleFormationLevel() {
    _combatPowerText->SetValue("00");
    _factionImage->Shown = nullptr;
    BattleIndex = -1;
    Object().SetActive(false);
}

DEFINE_COMPONENT(BattleFormationLevelManager, FIELDS(_template, _tagContainer), EVENTS())

void BattleFormationLevelManager::Init() {
    _formation->OnPlayerZiviFormationChanged.Add(On(&BattleFormationLevelManager::OnZiviFormationChanged));
    _formation->OnAvatarLoaded.Add(On(&BattleFormationLevelManager::SetupFormationPowerTag));
}

BattleFormationLevelHandler& BattleFormationLevelManager::GetFormationPowerTagHandler(int battleSlot) {
    Pool& pool = IsPlayerSide(battleSlot) ? _leftSideTags : _rightSideTags;
    for (const auto& tag : pool)
        if (tag->BattleIndex == battleSlot) return *tag;
    for (const auto& tag : pool)
        if (tag->BattleIndex < 0) return *tag;
    pool.push_back(_layouts->Copy(*_template, *_tagContainer));
    return *pool.back();
}

void BattleFormationLevelManager::SetupFormationPowerTag(int battleSlot, BattleAvatar* avatar) {
    if (!avatar) return;
    Vector3 position = avatar->Object().WorldPosition() + avatar->HealthBarOffset;
    if (!IsPlayerSide(battleSlot)) {
        const HeroDetailStat* enemy = _battleManager->CurrentBattleInfo()->GetParticipant(battleSlot);
        if (!enemy || !avatar->HeroData()) return;
        Hero::FactionType faction = avatar->HeroData()->HeroData.Faction;
        GetFormationPowerTagHandler(battleSlot)
            .InitBattleFormationLevel(
                battleSlot, GetRating(enemy->BattleStat), _icons->GetFactionIcon(faction), position, faction, false);
        return;
    }
    const auto& party = _formationData->TempPlayerParty;
    size_t place = static_cast<size_t>(battleSlot);
    auto detail = place < party.size() && !party[place].empty()
                      ? _playerHeroes->HeroFrontDetails.ValueOr(party[place], nullptr)
                      : nullptr;
    if (!detail) return;
    GetFormationPowerTagHandler(battleSlot)
        .InitBattleFormationLevel(battleSlot, _formationData->GetPlayerTemporaryRosterCombatPoint(party[place]),
            _icons->GetFactionIcon(detail->Faction()), position, detail->Faction(), _formation->IsLocked(party[place]));
}

void BattleFormationLevelManager::OnZiviFormationChanged() {
    for (const auto& tag : _leftSideTags) tag->ResetBattleFormationLevel();
    for (int slot : PlayerSide)
        if (_formation->HasPlayerAvatarLoaded[static_cast<size_t>(slot)])
            SetupFormationPowerTag(slot, _formation->PlayerAvatars[static_cast<size_t>(slot)].get());
}

void BattleFormationLevelManager::RevalidateAllFormationPowerTag() {
    OnZiviFormationChanged();
    for (const auto& tag : _rightSideTags) tag->ResetBattleFormationLevel();
    for (int slot : PlayerSide)
        if (_formation->HasEnemyAvatarLoaded[static_cast<size_t>(slot)])
            SetupFormationPowerTag(slot + SideSize, _formation->EnemyAvatars[static_cast<size_t>(slot)].get());
}

void BattleFormationLevelManager::ResetAndDisableAllFormationPowerTag() {
    for (const auto& tag : _leftSideTags) tag->ResetBattleFormationLevel();
    for (const auto& tag : _rightSideTags) tag->ResetBattleFormationLevel();
}

void BattleFormationLevelManager::SetFormationPowerTagHandlerActiveState(int battleSlot, bool isActive) {
    for (const auto& tag : IsPlayerSide(battleSlot) ? _leftSideTags : _rightSideTags)
        if (tag->BattleIndex == battleSlot) tag->Object().SetActive(isActive);
}

}  // namespace ZVK::Battle
