/*
 * Keeps a battle's starting state as JSON and builds it up again. The constructor copies the
 * participants by slot, along with those catalogue definitions that their skills and buffs refer
 * to; `MakeInfo` goes the other way and fills a new `BattleInfo` with the same seed. Heroes hold
 * their skills by id alone, so `MakeInfo` needs a catalogue that knows these ids.
 */
#include "simulation/trials/BattleSetup.h"

#include "engine/Json.h"
#include "engine/Log.h"

#include <algorithm>
#include <fstream>
#include <sstream>

namespace ZVK::Battle {

using Engine::JsonValue;

namespace {

template <class List>
void LeaveOutDefaults(JsonValue& setup, std::string_view list) {
    // A default-built element, written the same way, is the yardstick. Members are compared as
    // JSON text, so a nested value goes only when the whole of it matches.
    auto defaults = JsonValue::Parse(Engine::WriteJson(typename List::value_type::element_type()));
    for (JsonValue& one : setup.Find(list)->Items)
        std::erase_if(one.Members, [&](const JsonValue::Member& member) {
            return member.Value.ToJson() == defaults.Find(member.Name)->ToJson();
        });
}

}  // namespace

BattleSetup::BattleSetup(const BattleInfo& info, const BattleSettings& settings, const BattleCatalogue& catalogue)
    : BattleSeed(info.BattleSeed), Settings(settings), Heroes(SlotCount) {
    std::vector<Id> skills, buffs;
    for (int slot = 0; slot < SlotCount; ++slot) {
        const HeroDetailStat* from = info.GetParticipant(slot);
        // An empty slot stays without a value, so that an index in `Heroes` is still the slot
        // number.
        if (!from) continue;
        SetupHero& hero = Heroes[static_cast<size_t>(slot)].emplace();
        hero = {from->HeroId, from->HeroAttack, from->BattleStat, {}, info.GetModifier(slot)};
        for (const HeroSkill& skill : *from->SkillUnlockList) {
            hero.Skills.push_back({std::string(skill.SkillData->SkillId), skill.IsUnlocked});
            skills.push_back(skill.SkillData->SkillId);
        }
        for (const BuffDataProperty& buff : *from->BuffDataList) buffs.push_back(buff.BuffData->BuffId);
    }
    // Going through the catalogue keeps its order and adds an entry once, even when two heroes
    // share the skill.
    for (const auto& skill : catalogue.SkillList)
        if (std::ranges::count(skills, Id(skill->SkillId))) SkillList.push_back(skill);
    for (const auto& buff : catalogue.BuffList)
        if (std::ranges::count(buffs, Id(buff->BuffId))) BuffList.push_back(buff);
}

BattleInfo BattleSetup::MakeInfo(const BattleCatalogue& catalogue) const {
    BattleInfo info(BattleSeed);
    for (size_t slot = 0; slot < Heroes.size(); ++slot) {
        if (!Heroes[slot]) continue;
        const SetupHero& from = *Heroes[slot];
        HeroDetailStat hero;
        hero.HeroId = from.HeroId;
        hero.HeroAttack = from.HeroAttack;
        hero.BattleStat = from.BattleStat;
        // A skill that the catalogue doesn't know is logged and dropped; the hero still joins with
        // the rest.
        for (const SetupSkill& skill : from.Skills)
            if (const SkillData* data = catalogue.Skills.TryGetSkillData(skill.SkillId))
                hero.AddSkill(*data, skill.IsUnlocked, catalogue.Buffs);
            else
                Engine::Log::Error("The setup lacks the skill {}", skill.SkillId);
        info.Add(&hero, static_cast<int>(slot), from.Modifier, from.BattleStat.StatMultiplier);
    }
    return info;
}

std::shared_ptr<BattleSetup> BattleSetup::Read(const std::string& file) {
    std::ostringstream text;
    // A file that can't be opened yields empty text, and so goes through `ReadJson` like an empty
    // one.
    text << std::ifstream(file, std::ios::binary).rdbuf();
    std::string problem = "it holds no battle";
    auto warn = [&](std::string_view what) { Engine::Log::Error("{}: {}", file, what); };
    auto setup = Engine::ReadJson<BattleSetup>(text.str(), {.Warn = warn, .IsContent = true}, &problem);
    if (!setup) warn(problem);
    return setup;
}

std::string BattleSetup::ToJson() const {
    // The defaults are cut from a parsed copy; heroes and settings keep theirs.
    auto setup = JsonValue::Parse(Engine::WriteJson(*this));
    LeaveOutDefaults<decltype(SkillList)>(setup, "SkillList");
    LeaveOutDefaults<decltype(BuffList)>(setup, "BuffList");
    return setup.ToJson();
}

}  // namespace ZVK::Battle
