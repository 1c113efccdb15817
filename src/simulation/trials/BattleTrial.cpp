#include "simulation/trials/BattleTrial.h"

#include "simulation/ActionReceivers.h"
#include "simulation/SkillBehaviour.h"

#include <algorithm>

namespace ZVK::Battle {

namespace {

constexpr int MaxTurns = 1000;

// Calls `visit` for every incident, those that others set off included.
template <class Visit>
void ForEach(const Incidents& incidents, Visit& visit) {
    for (const BattleIncident& incident : incidents) {
        visit(incident);
        ForEach(incident.Reactions, visit);
    }
}
template <class Visit>
void ForEach(const BattleTurn& turn, Visit& visit) {
    for (const Incidents* incidents : {&turn.PreTurns, &turn.Action.Incidents, &turn.PostTurns})
        ForEach(*incidents, visit);
}
template <class Visit>
void ForEach(const BattleChronicle& chronicle, Visit visit) {
    ForEach(chronicle.PreBattles, visit);
    for (const BattleRound* round : chronicle.Rounds) {
        ForEach(round->PreRounds, visit);
        for (const BattleTurn* turn : round->Turns) ForEach(*turn, visit);
        ForEach(round->PostRounds, visit);
    }
    ForEach(chronicle.PostBattles, visit);
}

class Digester {
public:
    uint64_t Sum = 0xcbf29ce484222325;

    void Add(int64_t value) { Sum = (Sum ^ static_cast<uint64_t>(value)) * 0x100000001b3 ^ Sum >> 29; }
    void Add(Id id) {  // by its text: numbers depend on what was loaded before
        Add(static_cast<int64_t>(id.Text().size()));
        for (char character : id.Text()) Add(character);
    }
    void Add(std::span<const int> values) {
        Add(static_cast<int64_t>(values.size()));
        for (int value : values) Add(value);
    }
    void Add(const Incidents& incidents) {
        for (const BattleIncident& incident : incidents) {
            Add(incident.OwnerIdx);
            Add(incident.Receivers.size());
            for (int receiver : incident.Receivers) Add(receiver);
            for (const BattleIncidentChain* link = &incident; link; link = link->Chain) {
                Add(link->Source);
                Add(static_cast<int>(link->Type));
                Add(link->Values);
            }
            Add(incident.Reactions);
        }
        Add(-1);
    }
    void Add(const BattleChronicle& chronicle) {
        Add(chronicle.PreBattles);
        for (const BattleRound* round : chronicle.Rounds) {
            Add(round->PreRounds);
            for (const BattleTurn* turn : round->Turns) {
                Add(turn->PreTurns);
                Add(turn->Action.ActorIdx);
                Add(static_cast<int>(turn->Action.ActionType));
                Add(turn->Action.ActionId);
                Add(turn->Action.Incidents);
                Add(turn->PostTurns);
            }
            Add(round->PostRounds);
        }
        Add(chronicle.PostBattles);
    }
};

// Decides once for each hero and round whether it may cast, and notes the casts.
class Player : public IBattleInput, public IBattleInputRecorder {
public:
    explicit Player(int seed) : _seed(static_cast<uint32_t>(seed)) {}

    bool IsSkillAvailable(int heroIdx, int round) override {
        uint32_t mixed = (_seed * 181 + static_cast<uint32_t>(round * SlotCount + heroIdx)) * 2654435761u;
        return mixed >> 30 != 0;  // three times out of four
    }
    void ResetInput(int) override {}
    void RecordSkillActive(int round, int heroIdx) override {
        Casts.resize(std::max(Casts.size(), static_cast<size_t>(round) + 1));
        Casts[static_cast<size_t>(round)].push_back(heroIdx);
    }
    SkillInputs GetRecordedInputs(int totalRound) const override {
        SkillInputs inputs = Casts;
        inputs.resize(static_cast<size_t>(totalRound));
        return inputs;
    }

    SkillInputs Casts;

private:
    uint32_t _seed;
};

// Watches a battle from turn to turn.
class Referee {
public:
    Referee(const BattleGeneratable& battle, const BattleInfo& info)
        : _battle(battle),
          _chronicle(*battle.GetResult().BattleChronicle),
          _info(info),
          _largestHealth(info.GetMaxHealthList()) {}

