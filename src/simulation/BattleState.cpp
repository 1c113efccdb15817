/*
 * Sets up what a battle is fought on and changes it: health, energy, stats, skills and buffs by
 * slot, and the order of speed. The constructor fills the slots from the setup and notes which
 * buffs the heroes can bring; AddSkills then creates the skills, which join an event. The listener
 * tables record which slots have a skill or buff for a hook, so they have to change together with
 * the lists. All draws come from the one generator, so their order matters.
 */
#include "simulation/BattleState.h"

#include "simulation/Arithmetic.h"
#include "simulation/SkillBehaviour.h"

#include <stdexcept>
#include <string>

namespace ZVK::Battle {

namespace {

// A behaviour that the program lacks is a fault of the data: without it the battle would be another than the server's.
template <class Class>
const Class& Need(const Class* behaviour, Id id) {
    if (!behaviour) throw std::runtime_error("no behaviour for the skill or buff " + std::string(id.Text()));
    return *behaviour;
}

}  // namespace

BattleState::BattleState(const BattleInfo& info, const BattleSettings& settings, Arena& memory)
    : Memory(memory), Settings(settings), Random(info.BattleSeed) {
    HeroSpeed* speeds = memory.NewArray<HeroSpeed>(SlotCount);
    size_t heroes = 0;
    // Indexed by the number of the buff's id. A null entry means that no hero brings the buff, and
    // PutBuff then does nothing.
    _possibleBuffs = memory.NewArray<const BuffDataProperty*>(Id::Count());
    std::fill_n(_possibleBuffs, Id::Count(), nullptr);

    for (int slot = 0; slot < SlotCount; ++slot) {
        // An empty slot keeps -1, so it fails the test for health above 0 just as a dead hero
        // does.
        HealthList[slot] = -1;
        EnergyList[slot] = settings.EnergyStarting;
        const HeroDetailStat* hero = info.GetParticipant(slot);
        if (!hero) continue;
        Attacks[slot] = hero->HeroAttack;
        BattleStats[slot] = hero->BattleStat;
        const Hero::PrimaryStatus& stats = BattleStats[slot].PrimaryStat;
        HealthList[slot] = stats.Health;
        if (const auto& modifier = info.GetModifier(slot)) {
            // Both are cut to whole numbers: with 1501 health and ratios of 0.5 the hero starts
            // with 750 health and 50 energy. The energy ratio is of 100, not of the starting
            // energy.
            HealthList[slot] = Truncate(stats.Health * modifier->HealthRatio);
            EnergyList[slot] = Truncate(modifier->EnergyRatio * 100);
        }
        speeds[heroes++] = {slot, stats.Speed};
        // When two heroes bring the same id, the entry of the higher slot stays.
        for (const BuffDataProperty& buff : *hero->BuffDataList)
            _possibleBuffs[buff.BuffInfo->UniqueId.Number()] = &buff;
    }
    // Covers only the entries that were filled; empty slots have none.
    SpeedList = {speeds, heroes};
}

void BattleState::AddSkills(const BattleInfo& info, BattleEvent& event) {
    for (int slot = 0; slot < SlotCount; ++slot)
        if (const HeroDetailStat* hero = info.GetParticipant(slot)) AddSkills(slot, *hero->SkillUnlockList, event);
}

void BattleState::AddSkills(int slot, const std::vector<HeroSkill>& list, BattleEvent& event) {
    ArenaList<SkillBehaviour*>& skills = SkillAll[slot];
    size_t active = SIZE_MAX;
    for (size_t i = 0; i < list.size(); ++i) {
        const SkillData& data = *list[i].SkillData;
        if (data.Type == SkillType::Permanent) continue;
        // With several active skills the last one counts; with none, SIZE_MAX fails the comparison
        // at the end.
        if (data.Type == SkillType::Active) active = i;

        SkillBehaviour& skill = Need(data.Class, data.SkillId).MakeIn(Memory);
        int index = static_cast<int>(skills.size());
        assert(index < 32 && "a hero has more skills than its sets have bits");
        // The index is the place in SkillAll, not in the hero's list, so skipped permanent skills
        // leave no gaps in the listener bits.
        skill.Join(event, slot, index, list[i]);
        skills.Add(Memory, &skill);
        for (size_t hook = 0; hook < HookCount; ++hook)
            if (skill.Listens(static_cast<Hook>(hook))) _skillListeners[hook].Add(slot, index);
        if (skill.Listens(Hook::CustomTarget)) CustomTargetFinders[slot] = &skill;
    }
    // The place counts permanent skills, which aren't in the list: one that stands before the active skill makes the
    // hero cast the next skill instead.
    if (active < skills.size()) ActiveSkills[slot] = skills[active];
}

// Every hero in the list takes one draw, in the order the list has at that moment. Sorting has to
// wait until all have drawn, or the numbers would go to other heroes.
void BattleState::ResetSpeed() {
    for (HeroSpeed& hero : SpeedList) {
        double draw = Random.NextDouble();
        hero.ResetCurrentSpeed(draw * Settings.SpeedRandomFactor);
    }
    SortBySpeed(SpeedList);
}

HeroSpeed* BattleState::GetHeroSpeed(int slot) {
    for (HeroSpeed& hero : SpeedList)
        if (hero.Index == slot) return &hero;
    return nullptr;
}

// Taunting heroes only override a single enemy target. The draw is made even when just one of them
// is there, so skipping it would shift all later random numbers.
Slots BattleState::DefaultTargetting(TargettingType targetting, int actor) {
    const Slots& taunting = GetPriorityTargets(actor);
    if (targetting == TargettingType::SingleEnemy && !taunting.empty()) return {taunting[Random.Next(taunting.size())]};
    return SelectTarget(targetting, FindLiving(), actor, Random);
}

// Each side has its own list. A slot enters once and only while alive, which keeps the chances
// equal when a target is drawn from it.
void BattleState::AddToPriority(int slot) {
    Slots& taunting = _taunting[!IsPlayerSide(slot)];
    if (HealthList[slot] > 0 && !taunting.Contains(slot)) taunting.Add(slot);
}

bool BattleState::CheckBuff(int slot, Id id) const {
    for (const BattleBuff* buff : BuffAll[slot])
        if (buff->BuffId() == id) return true;
    return false;
}

bool BattleState::CheckBuff(int slot, BuffFilter filter) const {
    const auto& buffs = BuffAll[slot];
    return std::any_of(
        buffs.begin(), buffs.end(), [&](const BattleBuff* buff) { return filter.Matches(buff->Data()); });
}

int BattleState::Count(int slot, BuffType type) const {
    int count = 0;
    for (const BattleBuff* buff : BuffAll[slot]) count += buff->Data().BuffType == type;
    return count;
}

// Returns the new buff, or null when none was created: no hero brings it, a running one had its
// duration reset, it may stand only once and is there already, or its stack type is unknown. A
// reset leaves the owner and the potency of the running buff as they were.
BattleBuff* BattleState::PutBuff(int owner, int target, Id uniqueId, const float* potency, BattleEvent& event) {
    const BuffDataProperty* property = _possibleBuffs[uniqueId.Number()];
    if (!property) return nullptr;
    const BuffData& data = *property->BuffData;
    ArenaList<BattleBuff*>& buffs = BuffAll[target];
    switch (data.StackType) {
        case BuffStackType::Reset:
            for (BattleBuff* buff : buffs)
                if (buff->BuffId() == uniqueId) {  // so only where the buff info is named like the buff
                    buff->ResetDuration(data.Duration);
                    return nullptr;
                }
            break;
        case BuffStackType::Stack: break;
        case BuffStackType::One:
            if (CheckBuff(target, data.BuffId)) return nullptr;
            break;
        default: return nullptr;
    }

    BattleBuff& buff = Need(data.Class, data.BuffId).MakeIn(Memory);
    buff.Join(event, owner, target, *property);
    // Written after Join, so a given potency has the last word; null leaves the power as it is.
    if (potency) buff.Power.Potency = *potency;
    buffs.Add(Memory, &buff);
    // One bit for each slot: a buff on slot 3 sets the value 8.
    for (size_t hook = 0; hook < BuffHookCount; ++hook)
        if (buff.Listens(static_cast<BuffHook>(hook))) _buffListeners[hook] |= 1u << target;
    return &buff;
}

// The buff leaves the list before the bits are checked, otherwise it would still count as a
// listener. A slot's bit is cleared only when none of its remaining buffs listens to that hook, so
// a second buff of the same kind keeps being called.
void BattleState::RemoveBuff(int slot, size_t index) {
    ArenaList<BattleBuff*>& buffs = BuffAll[slot];
    buffs.RemoveAt(index);
    for (size_t hook = 0; hook < BuffHookCount; ++hook) {
        auto listens = [&](const BattleBuff* buff) { return buff->Listens(static_cast<BuffHook>(hook)); };
        if (std::none_of(buffs.begin(), buffs.end(), listens)) _buffListeners[hook] &= ~(1u << slot);
    }
}

}  // namespace ZVK::Battle
