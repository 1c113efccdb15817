#pragma once

#include "battle/view/mini/MiniBattleGenerator.h"
#include "engine/Component.h"

namespace ZVK {
class CampaignDataManager;
struct EnemyData;
class PlayerHeroes;
class PlayerMemory;
class PlayerProgress;
}  // namespace ZVK
namespace ZVK::Hero {
class FrontDetailBuilder;
}

namespace ZVK::Battle {

using namespace Engine;

class BattleVfxManager;
class MiniBattleViewer;
class MiniFormationManager;

enum class MiniBattleState { None, Prepare, Action };

// Keeps a small battle going in the main menu: the party that won last, against the enemies of the last battle. It
// counts for nothing, and nobody fights alone. It begins anew when heroes have left or changed clothes meanwhile.
class MiniBattleController : public Service, public ITickable {
public:
    void StartMiniAutoBattle();
    void Tick() override;
    void ChangeBattleState(MiniBattleState state);

private:
    using Participants = std::vector<MiniBattleParticipant>;
    Participants SetupPlayerParticipants() const;
    Participants SetupEnemyParticipants() const;
    std::vector<EnemyData> GetLastCampaignBattleEnemies() const;
    bool HasPartyChanged() const;
    void PlayNextRound();
    void NextTurn();

    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerProgress> _playerProgress;
    Inject<PlayerMemory> _playerMemory;
    Inject<CampaignDataManager> _campaign;
    Inject<Hero::FrontDetailBuilder> _detailBuilder;
    Inject<MiniFormationManager> _formation;
    Inject<BattleVfxManager> _effects;
    Inject<MiniBattleViewer> _viewer;
    MiniBattleGenerator _generator;
    Participants _party;
    std::deque<MiniIncident> _currentRoundMiniIncidents;  // those still to be played
    MiniBattleState _currentBattleState = MiniBattleState::None;
    bool _wasHidden = false;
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
