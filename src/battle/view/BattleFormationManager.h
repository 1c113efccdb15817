#pragma once

#include "battle/BattleFormationData.h"
#include "battle/view/BattleAvatarManager.h"
#include "simulation/BattleConfirmResult.h"

namespace ZVK {
class PlayerHeroes;
class PlayerMemory;
class PlayerProgress;
}  // namespace ZVK
namespace ZVK::Hero {
class FrontDetailBuilder;
}

namespace ZVK::Battle {

class BattleFormationLevelManager;
class BattleRestrictionData;
class BattleSelection;
struct IBattleManager;
struct IDungeonParty;
struct ILabyrinthParty;

// Puts the party together: who stands on which of the player's six places, with its figure there, and the opponents on
// the other side. Boxes and fingers change the party only through it, and everybody who shows it is told of each
// change.
class BattleFormationManager : public Component {
    COMPONENT(BattleFormationManager, Component)
public:
    using Avatars = std::array<Ref<BattleAvatar>, SideSize>;

    void Init(BattleType battleType);
    void CreateEnemyAvatars();

    void InsertHeroToParty(const std::string& heroId, const std::string& rosterId);         // on the first free place
    void SetHeroToParty(const std::string& heroId, const std::string& rosterId, int slot);  // only on a free place
    void DeletePlayerAvatar(const std::string& rosterId);
    void SwapAvatars(int slot1, int slot2);  // either may be free

    // With whom the player begins: his party of last time in this kind of battle, by its places, or at first that of
    // the campaign, or on a new device the last one that won there. In stories a friend's hero stays for as long as he
    // is lent.
    std::vector<std::string> PreviousParty() const;
    std::vector<std::string> WithFallen(std::vector<std::string> party) const;
    bool IsInParty(std::string_view rosterId) const { return _formationData->GetTempPlayerRoster(rosterId); }
    bool CheckFullFormation() const { return _formationData->PartyCount() == SideSize; }
    bool CheckFormationNotEmpty() const { return _formationData->PartyCount() > 0; }
    // Whether nobody else can join: all places are taken, or all who still stand in the labyrinth have one.
    bool IsComplete() const;
    bool HasChanged() const { return _formationData->TempPlayerParty != PreviousParty(); }
    int GetPlayerPartyRating() const { return _formationData->GetTotalPlayerPartyRating(); }
    int GetEnemyPartyRating() const { return _formationData->GetTotalEnemyPartyRating(); }

    // Heroes that a team given by the server holds in their place.
    bool IsLocked(std::string_view rosterId) const;
    void SetAsLocked(const std::string& rosterId) { _lockedList.push_back(rosterId); }
    void ClearLocked() { _lockedList.clear(); }

    void DisableDragHandlers(int exceptSlot);
    void EnableDragHandlers();
    void Set3DFormationInputActiveState(bool isActive);
    void SetCharacterActiveState(const std::vector<int>& battleSlots, bool isActive);

    // The battle begins: the party enters it, and the figures of the formation go.
    void PrepareBattle(BattleType battleType);
    void RememberParty(BattleType battleType);  // for the next battle of its kind

    Avatars PlayerAvatars, EnemyAvatars;
    std::array<bool, SideSize> HasPlayerAvatarLoaded{}, HasEnemyAvatarLoaded{};
    Event<> OnPlayerZiviFormationChanged;
    Event<int, BattleAvatar*> OnAvatarLoaded;  // by the battle's slot

private:
    std::vector<std::string> OwnParty() const;
    bool IsOwned(const std::string& rosterId) const;  // and no guest
    // What is remembered: whoever makes room for a guest keeps his place, and guests alone change nothing.
    std::vector<std::string> AsOwnParty(const std::vector<std::string>& party) const;
    void Place(const std::string& heroId, const std::string& rosterId, int slot);
    std::optional<HeroStatMultiplier> GetMultiplier(const std::string& rosterId) const;
    void NameAvatar(int slot);
    void SignalChange();
    void DeleteAvatars(Avatars& avatars, bool showsEffect);

    std::vector<std::string> _lockedList;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerMemory> _playerMemory;
    Inject<PlayerProgress> _playerProgress;
    Inject<BattleAvatarManager> _avatars;
    Inject<PositionMarker> _positionMarker;
    Inject<BattleSelection> _selection;
    Inject<IBattleManager> _battleManager;
    Inject<BattleFormationLevelManager> _levels;
    Inject<BattleFormationData> _formationData;
    Inject<BattleRestrictionData> _restrictions;
    Inject<Hero::FrontDetailBuilder> _builder;
    Inject<IOpponentParty, Maybe> _opponent;
    Inject<ILabyrinthParty, Maybe> _labyrinth;
    Inject<IDungeonParty, Maybe> _dungeon;
};

}  // namespace ZVK::Battle
