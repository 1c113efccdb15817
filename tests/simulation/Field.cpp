#include "Field.h"

#include "engine/Content.h"
#include "engine/Format.h"

#include <cstring>

namespace ZVK::Battle {

namespace {

std::string UniqueIdOf(std::string_view buff) { return "put " + std::string(buff); }

}  // namespace

Field::Field() {
    auto buffs = Engine::Content({SOURCE_DIR "/tests/simulation/definitions"}).Load<AllBuffsPreset>("buffs");
    _buffs.Load(*buffs);
    // Never acts; a battle knows the buffs that its heroes' skills can put.
    ZVK::Skill::SkillFrontData all{.SkillId = "all", .Type = SkillType::Permanent, .SkillWaves = {{}}};
    for (const auto& buff : buffs->BuffList)
        for (const std::string& id : {UniqueIdOf(buff->BuffId), buff->BuffId})
            all.SkillWaves[0].BuffInfos.push_back({.UniqueId = id, .BuffId = buff->BuffId, .Duration = 3});
    _skills.push_back(std::make_unique<SkillData>(all));
}

void Field::Add(int slot, const Hero& hero) {
    // Fully grown, so that the definition's stats are the hero's own.
    ZVK::Hero::HeroFrontData definition;
    ZVK::Hero::HeroData& data = definition.HeroData;
    data.HeroId = std::to_string(slot);
    data.Faction = hero.Faction;
    data.PrimaryStatus = {hero.Health, hero.Attack, 0, hero.Speed, 0};
    auto detail = HeroDetailStat::Build(definition, MaxLevel(1), 1, {}, _buffs);
    detail->BattleStat.SecondaryStat.CriticalRate = -10;

    for (const Skill& skill : hero.Skills) {
        _skills.push_back(std::make_unique<SkillData>(ZVK::Skill::SkillFrontData{
            .SkillId = skill.Class,
            .Type = skill.Type,
            .SkillWaves = skill.Waves,
            .TriggerChance = skill.Chance,
            .BehaviourScript = "ZVK.Skill." + skill.Class,
        }));
        detail->AddSkill(*_skills.back(), skill.IsUnlocked, _buffs);
    }
    detail->AddSkill(*_skills.front(), false, _buffs);
    _info.Add(detail.get(), slot);
}

BattleEvent& Field::Event() {
    if (_event) return *_event;
    _event = &_memory.New<BattleEvent>(_memory.New<BattleState>(_info, BattleSettings(), _memory));
    _event->State.AddSkills(_info, *_event);
    _drawn = _event->State.Random;
    return *_event;
}

void Field::Put(int slot, std::string_view buff, float potency) {
    BattleBuff* put = State().PutBuff(slot, slot, Id(UniqueIdOf(buff)), &potency, Event());
    ASSERT_TRUE(put) << buff << " was refused";
    put->OnBuffAdded();
}

std::string Field::At(void (BattleEvent::*moment)(Incidents&)) {
    Incidents records;
    (Event().*moment)(records);
    return Tell(records);
}

std::string Field::Buffs(int slot) {
    std::string text;
    for (const BattleBuff* buff : State().BuffAll[slot])
        text += (text.empty() ? "" : " ") + std::string(buff->BuffId().Text());
    return text;
}

int Field::Draws() {
    int draws = 0;
    for (BattleRandom& now = State().Random; std::memcmp(&*_drawn, &now, sizeof(now)) != 0; ++draws) _drawn->Next();
    return draws;
}

std::string Field::Tell(const Incidents& incidents, int depth) {
    std::string text;
    for (const BattleIncident& incident : incidents) {
        text.append(static_cast<size_t>(depth) * 2, ' ') += std::to_string(incident.OwnerIdx) + ">";
        for (int i = 0; i < incident.Receivers.size(); ++i)
            text += (i ? "," : "") + std::to_string(incident.Receivers[i]);
        Id source;
        for (const BattleIncidentChain* link = &incident; link; link = link->Chain) {
            if (link->Source != source) text += Engine::Format(" {}:", link->Source.Text());
            source = link->Source;
            if (link->Type != BattleIncidentType::None)
                text += Engine::Format(" {}", EnumInfoOf(link->Type).NameOf(static_cast<int>(link->Type)));
            for (int value : link->Values) text += Engine::Format(" {}", value);
        }
        text += "\n" + Tell(incident.Reactions, depth + 1);
    }
    return text;
}

}  // namespace ZVK::Battle
