/*
 * Turns a chronicle into indented text by walking it from the outside in: battle, rounds, turns,
 * the action, then incidents with their chains and reactions. Each level has its own Print
 * overload, which writes its heading and passes a greater depth to the next. All of them append to
 * the one Text, so the order of the calls is the order of the output.
 */
#include "simulation/BattleRecord.h"

#include "engine/Format.h"

namespace ZVK::Battle {

namespace {

using Engine::NameOf;

class Printer {
public:
    std::string Text;

    template <class... T>
    void Line(int depth, std::string_view pattern, const T&... values) {
        // Two spaces for each depth, so depth 3 indents by six.
        Text.append(static_cast<size_t>(depth) * 2, ' ') += Engine::Format(pattern, values...) + '\n';
    }

    void Print(const BattleChronicle& chronicle) {
        Line(0, "prebattle:");
        Print(chronicle.PreBattles, 1);
        Line(0, "####");
        Line(0, "rounds:");
        for (const BattleRound* round : chronicle.Rounds) {
            // Without a line break: the round's first line follows at once and reads "===
            // preround:".
            Text += "===";
            Print(*round, 1);
        }
        Line(0, "####");
        Line(0, "postbattle:");
        Print(chronicle.PostBattles, 1);
        Line(0, "END");
    }

private:
    void Print(const BattleRound& round, int depth) {
        Line(depth, "preround:");
        Print(round.PreRounds, depth + 1);
        Line(depth, "+++");
        Line(depth, "turns:");
        for (const BattleTurn* turn : round.Turns) {
            Line(depth, "--");
            Print(*turn, depth + 1);
        }
        Line(depth, "+++");
        Line(depth, "postround:");
        Print(round.PostRounds, depth + 1);
    }

    void Print(const BattleTurn& turn, int depth) {
        Line(depth, "preturn:");
        Print(turn.PreTurns, depth + 1);
        Line(depth, "~");
        Line(depth, "action:");
        Print(turn.Action, depth + 1);
        Line(depth, "~");
        Line(depth, "postturn:");
        Print(turn.PostTurns, depth + 1);
    }

    void Print(const BattleActionLog& action, int depth) {
        Line(depth, "Actor {}", action.ActorIdx);
        std::string_view type = NameOf(action.ActionType);
        // The detail after the type differs: a skill shows its id, an attack its kind, and a turn
        // without action nothing.
        if (action.ActionType == BattleActionType::Skill)
            Line(depth, "Action {} {}", type, action.ActionId.Text());
        else if (action.ActionType == BattleActionType::Attack)
            Line(depth, "Action {} {}", type, NameOf(action.AttackType));
        else
            Line(depth, "Action {}", type);
        Print(action.Incidents, depth + 1);
    }

    void Print(const Incidents& incidents, int depth) {
        for (const BattleIncident& incident : incidents) Print(incident, depth);
    }

    void Print(const BattleIncident& incident, int depth) {
        Line(depth, "Source {} {}", incident.OwnerIdx, incident.Source.Text());
        Line(depth, "Effect {}", NameOf(incident.Type));
        // Receivers are left out for the type None. The others take values by position, and
        // ValueOf gives 0 where the list is too short.
        for (int i = 0; i < incident.Receivers.size() && incident.Type != BattleIncidentType::None; ++i)
            if (incident.Type == BattleIncidentType::TriggerPassive)  // the only type without values
                Line(depth, "Receiver {} ", incident.Receivers[i]);
            else
                Line(depth, "Receiver {} {}", incident.Receivers[i], incident.ValueOf(static_cast<size_t>(i)));
        // Each link goes one step deeper than the last: for an incident at depth 2 the first link
        // stands at 3, the second at 4. Links list bare values, because they share the receivers
        // printed above.
        int link = depth;
        for (const BattleIncidentChain* next = incident.Chain; next; next = next->Chain) {
            Line(++link, "Source {}", next->Source.Text());
            Line(link, "Effect {}", NameOf(next->Type));
            for (int value : next->Values) Line(link, "{}", value);
        }
        // Reactions come after the whole chain and at the incident's own depth, so a reaction to a
        // reaction isn't indented further; the REACT line alone sets it apart.
        for (const BattleIncident& reaction : incident.Reactions) {
            Line(depth, "REACT");
            Print(reaction, depth);
        }
    }
};

}  // namespace

std::string PrintLog(const BattleChronicle& chronicle) {
    Printer printer;
    printer.Print(chronicle);
    // A member isn't moved on return by itself; without the move the whole text would be copied.
    return std::move(printer.Text);
}

}  // namespace ZVK::Battle