    // After each turn. What is wrong, or nothing.
    std::string Look() {
        const BattleState& state = _battle.State();
        for (int slot = 0; slot < SlotCount; ++slot) {
            int energy = state.EnergyList[slot], health = state.HealthList[slot];
            if ((energy < 0 || energy > 100) && !CountPuts("Virtue", slot)) return "energy outside of 0 to 100";
            int& largest = _largestHealth[slot];
            largest = std::max(largest, state.BattleStats[slot].PrimaryStat.Health);
            if (health > largest) {  // unless there was room for more, which came and went within the turn
                int puts = CountPuts("HpUp", slot);
                if (puts == std::exchange(_healthPuts[slot], puts)) return "more health than there is room for";
                largest = health;
            }
        }
        if (_battle.DoneRound() == _doneRound) return {};
        return JudgeRound(*_chronicle.Rounds[static_cast<size_t>(_doneRound++)]);
    }

private:
    std::string JudgeRound(const BattleRound& round) {
        BySlot<int> turns{};
        for (const BattleTurn* turn : round.Turns) ++turns[turn->Action.ActorIdx];
        for (const HeroSpeed& hero : _battle.GetCurrentSpeedList()) {
            int given = hero.ExtraTurns - std::exchange(_extraTurns[hero.Index], hero.ExtraTurns);
            if (turns[hero.Index] > 1 + given) return "more turns than were given";
        }
        return {};
    }

    // How often the slot got a buff of this class so far.
    int CountPuts(std::string_view buffClass, int slot) const {
        std::vector<Id> buffs;
        for (int i = 0; i < SlotCount; ++i)
            if (const HeroDetailStat* hero = _info.GetParticipant(i))
                for (const BuffDataProperty& buff : *hero->BuffDataList)
                    if (buff.BuffData->Class->Name == buffClass) buffs.push_back(buff.BuffData->BuffId);
        int count = 0;
        ForEach(_chronicle, [&](const BattleIncident& incident) {
            for (const BattleIncidentChain* link = &incident; link; link = link->Chain)
                if (link->Type == BattleIncidentType::PutBuff && std::ranges::count(buffs, link->Source))
                    for (int i = 0; i < incident.Receivers.size(); ++i)
                        count += incident.Receivers[i] == slot && link->ValueOf(static_cast<size_t>(i));
        });
        return count;
    }

    const BattleGeneratable& _battle;
    const BattleChronicle& _chronicle;
    const BattleInfo& _info;
    BySlot<int> _largestHealth, _healthPuts{}, _extraTurns{};
    int _doneRound = 0;
};

}  // namespace

uint64_t Digest(const BattleResult& result) {
    Digester digest;
    digest.Add(result.Winner);
    digest.Add(result.TotalRound);
    digest.Add(static_cast<int>(result.BattleLostCause));
    for (std::span<const int> values :
        {std::span<const int>(result.MaxHealthList), result.LastHealth, result.LastEnergy})
        digest.Add(values);
    digest.Add(*result.BattleChronicle);
    return digest.Sum;
}

BattleTrial::BattleTrial(const BattleInfo& info, const BattleSettings& settings) {
    Player player(info.BattleSeed);
    BattleGeneratable battle(info, &player, settings);
    battle.InputRecorder = &player;
    Referee referee(battle, info);
    while (!battle.IsDone() && Problem.empty()) {
        battle.GenerateTurn();
        Problem = ++TurnCount > MaxTurns ? "it never ends" : referee.Look();
    }
    Result = battle.GetResult();
    SkillInputs = player.GetRecordedInputs(battle.DoneRound());
    if (!Problem.empty()) return;

    BattleInputReplay replay(SkillInputs);
    if (Digest(BattleGenerator(settings).Generate(info, &replay)) != Digest(Result))
        Problem = "it goes otherwise when it is fought again";
}

// A skill that picks the targets of basic attacks stands in no record. It shows when they reach the back row.
static const SkillData* TargetFinderOf(const HeroDetailStat& hero) {
    const SkillData* finder = nullptr;
    for (const auto& [skill, isUnlocked] : *hero.SkillUnlockList) {
        const SkillClass* behaviour = skill->Class;  // permanent skills have none
        if (isUnlocked && behaviour && behaviour->Original->Listens(Hook::CustomTarget)) finder = skill;
    }
    return finder;
}

void CountActions(const BattleChronicle& chronicle, const BattleInfo& info, ActionCounts& counts) {
    counts.resize(static_cast<size_t>(Id::Count()));
    auto count = [&counts](Id id) { ++counts[static_cast<size_t>(id.Number())]; };
    ForEach(chronicle, [&](const BattleIncident& incident) {
        std::vector<Id> sources;
        for (const BattleIncidentChain* link = &incident; link; link = link->Chain) {
            bool hasEffect =
                link->Type == BattleIncidentType::TriggerPassive ||
                (link->Type != BattleIncidentType::RemoveBuff && std::ranges::any_of(link->Values, std::identity()));
            if (!hasEffect || std::ranges::count(sources, link->Source)) continue;
            sources.push_back(link->Source);
            count(link->Source);
        }
    });
    for (const BattleRound* round : chronicle.Rounds)
        for (const BattleTurn* turn : round->Turns) {
            const BattleActionLog& action = turn->Action;
            if (action.ActionType != BattleActionType::Attack) continue;
            const SkillData* finder = TargetFinderOf(*info.GetParticipant(action.ActorIdx));
            if (finder && GetAllReceiver(action) & (LeftBack | RightBack)) count(finder->SkillId);
        }
}

}  // namespace ZVK::Battle
