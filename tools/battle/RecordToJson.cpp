#include "Commands.h"
#include "engine/Json.h"

using namespace ZVK::Battle;
using Engine::JsonValue;
using Engine::NameOf;

namespace {

JsonValue ToJson(int number) { return {.What = JsonValue::Kind::Number, .Number = static_cast<double>(number)}; }
JsonValue ToJson(std::string_view text) { return {.What = JsonValue::Kind::Text, .Text = std::string(text)}; }
JsonValue ToJson(std::vector<JsonValue::Member> members) {
    return {.What = JsonValue::Kind::Object, .Members = std::move(members)};
}
JsonValue ToJson(const BattleIncident& incident);
JsonValue ToJson(const BattleTurn* turn);
JsonValue ToJson(const BattleRound* round);

template <class List>
JsonValue ListToJson(const List& list) {
    JsonValue value{.What = JsonValue::Kind::List};
    for (const auto& item : list) value.Items.push_back(ToJson(item));
    return value;
}

JsonValue ToJson(const BattleIncident& incident) {
    JsonValue effects{.What = JsonValue::Kind::List};
    for (const BattleIncidentChain* link = &incident; link; link = link->Chain)
        effects.Items.push_back(ToJson({{"Source", ToJson(link->Source.Text())}, {"Type", ToJson(NameOf(link->Type))},
            {"Values", ListToJson(link->Values)}}));
    return ToJson({{"OwnerIdx", ToJson(incident.OwnerIdx)}, {"Receivers", ListToJson(incident.Receivers)},
        {"Effects", std::move(effects)}, {"Reactions", ListToJson(incident.Reactions)}});
}

JsonValue ToJson(const BattleTurn* turn) {
    const BattleActionLog& action = turn->Action;
    return ToJson({{"PreTurns", ListToJson(turn->PreTurns)}, {"ActorIdx", ToJson(action.ActorIdx)},
        {"ActionType", ToJson(NameOf(action.ActionType))}, {"ActionId", ToJson(action.ActionId.Text())},
        {"AttackType", ToJson(NameOf(action.AttackType))}, {"Incidents", ListToJson(action.Incidents)},
        {"PostTurns", ListToJson(turn->PostTurns)}});
}

JsonValue ToJson(const BattleRound* round) {
    return ToJson({{"PreRounds", ListToJson(round->PreRounds)}, {"Turns", ListToJson(round->Turns)},
        {"PostRounds", ListToJson(round->PostRounds)}});
}

}  // namespace

std::string RecordToJson(const BattleResult& result) {
    const BattleChronicle& record = *result.BattleChronicle;
    return ToJson(
        {{"Winner", ToJson(result.Winner)}, {"TotalRound", ToJson(result.TotalRound)},
            {"BattleLostCause", ToJson(NameOf(result.BattleLostCause))},
            {"MaxHealthList", ListToJson(result.MaxHealthList)}, {"LastHealth", ListToJson(result.LastHealth)},
            {"LastEnergy", ListToJson(result.LastEnergy)}, {"PreBattles", ListToJson(record.PreBattles)},
            {"Rounds", ListToJson(record.Rounds)}, {"PostBattles", ListToJson(record.PostBattles)}})
        .ToJson();
}
