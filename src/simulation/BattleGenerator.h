#pragma once

#include "simulation/BattleEvent.h"
#include "simulation/BattleInfo.h"
#include "simulation/BattleInput.h"
#include "simulation/BattleResult.h"

#include <memory>
#include <span>

namespace ZVK::Battle {

// A battle that is being fought, turn by turn or to its end, and writes its record as it goes.
//
// In each round every living hero has a turn, the fastest first: it casts its active skill when its energy is full and
// the input allows it, else it attacks. A side without living heroes loses; after the last round the right side wins.
class BattleGeneratable {
public:
    // `input` must outlive the battle. Without one every hero casts as soon as it can.
    BattleGeneratable(const BattleInfo& info, IBattleInput* input, const BattleSettings& settings);
    BattleGeneratable(const BattleGeneratable&) = delete;

    // To the end. Does nothing when there is a winner.
    void GenerateBattle();
    // Records one turn at most, and ends the round when nobody is left to act. Not to be called after the end.
    void GenerateTurn();

    // Whose turn comes next, as slots; who has had its turn stands at the end with a speed of 0.
    std::span<const HeroSpeed> GetCurrentSpeedList() const { return _state.SpeedList; }
    BattleResult GetResult() const;
    const BattleState& State() const { return _state; }
    int DoneRound() const { return _doneRound; }  // rounds that are over
    int DoneTurn() const { return _doneTurn; }    // turns recorded in the current round
    bool IsDone() const { return _winner != 0; }

    IBattleInputRecorder* InputRecorder = nullptr;  // told of every cast

private:
    void StartBattle();
    void StartRound();
    void TakeTurn();
    void EndRound();
    void CheckWinner();
    bool IsAnybodyLeft() const;

    std::shared_ptr<BattleChronicle> _chronicle;
    BattleState& _state;  // in the chronicle's memory, since results show its health and energy
    BattleEvent& _event;
    BattleInputAuto _auto;
    IBattleInput* _input;
    BySlot<int> _maxHealth;
    BattleRound* _round = nullptr;
    int _doneRound = 0, _doneTurn = 0;
    int _winner = 0;  // -1: the left side, 1: the right side
    BattleLostCause _lostCause = BattleLostCause::None;
};

class BattleGenerator {
public:
    static constexpr const char* Version = "1.0";

    explicit BattleGenerator(const BattleSettings& settings) : _settings(settings) {}

    // The whole battle at once.
    BattleResult Generate(const BattleInfo& info, IBattleInput* input = nullptr) const;
    std::unique_ptr<BattleGeneratable> CreateHandler(const BattleInfo& info, IBattleInput* input = nullptr) const {
        return std::make_unique<BattleGeneratable>(info, input, _settings);
    }

private:
    BattleSettings _settings;
};

}  // namespace ZVK::Battle
