#include "battle/view/BattleFormationManager.h"

#include "battle/BattleRestrictionData.h"
#include "battle/BattleVisuals.h"
#include "battle/FrontBattleInfo.h"
#include "battle/IBattleManager.h"
#include "battle/TeamPresets.h"
#include "battle/view/BattleFormationLevelManager.h"
#include "battle/view/BattleModes.h"
#include "battle/view/BattleSelection.h"
#include "battle/view/FormationDragHandler.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/LentHeroes.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerProgress.h"
#include "engine/SceneObject.h"
#include "simulation/Exploration.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(BattleFormationManager, FIELDS(), EVENTS())

namespace {

size_t At(int slot) { return static_cast<size_t>(slot); }
bool IsStory(BattleType type) { return type == BattleType::Campaign || type == BattleType::Chronicle; }

}  // namespace

void BattleFormationManager::Init(BattleType battleType) {
    _formationData->Reset();
    _formationData->CurrentBattleType = battleType;
}

void BattleFormationManager::CreateEnemyAvatars() {
    const FrontBattleInfo& battle = *_battleManager->CurrentBattleInfo();
    for (int k = 0; k < SideSize; ++k) {
        int slot = k + SideSize;
        const HeroDetailStat* enemy = battle.GetParticipant(slot);
        _formationData->EnemyList.push_back(enemy ? std::make_shared<HeroDetailStat>(*enemy) : nullptr);
        if (!enemy) {
            HasEnemyAvatarLoaded[At(k)] = true;
            continue;
        }
        BattleAvatar& avatar = _avatars->CreateAvatar();
        EnemyAvatars[At(k)] = &avatar;
        avatar.Object().Tag = "Enemy";
        avatar.InitFormationEnemy(k);
        avatar.OnSpawned(slot, _avatars->GetAssetId(slot), std::string(enemy->HeroId),
            On([this, k](int at, const std::string&, BattleAvatar* loaded) {
                HasEnemyAvatarLoaded[At(k)] = true;
                OnAvatarLoaded(at, loaded);
            }));
        avatar.InitParticipantType(battle.GetParticipantType(slot));
        // On the small board a boss would hide its head behind the header.
        if (battle.GetParticipantType(slot) == Shared::NPCType::Boss)
            avatar.Object().SetScale(avatar.Object().Scale() * 0.8f);
        _positionMarker->PlayInsertZiviVfx(slot);
    }
}

// ---- Changing the party

void BattleFormationManager::InsertHeroToParty(const std::string& heroId, const std::string& rosterId) {
    const auto& party = _formationData->TempPlayerParty;
    auto free = std::find(party.begin(), party.end(), "");
    if (free != party.end()) Place(heroId, rosterId, static_cast<int>(free - party.begin()));
}

std::vector<std::string> BattleFormationManager::OwnParty() const {
    BattleType type = _battleManager->CurrentBattleType();
    bool isDungeon = type == BattleType::Dungeon && _dungeon;
    std::vector<std::string> party =
        isDungeon ? _dungeon->CurrentFormation() : _playerMemory->GetPartyMember(type);  // the server remembers those
    bool isFirst = std::ranges::all_of(party, [](const std::string& rosterId) { return rosterId.empty(); });
    if (isFirst) party = _playerMemory->GetPartyMember(BattleType::Campaign);
    bool isGone = std::ranges::none_of(
        party, [this](const std::string& rosterId) { return _playerHeroes->HeroRosterDictionary.Contains(rosterId); });
    if (isGone && _playerProgress->IsInFreePlay()) party = _playerMemory->GetLastWonCampaignParty();
    if (isDungeon) ZVK::TeamPreset::OverrideFormation(party, _battleManager->TeamPreset.get());
    return party;
}

bool BattleFormationManager::IsOwned(const std::string& rosterId) const {
    return _playerHeroes->HeroRosterDictionary.Contains(rosterId) &&
           !ZVK::TeamPreset::FindGuest(*_playerHeroes, rosterId);
}

std::vector<std::string> BattleFormationManager::AsOwnParty(const std::vector<std::string>& party) const {
    auto isOwned = [this](const std::string& rosterId) { return IsOwned(rosterId); };
    return std::ranges::any_of(party, isOwned) ? WithoutGuests(party, OwnParty(), isOwned) : OwnParty();
}

// Who stood beside the same heroes before the last battle of a story joins them again.
std::vector<std::string> BattleFormationManager::PreviousParty() const {
    std::vector<std::string> party = OwnParty();
    if (!IsStory(_battleManager->CurrentBattleType()) || _battleManager->TeamPreset) return party;
    std::vector<std::string> last = _playerMemory->GetLastStoryParty();
    bool wasBesideOwn = std::ranges::any_of(last, [this](const std::string& rosterId) { return IsOwned(rosterId); });
    if (!wasBesideOwn || AsOwnParty(last) != AsOwnParty(party)) return party;
    party.insert(party.end(), last.begin(), last.end());  // a guest has replaced nobody
    return WithoutGuests(last, party,
        [this](const std::string& rosterId) { return _playerHeroes->HeroRosterDictionary.Contains(rosterId); });
}

