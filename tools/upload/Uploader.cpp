#include "Uploader.h"

#include "engine/Clock.h"
#include "engine/Content.h"
#include "engine/Http.h"
#include "engine/Json.h"
#include "foundation/ClientIdentity.h"
#include "records/SkillDefinitions.h"
#include "records/SystemMessages.h"
#include "shell/front/VersionManager.h"

#include <chrono>
#include <iostream>
#include <thread>

using namespace ZVK;
using namespace ZVK::HttpRequest;

namespace {

constexpr int Timeout = 10;  // seconds

struct Sender : Engine::Service {
    Engine::Inject<Engine::Http> Http;
    Engine::Inject<VersionManager> Version;

    std::string Send(const UploadSettings& settings, const std::string& endpoint, const std::string& body) {
        auto reply = Http->Send({.Url = settings.Url + endpoint,
            .Method = "POST",
            .Headers = {{"Content-Type", "application/json"}, {"X-Client-Version", Version->SaltedClientVersion()},
                {"X-Client-Type", "android"}, {"X-Server-Version", "2"}, {"X-Upload-Token", settings.Token}},
            .Body = body,
            .Timeout = Timeout});
        while (!reply->IsDone) {
            Http->Tick();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        if (reply->Status == 200) return {};
        auto refusal = Engine::ReadJson<BaseResponse>(reply->Body);
        std::string reason = refusal ? refusal->ErrorDesc : reply->Error;
        return endpoint + ": " + (reason.empty() ? "refused with status " + std::to_string(reply->Status) : reason);
    }
};

std::shared_ptr<Shared::BuffDataModel> RowOf(const Skill::BuffFrontData& buff) {
    auto row = std::make_shared<Shared::BuffDataModel>();
    row->BuffId = buff.BuffId;
    row->Duration = buff.Duration;
    row->Potency = buff.Potency;
    row->Astral = buff.Astral;
    row->Name = buff.Name;
    row->Description = buff.Description;
    row->BuffType = buff.BuffType;
    row->StackType = buff.StackType;
    row->BuffEffectType = buff.BuffEffectType;
    row->BehaviourScript = buff.BehaviourScript;
    return row;
}

std::shared_ptr<Shared::SkillDataModel> RowOf(const Skill::SkillFrontData& skill) {
    auto row = std::make_shared<Shared::SkillDataModel>();
    row->SkillId = skill.SkillId;
    row->Name = skill.DefaultName;
    row->Description = skill.DefaultDescription;
    row->Type = skill.Type;
    row->SkillWaves = skill.SkillWaves;
    row->PermanentMods = skill.PermanentMods;
    row->TriggerChance = skill.TriggerChance;
    row->BehaviourScript = skill.BehaviourScript;
    return row;
}

}  // namespace

std::string Upload(const UploadSettings& settings, const std::string& assets) {
    Engine::Content content({assets});
    auto version = content.Load<VersionSettings>("presets/version");
    auto known = content.Load<AllBuffsPreset>("presets/buffs");
    InsertBuffMessage buffs;
    InsertSkillMessage skills;
    if (known)
        for (const auto& buff : known->BuffList) buffs.Buffs.push_back(RowOf(*buff));
    for (const auto& skill : AllSkillsPreset::LoadFolder(content, "presets/skills").SkillList)
        skills.Skills.push_back(RowOf(*skill));
    if (!version || buffs.Buffs.empty() || skills.Skills.empty()) return "there are no skills and buffs in " + assets;

    auto container = std::make_shared<Engine::Container>();
    container->BindInstance<const VersionSettings>(version);
    container->Bind<ClientIdentity>();
    container->Bind<VersionManager>();
    container->Bind<Engine::Clock>();
    container->Bind<Engine::Http>();
    container->Bind<Sender>();
    auto& sender = *container->Find<Sender>();
    // Skills name buffs, so these go first.
    std::string problem = sender.Send(settings, "InsertBuff", Engine::WriteJson(buffs));
    if (problem.empty()) problem = sender.Send(settings, "InsertSkill", Engine::WriteJson(skills));
    if (problem.empty())
        std::cout << "Uploaded " << buffs.Buffs.size() << " buffs and " << skills.Skills.size() << " skills\n";
    return problem;
}
