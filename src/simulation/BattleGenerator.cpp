/*
 * Plays a battle from its start to a winner and keeps the whole course in a chronicle. A round
 * opens, heroes take turns from the front of the speed list until nobody has speed left, and then
 * the round closes; the winner is judged anew after each step that can kill. GenerateBattle runs
 * all of it at once, GenerateTurn one turn per call. Both rest on the same counters of finished
 * rounds and turns.
 */
#include "simulation/BattleGenerator.h"

#include <algorithm>

namespace ZVK::Battle {

BattleGeneratable::BattleGeneratable(const BattleInfo& info, IBattleInput* input, const BattleSettings& settings)
    : _chronicle(std::make_shared<BattleChronicle>()),
      _state(_chronicle->Memory.New<BattleState>(info, settings, _chronicle->Memory)),
      _event(_chronicle->Memory.New<BattleEvent>(_state)),
      _input(input ? input : &_auto),
      _maxHealth(info.GetMaxHealthList()) {
    // Skills are handed the event, so they come in after it is made.
    _state.AddSkills(info, _event);
}

void BattleGeneratable::StartBattle() {
    // GenerateTurn calls this each time; once a turn or a round is done, it does nothing.
    if (_doneRound != 0 || _doneTurn != 0) return;
    _event.OnBattleStart(_chronicle->PreBattles);
    CheckWinner();
}

void BattleGeneratable::StartRound() {
    // Opens a round once: in the first, 0 rounds match 0 done, and afterwards 1 no longer does.
    if (_doneTurn != 0 || static_cast<int>(_chronicle->Rounds.size()) != _doneRound) return;
    _round = &_chronicle->Memory.New<BattleRound>();
    _chronicle->Rounds.Add(_chronicle->Memory, _round);
    _event.OnRoundStart(_round->PreRounds);
    CheckWinner();
    _state.ResetSpeed();
}

void BattleGeneratable::TakeTurn() {
    HeroSpeed& next = _state.SpeedList.front();
    int actor = next.Index;
    bool isDue = next.CurrentSpeed > 0;
    // Spent for a dead hero too, whose turn is skipped; IsAnybodyLeft would otherwise go on
    // counting him.
    if (isDue) next.DeleteCurrentSpeed();

    auto lives = [&] { return _state.HealthList[actor] > 0; };
    if (isDue && lives()) {
        BattleTurn& turn = _chronicle->Memory.New<BattleTurn>();
        _event.OnTurnStart(turn.PreTurns);
        CheckWinner();
        if (!IsDone() && lives()) {
            _event.OnSelfAction(turn.PreTurns, actor);
            CheckWinner();
        }
        if (!IsDone() && lives() && _state.CanAct(actor)) {
            // A skill needs full energy, an active skill and the input's consent; failing one of
            // them, the hero attacks.
            if (_state.EnergyList[actor] > 99 && _state.ActiveSkills[actor] &&
                _input->IsSkillAvailable(actor, _doneRound)) {
                _input->ResetInput(actor);
                turn.Action = _event.CastSkill(actor);
                if (InputRecorder) InputRecorder->RecordSkillActive(_doneRound, actor);
            } else {
                turn.Action = _event.Attack(actor);
            }
            CheckWinner();
        } else {
            turn.Action.ActorIdx = actor;
        }
        // The turn's end is told even if the hero couldn't act or the battle is already decided.
        _event.OnTurnEnd(turn.PostTurns);
        CheckWinner();
        _round->Turns.Add(_chronicle->Memory, &turn);
        ++_doneTurn;
    }
    // The front goes to the back also when no turn was taken: A, B, C becomes B, C, A.
    std::rotate(_state.SpeedList.begin(), _state.SpeedList.begin() + 1, _state.SpeedList.end());
}

void BattleGeneratable::EndRound() {
    // Raised before the winner is judged, so that the end of the last allowed round counts as time
    // run out.
    ++_doneRound;
    _doneTurn = 0;
    _event.OnRoundEnd(_round->PostRounds);
    CheckWinner();
    if (IsDone()) _event.OnBattleEnd(_chronicle->PostBattles);
}

void BattleGeneratable::CheckWinner() {
    SlotSet living = _state.FindLiving();
    // Asked first, so wiping out the right side in the last round is still a win.
    if (!(living & RightSide)) {
        _winner = -1;  // also when both sides are wiped out
    } else if (!(living & LeftSide) || _doneRound == _state.Settings.MaxRound) {
        _winner = 1;
        _lostCause = _doneRound == _state.Settings.MaxRound ? BattleLostCause::RoundsUp : BattleLostCause::ZiviDied;
    }
}

bool BattleGeneratable::IsAnybodyLeft() const {
    return std::ranges::any_of(_state.SpeedList, [](const HeroSpeed& hero) { return hero.CurrentSpeed > 0; });
}

void BattleGeneratable::GenerateBattle() {
    StartBattle();
    while (!IsDone() && _doneRound < _state.Settings.MaxRound) {
        StartRound();
        while (!IsDone() && IsAnybodyLeft()) TakeTurn();
        EndRound();
    }
}

void BattleGeneratable::GenerateTurn() {
    StartBattle();
    StartRound();
    int before = _doneTurn;
    while (!IsDone() && IsAnybodyLeft()) {
        // Heroes who are skipped don't raise the count, so the loop runs until one real turn is
        // done. If that was the round's last, the loop ends by itself and the round is closed in
        // the same call.
        if (_doneTurn != before) return;  // the round goes on
        TakeTurn();
    }
    EndRound();
}

BattleResult BattleGeneratable::GetResult() const {
    return {_winner, _doneRound, _lostCause, _chronicle, _maxHealth, _state.HealthList, _state.EnergyList};
}

BattleResult BattleGenerator::Generate(const BattleInfo& info, IBattleInput* input) const {
    BattleGeneratable battle(info, input, _settings);
    battle.GenerateBattle();
    return battle.GetResult();
}

}  // namespace ZVK::Battle