void BattleFormationManager::SetHeroToParty(const std::string& heroId, const std::string& rosterId, int slot) {
    if (_formationData->TempPlayerParty[At(slot)].empty()) Place(heroId, rosterId, slot);
}

void BattleFormationManager::Place(const std::string& heroId, const std::string& rosterId, int slot) {
    std::string visual;
    if (const auto& visuals = _battleManager->ZiviVisualInfo()) visual = visuals->GetZiviRosterVisualId(rosterId);
    BattleAvatar& avatar = _avatars->CreateAvatar();
    PlayerAvatars[At(slot)] = &avatar;
    avatar.Object().Tag = "Player";
    _formationData->TempPlayerParty[At(slot)] = rosterId;
    auto detail = _playerHeroes->HeroFrontDetails.ValueOr(rosterId, nullptr);
    if (detail && _opponent && _opponent->IsFoughtBare()) detail = _builder->Build(heroId, detail->Level());
    _formationData->TempPlayerRosters.push_back({rosterId, detail, GetMultiplier(rosterId)});

    avatar.OnSpawned(slot, visual, heroId, On([this](int, const std::string&, BattleAvatar* loaded) {
        for (int at = 0; at < SideSize; ++at)
            if (PlayerAvatars[At(at)] == loaded) {
                HasPlayerAvatarLoaded[At(at)] = true;
                OnAvatarLoaded(at, loaded);
            }
    }));
    avatar.InitFormation(rosterId, slot);
    _positionMarker->PlayInsertZiviVfx(slot);
    _positionMarker->CheckCircleColliders(PlayerAvatars);
    SignalChange();
}

std::optional<HeroStatMultiplier> BattleFormationManager::GetMultiplier(const std::string& rosterId) const {
    if (const auto* guest = ZVK::TeamPreset::FindGuest(*_playerHeroes, rosterId))
        return HeroStatMultiplier{guest->HealthModifier, guest->AttackModifier};
    if (_formationData->CurrentBattleType == BattleType::Labyrinth && _labyrinth)
        return ExplorerBoost(_labyrinth->ExplorerLevel());
    return {};
}

void BattleFormationManager::DeletePlayerAvatar(const std::string& rosterId) {
    int slot = _positionMarker->GetHeroFormation(rosterId);
    if (slot < 0) return;
    _formationData->TempPlayerParty[At(slot)].clear();
    PlayerAvatars[At(slot)]->Object().Get<FormationDragHandler>()->LetGo();
    PlayerAvatars[At(slot)]->Object().Destroy();
    PlayerAvatars[At(slot)] = nullptr;
    HasPlayerAvatarLoaded[At(slot)] = false;
    std::erase_if(_formationData->TempPlayerRosters, [&](const auto& placed) { return placed.RosterId == rosterId; });
    _positionMarker->PlayInsertZiviVfx(slot);
    _positionMarker->CheckCircleColliders(PlayerAvatars);
    SignalChange();
}

void BattleFormationManager::NameAvatar(int slot) {
    const auto& avatar = PlayerAvatars[At(slot)];
    if (!avatar) return;
    avatar->Object().Name = avatar->SelectionId + "_" + std::to_string(slot);
    avatar->Object().Get<FormationDragHandler>()->Parent = avatar->Object().Parent();
}

void BattleFormationManager::SwapAvatars(int slot1, int slot2) {
    std::swap(PlayerAvatars[At(slot1)], PlayerAvatars[At(slot2)]);
    std::swap(HasPlayerAvatarLoaded[At(slot1)], HasPlayerAvatarLoaded[At(slot2)]);
    std::swap(_formationData->TempPlayerParty[At(slot1)], _formationData->TempPlayerParty[At(slot2)]);
    NameAvatar(slot2);
    NameAvatar(slot1);
    _positionMarker->CheckCircleColliders(PlayerAvatars);
    _positionMarker->PlaySwitchZiviVfx(slot1);
    _positionMarker->PlaySwitchZiviVfx(slot2);
    SignalChange();
}

void BattleFormationManager::SignalChange() {
    _restrictions->OnPlayerZiviFormationChanged(_formationData->TempPlayerParty);
    OnPlayerZiviFormationChanged();
    _selection->ValidateBoxHandlerRestrictions();
}

bool BattleFormationManager::IsLocked(std::string_view rosterId) const {
    return std::find(_lockedList.begin(), _lockedList.end(), rosterId) != _lockedList.end();
}

// ---- Fingers on the field

