#pragma once

#include "battle/view/BattleAvatar.h"
#include "battle/view/MiniBattleGenerator.h"

namespace Engine {
class ParticleSystem;
}

namespace ZVK {
class CampaignDataManager;
class PlayerDataManager;
}  // namespace ZVK
namespace ZVK::Hero {
class FrontDetailBuilder;
}

namespace ZVK::Battle {

class BattleNumberManager;

// The places of the small battle: the first three are the player's, the others the enemies'.
class MiniFormationManager : public Component {
    COMPONENT(MiniFormationManager, Component)
public:
    void SetSpawnPositionsActive(bool isActive);
    // On the first free place of its side.
    void SpawnBattleAvatar(BattleAvatar& avatar);
    void DespawnBattleAvatar(int partyIndex);

private:
    std::vector<Ref<SceneObject>> _spawnPositions;
    std::vector<Ref<ParticleSystem>> _spawnEffects;
    std::array<Ref<BattleAvatar>, 2 * MiniBattleGenerator::ZiviPerTeam> _avatars;
};

// Shows the small battle turn by turn, with the figures of the great ones.
class MiniBattleViewer : public Service {
public:
    void Init(const std::vector<MiniBattleParticipant>& participants);
    bool AllParticipantsCreated() const { return _created == _participants.size(); }
    void SpawnInitialParticipants(const MiniBattleGenerator::Hits& heroes);
    void InitRound(MiniBattleGenerator::Hits replacements) { _toSpawn = std::move(replacements); }
    // Calls back when the blow and every death that it caused are over.
    void PlayTurn(const MiniIncident& incident, Callback<> onTurnDone);

private:
    struct Participant {
        int PartyIndex;
        Ref<BattleAvatar> Avatar;
        int HealthPoint = 0;  // hits left, as shown
    };
    Participant* Find(int partyIndex);
    void Spawn(int partyIndex, int hits);
    void TakeDamage(Participant& target, const MiniIncident& incident);
    void OnDieAnimationDone(int partyIndex);
    void CheckTurnDone();

    Inject<MiniFormationManager> _formation;
    Inject<BattleNumberManager, Maybe> _numbers;
    Inject<Tweens> _tweens;
    std::vector<Participant> _participants;
    size_t _created = 0;
    MiniBattleGenerator::Hits _toSpawn;
    Callback<> _onTurnDone;
    bool _isAttackDone = true;
    int _dying = 0;
};

// Keeps a small battle going in the main menu: the party that won last, against the enemies of the last battle.
class MiniBattleController : public Service, public ITickable {
public:
    void StartMiniAutoBattle();
    void Tick() override;

private:
    enum class State { None, Prepare, Action };

    std::vector<MiniBattleParticipant> GetPlayers() const;
    std::vector<MiniBattleParticipant> GetEnemies() const;
    void PlayNextRound();
    void NextTurn();

    Inject<PlayerDataManager> _playerDataManager;
    Inject<CampaignDataManager> _campaign;
    Inject<Hero::FrontDetailBuilder> _detailBuilder;
    Inject<MiniFormationManager> _formation;
    Inject<BattleVfxManager, Maybe> _effects;
    MiniBattleGenerator _generator;
    Inject<MiniBattleViewer> _viewer;
    std::deque<MiniIncident> _incidents;  // the rest of the round
    State _state = State::None;
};

// Begins it, a little after the menu has opened.
class MiniAutoBattleActivator : public Component {
    COMPONENT(MiniAutoBattleActivator, Component)
protected:
    void Start() override;

private:
    Routine Begin();
    bool _activeState = true;
    Inject<MiniBattleController> _controller;
};

}  // namespace ZVK::Battle
