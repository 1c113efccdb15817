#pragma once

#include "battle/view/mini/MiniFormationManager.h"

namespace ZVK::Battle {

class BattleNumberManager;

// Shows the small battle turn by turn, with the figures of the great ones.
class MiniBattleViewer : public Service, public ITickable {
public:
    void Init(const std::vector<MiniBattleParticipant>& participants);
    bool AllParticipantsCreated() const { return _created == _participants.size(); }
    void SpawnInitialParticipants(const MiniBattleGenerator::Hits& heroes);
    void InitRound(MiniBattleGenerator::Hits replacements) { _toSpawn = std::move(replacements); }
    // Calls back when the blow and every death that it caused are over. While nobody sees the field, it waits.
    void PlayTurn(const MiniIncident& incident, Callback<> onTurnDone);
    void Tick() override;

private:
    struct Participant {
        int PartyIndex;
        Ref<BattleAvatar> Avatar;
        int HealthPoint = 0;  // hits left, as shown
    };
    Participant* Find(int partyIndex);
    void Spawn(int partyIndex, int hits);
    void StandInPlace();
    void HitTarget();
    void OnDieAnimationDone(int partyIndex);

    Inject<MiniFormationManager> _formation;
    Inject<BattleNumberManager> _numbers;
    Inject<Tweens> _tweens;
    std::vector<Participant> _participants;
    size_t _created = 0;
    MiniBattleGenerator::Hits _toSpawn;

    MiniIncident _incident;  // of the turn that is played
    Callback<> _onTurnDone;
    int _turn = 0, _dying = 0;
    bool _hasHit = false, _isAttackDone = false, _wasHidden = false;
};

}  // namespace ZVK::Battle
