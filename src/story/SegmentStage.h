#pragma once

#include "battle/IBattleManager.h"
#include "engine/Container.h"

namespace ZVK {

using namespace Engine;

struct EnemyData;
class PlayerHeroes;
class SignalManager;
namespace Hero {
class FrontDetailBuilder;
}

// What the campaign and the chronicles share: how their battles are opened, and what the player hears when there is
// nothing to play.
class SegmentStage : public Service {
public:
    // False when there is nobody to fight, or somebody whom this client doesn't know.
    bool PlayBattle(const std::vector<EnemyData>& enemies, const Battle::BattleCommand& command,
        const Battle::BattleBackgroundInfo& background);
    // For one that doesn't lead the campaign on. `onDone` runs with the way back.
    Battle::BattleCommand IndividualBattle(Callback<> onDone);
    void CannotPlay(const Callback<>& failed);  // opens the curtain, too

private:
    Inject<Battle::IBattleManager> _battleManager;
    Inject<Hero::FrontDetailBuilder> _frontDetailBuilder;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
