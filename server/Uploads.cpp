#include "engine/Json.h"
#include "records/SystemMessages.h"
#include "server/Call.h"
#include "server/PlayerStore.h"
#include "simulation/NamedClass.h"

#include <algorithm>

// Skills and buffs as the game's makers send them with their tool. They replace those of the same ids, also for the
// battles that are fought again.

namespace Server {

namespace {

// Half an upload would only fail later, in somebody's battle.
template <class Row>
void Check(const Row& row, const std::string& id, bool isKnown) {
    if (id.empty() || !isKnown) throw Refusal{11001, "\"" + id + "\" has no behaviour " + row.BehaviourScript};
}

template <class Message, class Row>
void Keep(PlayerStore& store, const std::string& kind, std::vector<std::shared_ptr<Row>> Message::* rows,
    std::string Row::* id, const Message& fresh) {
    auto kept = Engine::ReadJson<Message>(store.Definitions(kind));
    if (!kept) kept = std::make_shared<Message>();
    for (const auto& row : fresh.*rows) {
        std::erase_if((*kept).*rows, [&](const auto& old) { return (*old).*id == (*row).*id; });
        ((*kept).*rows).push_back(row);
    }
    store.KeepDefinitions(kind, Engine::WriteJson(*kept));
}

void InsertBuff(Call& call, const InsertBuffMessage& body, InsertBuffResponse&) {
    for (const auto& buff : body.Buffs)
        Check(*buff, buff->BuffId, ZVK::Battle::FindBuffClass(buff->BehaviourScript) != nullptr);
    Keep(call.Store, "buffs", &InsertBuffMessage::Buffs, &Shared::BuffDataModel::BuffId, body);
}

void InsertSkill(Call& call, const InsertSkillMessage& body, InsertSkillResponse&) {
    for (const auto& skill : body.Skills)
        Check(*skill, skill->SkillId,
            skill->Type == ZVK::Skill::SkillType::Permanent || ZVK::Battle::FindSkillClass(skill->BehaviourScript));
    Keep(call.Store, "skills", &InsertSkillMessage::Skills, &Shared::SkillDataModel::SkillId, body);
}

}  // namespace

void AddUploads(Endpoints& endpoints) {
    endpoints.Add("InsertBuff", InsertBuff);
    endpoints.Add("InsertSkill", InsertSkill);
}

}  // namespace Server