void BattleFormationManager::DisableDragHandlers(int exceptSlot) {
    for (int slot : PlayerSide)
        if (const auto& avatar = PlayerAvatars[At(slot)]; avatar && slot != exceptSlot)
            avatar->Object().Get<FormationDragHandler>()->SetEnabled(false);
}

void BattleFormationManager::EnableDragHandlers() {
    for (const auto& avatar : PlayerAvatars)
        if (avatar) avatar->Object().Get<FormationDragHandler>()->SetEnabled(true);
}

void BattleFormationManager::Set3DFormationInputActiveState(bool isActive) {
    for (const auto& avatar : PlayerAvatars)
        if (avatar) avatar->Object().Get<FormationDragHandler>()->Set3DFormationInputActiveState(isActive);
}

void BattleFormationManager::SetCharacterActiveState(const std::vector<int>& battleSlots, bool isActive) {
    for (int slot : battleSlots) {
        if (slot < 0 || slot >= SlotCount) continue;
        const auto& avatar = IsPlayerSide(slot) ? PlayerAvatars[At(slot)] : EnemyAvatars[At(slot - SideSize)];
        if (avatar) avatar->Object().SetActive(isActive);
        if (avatar && isActive) _positionMarker->PlayInsertZiviVfx(slot);
        _levels->SetFormationPowerTagHandlerActiveState(slot, isActive);
    }
}

// ---- Into the battle

void BattleFormationManager::DeleteAvatars(Avatars& avatars, bool showsEffect) {
    for (int slot : PlayerSide) {
        auto& avatar = avatars[At(slot)];
        if (!avatar) continue;
        if (showsEffect) _positionMarker->PlayInsertZiviVfx(slot);
        avatar->Object().Destroy();
        avatar = nullptr;
    }
}

// Whoever lies down keeps his place for the time when he stands again, unless the player has given it away.
std::vector<std::string> BattleFormationManager::WithFallen(std::vector<std::string> party) const {
    std::vector<std::string> before = PreviousParty();
    for (size_t slot = 0; _labyrinth && slot < std::min(party.size(), before.size()); ++slot)
        if (party[slot].empty() && !before[slot].empty() && _labyrinth->GetHeroCondition(before[slot]).HealthRatio <= 0)
            party[slot] = before[slot];
    return party;
}

bool BattleFormationManager::IsComplete() const {
    if (CheckFullFormation()) return true;
    if (_battleManager->CurrentBattleType() != BattleType::Labyrinth || !_labyrinth) return false;
    return CheckFormationNotEmpty() && std::ranges::none_of(_playerHeroes->HeroFrontDetails, [this](const auto& hero) {
        return IsOwned(hero.first) && !IsInParty(hero.first) &&
               _labyrinth->GetHeroCondition(hero.first).HealthRatio > 0;
    });
}

void BattleFormationManager::PrepareBattle(BattleType battleType) {
    DeleteAvatars(PlayerAvatars, true);
    DeleteAvatars(EnemyAvatars, false);
    _levels->ResetAndDisableAllFormationPowerTag();

    const auto& party = _formationData->TempPlayerParty;
    for (int slot : PlayerSide) {
        const std::string& rosterId = party[At(slot)];
        auto detail = rosterId.empty() ? nullptr : _playerHeroes->HeroFrontDetails.ValueOr(rosterId, nullptr);
        if (!detail) continue;
        std::optional<HeroInfoModifier> condition;
        std::optional<HeroStatMultiplier> multiplier;
        if (battleType == BattleType::Labyrinth && _labyrinth) {
            condition = _labyrinth->GetHeroCondition(rosterId);
            multiplier = ExplorerBoost(_labyrinth->ExplorerLevel());
        } else if (const auto* guest = ZVK::TeamPreset::FindGuest(*_playerHeroes, rosterId)) {
            condition = HeroInfoModifier{guest->HealthRatio, guest->EnergyRatio};
            multiplier = HeroStatMultiplier{guest->HealthModifier, guest->AttackModifier};
        }
        _battleManager->CurrentBattleInfo()->AddLeftSide(detail.get(), slot, condition, multiplier);
        if (const auto& visuals = _battleManager->ZiviVisualInfo())
            visuals->AddBattleParticipantVisualId(slot, rosterId, detail->CurrentSkinVisualAssetId);
    }
    RememberParty(battleType);
    _battleManager->SetPlayerPartyRosterIds(party);
}

void BattleFormationManager::RememberParty(BattleType battleType) {
    const auto& party = _formationData->TempPlayerParty;
    _playerMemory->SetPartyMember(
        battleType, battleType == BattleType::Labyrinth ? WithFallen(party) : AsOwnParty(party));
    if (IsStory(battleType)) _playerMemory->SetLastStoryParty(party);
}

}  // namespace ZVK::Battle
